/*
 * Builds the form of a call, scrambles it if there is a key, and hands it to a transfer together
 * with the function that unpacks the answer. Request copies the fields and settings into its
 * order, so they must be complete before it. The questions about state and answer read the
 * transfer that Request makes, so they may only come after it.
 */
#include "framework/net/http/Connection.h"

#include <algorithm>
#include <optional>

#include "engine/base/Digest.h"
#include "engine/base/Log.h"
#include "engine/base/Utf.h"

namespace ZLKIT::Http {

namespace {

// The server's own escaping, which the digests cover: others write a space or a tilde differently.
std::string Escape(std::string_view text) {
    constexpr std::string_view kEscaped = "@&;:<>=?\"'/\\!#%+$,{}|^[]`";
    std::string escaped;
    for (const char c : text) {
        if (c == ' ') {
            escaped += '+';
        } else if (c < 32 || c > 126 || kEscaped.find(c) != kEscaped.npos) {
            // Bytes of UTF-8 beyond ASCII are negative or above 126, depending on the sign of
            // char, and get escaped either way. "a b&" becomes "a+b%26".
            escaped += '%' + Engine::ToHex({&c, 1});
        } else {
            escaped += c;
        }
    }
    return escaped;
}

// Turns the body that came into the answer's text. Servers pack it whatever the headers say.
bool Unpack(std::string& body) {
    constexpr std::string_view kGzip = "\x1F\x8B";
    if (body.starts_with(kGzip)) {
        std::optional<std::string> plain = Engine::Gunzip(body);
        if (!plain) return false;
        body = std::move(*plain);
    }
    if (!Engine::IsValidUtf8(body)) body = Engine::ToUtf8(Engine::ToUtf16(body));
    return !body.empty();
}

std::string WithHttps(std::string url) {
    constexpr std::string_view kPlain = "http:", kSecure = "https:";
    // The search goes on behind the replacement. An address that already has "https:" doesn't
    // match, since its "s" stands before the colon.
    for (size_t at = url.find(kPlain); at != url.npos; at = url.find(kPlain, at + kSecure.size())) {
        url.replace(at, kPlain.size(), kSecure);
    }
    return url;
}

}  // namespace

void Connection::AddField(std::string_view name, std::string_view data) {
    if (!fields.empty()) fields += '&';
    fields += Escape(name) + '=' + Escape(data);
}

void Connection::Request(std::string url, bool keepAlive) {
    std::string parameters = fields;
    // The scrambled form is all hex digits, so it needs no escaping of its own.
    if (!fields.empty() && !EncryptKey.empty()) parameters = "param=" + Encrypt(fields);

    Transfer::Order order;
    order.url = WithHttps(std::move(url));
    if (IsPostMethod) {
        order.post = std::move(parameters);
    } else {
        order.url += '?' + parameters;
    }
    order.headers = {"Accept-Encoding:gzip"};
    order.userAgent = UserAgent;
    order.keepAlive = keepAlive;
    order.unpack = Unpack;
    transfer_ = std::make_unique<Transfer>(std::move(order));
}

// Gives 8 hex digits of head, two for each byte of the form, and 32 of seal: 60 for a form of 10
// bytes. The mask follows from the head alone, so the same XOR brings the form back.
std::string Connection::Encrypt(std::string_view form) const {
    if (SealText.empty()) Engine::Log::Fault("Connection::SealText is not set: the server will refuse every call");
    const std::string key = EncryptKey + SealText;
    const std::string head = Engine::Md5(form).substr(0, 4);
    const std::string mask = Engine::Md5(head);  // of the four bytes themselves, not of their digits
    std::string masked(form);
    for (size_t i = 0; i < masked.size(); ++i) masked[i] ^= mask[i % mask.size()];
    // The seal covers the plain form and seven characters of the key from the third on: "12345"
    // completed with "ABCDEFGHIJKL" gives "345ABCD". The minimum keeps substr from throwing on a
    // key shorter than two.
    const std::string seal = Engine::Md5(std::string(form) + key.substr(std::min<size_t>(2, key.size()), 7) + ' ');
    return Engine::ToHex(head) + Engine::ToHex(masked) + Engine::ToHex(seal);
}

}  // namespace ZLKIT::Http
