#include "framework/shell/services/StorageUpload.h"

#include "engine/base/files/Files.h"
#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"
#include "engine/run/Workers.h"
#include "framework/core/texts/StringTools.h"
#include "framework/shell/services/HttpTools.h"

namespace Qel::StorageUpload {

Task<Result<std::string>> UploadOSS(std::string filepath, Json result, std::string mime)
{
    const auto content = co_await Workers::Run([filepath] { return Files::Read(filepath); });
    if (!content)
        co_return content;

    const std::string boundary = "--" + StringTools::GenerateStr(32) + "--";
    const std::string key = result["key"].ToText();
    std::string body = "--" + boundary;
    const auto addField = [&](std::string_view name, const std::string& value) {
        body += Format("\r\nContent-Disposition: form-data; name=\"{0}\"\r\n\r\n", name);
        body += value + "\r\n--" + boundary;
    };
    addField("key", key);
    addField("OSSAccessKeyId", result["OSSAccessKeyId"].ToText());
    addField("policy", result["policy"].ToText());
    addField("Signature", result["signature"].ToText());
    // As browsers write a quotation mark there.
    const std::string fileName = Text::Replace(filepath.substr(filepath.rfind('/') + 1), "\"", "%22");
    body += Format("\r\nContent-Disposition: form-data; name=\"file\"; filename=\"{0}\"\r\n", fileName);
    body += "Content-Type: " + mime + "\r\n\r\n" + *content + "\r\n--" + boundary + "--\r\n";

    const auto reply =
        co_await HttpTools::Post(result["host"].ToText(), std::move(body),
                                 {{"Content-Type", "multipart/form-data; boundary=" + boundary}});
    if (!reply->error.empty())
        co_return Error{reply->error};
    co_return Text::Replace(result["url"].ToText(), "{key}", key);
}

}
