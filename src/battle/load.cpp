// At startup, registers the functions that handle the server's answers to the results of fights.
#include "battle/result_upload.h"

void loadBattle() { loadResultUpload(); }
