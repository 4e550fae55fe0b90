// Registers the handlers for the server's answers to reports of fights at startup.
#include "battle/result_upload.h"

void loadBattle() { loadResultUpload(); }
