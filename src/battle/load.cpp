// Sets up what fights tell the server at the start.
#include "battle/result_upload.h"

void loadBattle() { loadResultUpload(); }
