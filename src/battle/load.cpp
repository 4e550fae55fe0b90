// Registers the reports of fights at startup.
#include "battle/result_upload.h"

void loadBattle() { loadResultUpload(); }
