/*
 * Uploads a file with a signed form and then asks the test server what it heard. The JSON supplies
 * the form's fields, the host to send to and the pattern of the address that is returned.
 */
#include "framework/shell/services/StorageUpload.h"

#include "engine/base/Log.h"
#include "framework/shell/services/HttpTools.h"
#include "tests/framework/shell/Services.h"

#include <gmock/gmock.h>

using namespace Qel;

TEST(StorageUpload, SendsTheSignedForm)
{
    const TestFolder folder;
    // The name has quotes and the content starts like a boundary line of a multipart form, so both
    // would break a form put together carelessly. The name arrives with "%22" and the content
    // unchanged.
    ASSERT_TRUE(Files::Write(folder / "a \"map\".png", "\r\n--picture"));
    const Json signedIn = Json::Object({{"host", Services::Get().Address("/upload")},
                                        {"key", "maps/7"},
                                        {"OSSAccessKeyId", "id"},
                                        {"policy", "policy-secret"},
                                        {"signature", "signature-secret"},
                                        {"url", "https://storage.test/{key}?a={key}"}});
    const Log::Capture log;
    const auto url = Wait(StorageUpload::UploadOSS(folder / "a \"map\".png", signedIn, "image/png"));
    ASSERT_TRUE(url) << url.ErrorText();
    // Every {key} in the pattern is replaced, not just the first.
    EXPECT_EQ(*url, "https://storage.test/maps/7?a=maps/7");
    const auto heard = Wait(HttpTools::Get(Services::Get().Address("/upload"), {}));
    // "signature" is sent as "Signature", and "host" and "url" are not sent as fields.
    EXPECT_EQ(
        Json::ParseOrMissing(heard->bytes).Write(),
        R"({"OSSAccessKeyId":"id","Signature":"signature-secret",)"
        R"("file":"a %22map%22.png image/png: \r\n--picture","key":"maps/7","policy":"policy-secret"})");

    EXPECT_FALSE(Wait(StorageUpload::UploadOSS(folder / "none", signedIn, "image/png")));
    signedIn.Set("host", Services::Get().Address("/status/403"));
    EXPECT_FALSE(Wait(StorageUpload::UploadOSS(folder / "a \"map\".png", signedIn, "image/png")));
    EXPECT_EQ(log.Count("secret"), 0u);
}
