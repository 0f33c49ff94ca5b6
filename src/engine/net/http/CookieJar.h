#pragma once

#include <string>
#include <string_view>
#include <vector>

struct Uri;

struct Cookie
{
    std::string name = {};
    std::string value = {};
    std::string path = "/";
    // A host; with a leading dot also those below it. Without one the cookie goes to every host.
    std::string domain = {};
};

// Cookies by domain and path; one owner, no lock.
class CookieJar
{
public:
    // Replaces the one of the same name, domain and path.
    void Set(Cookie cookie);
    // The value of the "Cookie" header for a request: "a=b; c=d", the closest path first.
    std::string HeaderFor(const Uri& uri) const;

private:
    std::vector<Cookie> cookies;
};
