/*
 * Writes the HTTP request that asks for a WebSocket and judges the answer. The key is drawn once
 * per object; Request sends it and Read checks the server's proof against it, so an answer must be
 * read by the object that made its request. Read ends in one of three ways: no value when the
 * WebSocket is open, another URI for a redirect, or an error.
 */
#include "engine/net/WebSocketGreeting.h"

#include "engine/base/codecs/Base64.h"
#include "engine/base/maths/Random.h"
#include "engine/base/text/Text.h"
#include "engine/net/http/HeaderLines.h"

#include <array>
#include <openssl/sha.h>
#include <utility>

namespace {

std::string NewKey()
{
    std::array<uint8_t, 16> bytes;
    Random::SystemBytes(bytes);
    return Base64::Encode({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

std::string ProofFor(const std::string& key)
{
    // The WebSocket standard fixes this text. The hash of 20 bytes becomes 28 characters of
    // Base64, which must match the server's header exactly.
    const std::string text = key + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
    std::array<uint8_t, SHA_DIGEST_LENGTH> hash;
    SHA1(reinterpret_cast<const uint8_t*>(text.data()), text.size(), hash.data());
    return Base64::Encode({reinterpret_cast<const char*>(hash.data()), hash.size()});
}

}

WebSocketGreeting::WebSocketGreeting(Uri uri) : uri(std::move(uri)), key(NewKey())
{
}

std::string WebSocketGreeting::Request() const
{
    return "GET " + uri.path + (uri.query.empty() ? "" : "?" + uri.query) +
           " HTTP/1.1\r\nHost: " + HostAndPort() +
           "\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Key: " + key +
           "\r\nSec-WebSocket-Version: 13\r\n\r\n";
}

std::string WebSocketGreeting::HostAndPort() const
{
    // A colon in the host means an IPv6 address. It needs brackets, as in "[::1]:443", to keep its
    // colons apart from the one before the port.
    const bool isAddress = uri.host.find(':') != std::string::npos;
    return (isAddress ? "[" + uri.host + "]" : uri.host) + ":" + std::to_string(uri.port);
}

Result<std::optional<Uri>> WebSocketGreeting::Read(std::string_view answer) const
{
    const HeaderLines header{Text::Split(answer, '\n')};
    const std::string_view status = Text::Trim(header.lines[0]);
    // "HTTP/1.1" has eight characters, so the code follows the space at position 8, and " 3"
    // matches 300 to 399. Without a Location such an answer falls through to the error below.
    if (status.find(" 3") == 8 && !header.Find("Location").empty())
        return Redirect(header.Find("Location"));
    if (status.find(" 101") != 8 || header.Find("Sec-WebSocket-Accept") != ProofFor(key))
        return Error{uri.host + " opens no WebSocket: " + std::string(status)};
    return std::optional<Uri>();
}

Result<std::optional<Uri>> WebSocketGreeting::Redirect(std::string_view place) const
{
    // A bare path such as "/b" gets the current scheme, host and port in front; another place is
    // parsed as it stands.
    const std::string start = place.starts_with('/') ? uri.scheme + "://" + HostAndPort() : "";
    Result<Uri> next = Uri::Parse(start + std::string(place));
    if (!next)
        return Error{next.ErrorText()};
    // Four letters are replaced, so "http" becomes "ws" and "https" becomes "wss".
    if (next->scheme.starts_with("http"))
        next->scheme.replace(0, 4, "ws");
    // Never out of a safe connection.
    if (next->scheme != "wss" && next->scheme != uri.scheme)
        return Error{uri.host + " redirects to " + next->scheme + "://" + next->host};
    return std::optional<Uri>(*std::move(next));
}
