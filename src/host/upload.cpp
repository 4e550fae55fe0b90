#include "host/upload.h"

#include "host/device.h"

std::shared_ptr<HttpCall> uploadForm(const std::string& url, const UploadForm& form, std::function<void(bool)> done) {
    const std::string boundary = "form-" + newUuid();
    std::string body;
    auto part = [&](const std::string& heading, const std::string& content) {
        body += "--" + boundary + "\r\nContent-Disposition: form-data; " + heading + "\r\n\r\n" + content + "\r\n";
    };
    for (auto& [name, text] : form.fields) part("name=\"" + name + "\"", text);
    for (auto& [name, content] : form.files)
        part("name=\"" + name + "\"; filename=\"" + name + "\"\r\nContent-Type: application/octet-stream", content);
    body += "--" + boundary + "--\r\n";
    return httpSend({.url = url, .body = std::move(body), .contentType = "multipart/form-data; boundary=" + boundary},
                    [done = std::move(done)](const HttpAnswer& answer) { done(answer.ok()); });
}
