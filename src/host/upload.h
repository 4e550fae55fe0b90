// Sends a form with files to a web address, as browsers do.
#pragma once

#include "host/http.h"

inline const std::string REPORT_PATH = "/VRLN/upload/upload.php";     // of players' reports, at the game's web service
inline const std::string DEBUG_REPORT_PATH = "/purchase/upload.php";  // of those from debug builds

struct UploadForm {
    std::map<std::string, std::string> fields;
    std::map<std::string, std::string> files;  // contents by file name
};

// `done` gets whether it has arrived. A cancelled call never reports.
std::shared_ptr<HttpCall> uploadForm(const std::string& url, const UploadForm& form,
                                     std::function<void(bool arrived)> done);
