/*
 * Reads URLs with libcurl and copies their parts into plain strings. Parse and Resolve share Read,
 * which sets one text after another on the same handle, so that libcurl resolves a relative
 * reference against the URL before it. Escape works without libcurl, byte by byte.
 */
#include "engine/net/Url.h"

#include <array>
#include <curl/curl.h>
#include <memory>
#include <utility>

namespace {

using Parts = std::unique_ptr<CURLU, decltype(&curl_url_cleanup)>;

constexpr std::array<std::pair<std::string_view, uint16_t>, 4> ownPorts{
    {{"http", 80}, {"https", 443}, {"ws", 80}, {"wss", 443}}};

std::string Get(const Parts& parts, CURLUPart part)
{
    char* text = nullptr;
    // To libcurl an absent part is an error, for example a port that the text does not name. Here
    // it becomes an empty string.
    if (curl_url_get(parts.get(), part, &text, 0) != CURLUE_OK)
        return {};
    std::string copy = text;
    curl_free(text);
    return copy;
}

// Each text replaces what those before it said, as a reference does within a page.
Result<Url> Read(std::initializer_list<std::string_view> texts)
{
    const Parts parts(curl_url(), curl_url_cleanup);
    for (const std::string_view text : texts)
    {
        // Without the flag libcurl refuses schemes that it was not built for. The copy supplies
        // the ending zero, which a string_view need not have.
        const CURLUcode code =
            curl_url_set(parts.get(), CURLUPART_URL, std::string(text).c_str(), CURLU_NON_SUPPORT_SCHEME);
        if (code != CURLUE_OK)
            return Error{"\"" + std::string(text) + "\" is no URL: " + curl_url_strerror(code)};
    }

    Url url;
    url.text = Get(parts, CURLUPART_URL);
    url.scheme = Get(parts, CURLUPART_SCHEME);
    url.host = url.authority = Get(parts, CURLUPART_HOST);
    // "[::1]" becomes "::1" in the host, while the authority keeps the brackets.
    if (url.host.starts_with('['))
        url.host = url.host.substr(1, url.host.size() - 2);
    for (const auto& [scheme, port] : ownPorts)
        if (url.scheme == scheme)
            url.port = port;
    // A port in the text beats the scheme's own: https with ":8443" gives 8443, without it 443 and
    // an authority that is the host alone. libcurl accepts no port above 65535, so the cast loses
    // nothing.
    if (const std::string port = Get(parts, CURLUPART_PORT); !port.empty())
    {
        url.port = static_cast<uint16_t>(std::stoi(port));
        url.authority += ":" + port;
    }
    url.target = Get(parts, CURLUPART_PATH);
    if (const std::string query = Get(parts, CURLUPART_QUERY); !query.empty())
        url.target += "?" + query;
    return url;
}

}

Result<Url> Url::Parse(std::string_view text)
{
    return Read({text});
}

Result<Url> Url::Resolve(std::string_view reference) const
{
    return Read({text, reference});
}

std::string Url::Escape(std::string_view value)
{
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string escaped;
    for (const char letter : value)
    {
        // A char may be signed; a negative one would index outside the digits.
        const auto code = static_cast<uint8_t>(letter);
        const bool isPlain = (letter >= '0' && letter <= '9') || (letter >= 'a' && letter <= 'z') ||
                             (letter >= 'A' && letter <= 'Z') ||
                             std::string_view("-_.~").find(letter) != std::string_view::npos;
        if (isPlain)
            escaped += letter;
        else if (letter == ' ')
            escaped += '+';
        else
        {
            // The high half comes first: "/" is 0x2F and becomes "%2F". A letter of two UTF-8
            // bytes becomes two such groups.
            escaped += '%';
            escaped += digits[code >> 4];
            escaped += digits[code & 15];
        }
    }
    return escaped;
}
