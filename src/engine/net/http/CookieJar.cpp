/*
 * Keeps cookies and builds the header text of those that fit a request. Set holds the list sorted
 * by path length, longest first; HeaderFor relies on that order and only filters by host and path.
 */
#include "engine/net/http/CookieJar.h"

#include "engine/base/text/Text.h"
#include "engine/base/text/Uri.h"

#include <algorithm>
#include <utility>

namespace {

bool FitsHost(std::string_view domain, std::string_view host)
{
    if (domain.empty() || Text::EqualIgnoringCase(domain, host))
        return true;
    if (!domain.starts_with('.'))
        return false;
    // ".b.test" fits "b.test" and "a.b.test" but not "xab.test", because the dot is part of the
    // comparison.
    return Text::EqualIgnoringCase(domain.substr(1), host) ||
           (host.size() > domain.size() &&
            Text::EqualIgnoringCase(host.substr(host.size() - domain.size()), domain));
}

bool FitsPath(std::string_view path, std::string_view place)
{
    if (!place.starts_with(path))
        return false;
    // "/a" fits "/a" and "/a/b" but not "/ab". The sizes are compared first, so the index stays in
    // range.
    return path.ends_with('/') || place.size() == path.size() || place[path.size()] == '/';
}

}

void CookieJar::Set(Cookie cookie)
{
    for (Cookie& known : cookies)
        if (known.name == cookie.name && known.path == cookie.path &&
            Text::EqualIgnoringCase(known.domain, cookie.domain))
        {
            // Replacing in place keeps the order, since both paths are equal.
            known = std::move(cookie);
            return;
        }
    // Behind those whose path is as long: the older goes first.
    const auto place = std::find_if(cookies.begin(), cookies.end(), [&](const Cookie& known) {
        return known.path.size() < cookie.path.size();
    });
    cookies.insert(place, std::move(cookie));
}

std::string CookieJar::HeaderFor(const Uri& uri) const
{
    std::string header;
    for (const Cookie& cookie : cookies)
        if (FitsHost(cookie.domain, uri.host) && FitsPath(cookie.path, uri.path))
            header += (header.empty() ? "" : "; ") + cookie.name + "=" + cookie.value;
    return header;
}
