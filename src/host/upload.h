// Uploads a form with files to a web address, as browsers do.
#pragma once

#include "host/http.h"

// The path for players' reports at the game's web service.
inline const std::string REPORT_PATH = "/VRLN/upload/upload.php";
inline const std::string DEBUG_REPORT_PATH = "/purchase/upload.php";  // the path for reports from debug builds

struct UploadForm {
    std::map<std::string, std::string> fields;
    std::map<std::string, std::string> files;  // the files' contents by their names
};

// Uploads a form. `done` gets true if it has arrived; it isn't called after the call was cancelled.
std::shared_ptr<HttpCall> uploadForm(const std::string& url, const UploadForm& form,
                                     std::function<void(bool arrived)> done);
