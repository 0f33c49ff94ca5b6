/*
 * Splits web addresses and deep links into parts, and writes and reads percent codes. Parse works
 * from left to right: TakeUntil cuts off one part after another and leaves the character that
 * ended it, which tells the next step what follows. The scheme must be known before ReadAuthority
 * runs, as the usual port depends on it.
 */
#include "engine/base/text/Uri.h"

#include "engine/base/text/Text.h"

#include <algorithm>
#include <charconv>

namespace {

constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
constexpr std::string_view digits = "0123456789";

bool IsOneOf(char c, std::string_view set)
{
    return set.find(c) != set.npos;
}

bool IsScheme(std::string_view text)
{
    return !text.empty() && IsOneOf(text[0], letters) && std::ranges::all_of(text, [](char c) {
        return IsOneOf(c, letters) || IsOneOf(c, digits) || IsOneOf(c, "+-.");
    });
}

// The text up to the first of the given characters, cut off the rest.
std::string_view TakeUntil(std::string_view& rest, std::string_view ends)
{
    const std::string_view part = rest.substr(0, rest.find_first_of(ends));
    rest.remove_prefix(part.size());
    return part;
}

uint16_t UsualPort(std::string_view scheme)
{
    if (scheme == "http" || scheme == "ws")
        return 80;
    return scheme == "https" || scheme == "wss" ? 443 : 0;
}

// "host", "host:port" or "[address]:port", after an optional "user@".
bool ReadAuthority(std::string_view text, Uri& uri)
{
    // The last "@" counts, so one inside the user part doesn't end up in the host.
    if (const size_t at = text.rfind('@'); at != text.npos)
        text.remove_prefix(at + 1);
    std::string_view host;
    if (text.starts_with('['))
    {
        text.remove_prefix(1);
        host = TakeUntil(text, "]");
        // Empty text here means that the closing bracket is missing.
        if (text.empty() || host.empty())
            return false;
        text.remove_prefix(1);
    }
    else
        host = TakeUntil(text, ":");
    uri.host = Text::Lower(host);
    uri.port = UsualPort(uri.scheme);
    // A colon without digits keeps the usual port.
    if (text.empty() || text == ":")
        return true;
    const char* end = text.data() + text.size();
    // Reading into 16 bits refuses ports above 65535. After a bracket the text may start with
    // something other than a colon, which the return checks.
    const auto [stop, error] = std::from_chars(text.data() + 1, end, uri.port);
    return text[0] == ':' && error == std::errc() && stop == end;
}

int HexDigit(char c)
{
    if (c >= '0' && c <= '9')
        return c - '0';
    const char lower = static_cast<char>(c | 32);
    return lower >= 'a' && lower <= 'f' ? lower - 'a' + 10 : -1;
}

}

Result<Uri> Uri::Parse(std::string_view text)
{
    // Without the query, which may hold a token.
    const Error error{"\"" + std::string(text.substr(0, text.find('?'))) + "\" is no web address"};
    // A space or a line end inside would change the request that the address goes into.
    if (std::ranges::any_of(text, [](char c) { return (c >= 0 && c <= ' ') || c == 127; }))
        return error;

    Uri uri;
    uri.text = text;
    // The fragment stays only in uri.text and is in neither path nor query.
    std::string_view rest = text.substr(0, text.find('#'));
    const std::string_view scheme = TakeUntil(rest, ":");
    // An empty rest means that there was no colon.
    if (!IsScheme(scheme) || rest.empty())
        return error;
    uri.scheme = Text::Lower(scheme);
    rest.remove_prefix(1);
    // Without the slashes there is no host: "app:open?id=1" gives the path "open" and the query
    // "id=1".
    if (rest.starts_with("//"))
    {
        rest.remove_prefix(2);
        if (!ReadAuthority(TakeUntil(rest, "/?"), uri))
            return error;
    }
    // The schemes with a usual port are those that can't do without a host.
    if (uri.host.empty() && UsualPort(uri.scheme) != 0)
        return error;
    uri.path = TakeUntil(rest, "?");
    if (uri.path.empty() && !uri.host.empty())
        uri.path = "/";
    if (!rest.empty())
        uri.query = rest.substr(1);
    return uri;
}

std::string Uri::Escape(std::string_view text)
{
    std::string escaped;
    for (const char c : text)
    {
        // Works byte by byte, so a space becomes "%20" and "é" in UTF-8 becomes "%C3%A9".
        if (IsOneOf(c, letters) || IsOneOf(c, digits) || IsOneOf(c, "-._~"))
            escaped += c;
        else
            escaped.append("%").append(Text::Upper(Text::Hex({&c, 1})));
    }
    return escaped;
}

std::string Uri::Unescape(std::string_view text)
{
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i)
    {
        // Both digits must lie within the text, so a "%4" at the end stays as it is. The low digit
        // is read only after a valid high one.
        const int high = text[i] == '%' && i + 2 < text.size() ? HexDigit(text[i + 1]) : -1;
        const int low = high >= 0 ? HexDigit(text[i + 2]) : -1;
        if (low >= 0)
        {
            plain += static_cast<char>(high * 16 + low);
            i += 2;
        }
        else
            plain += text[i];
    }
    return plain;
}

std::string Uri::UnescapeForm(std::string_view text)
{
    // The plus signs go first; the other way round, a "+" decoded from "%2B" would turn into a
    // space.
    return Unescape(Text::Replace(text, "+", " "));
}
