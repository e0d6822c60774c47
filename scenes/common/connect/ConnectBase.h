#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace Ivra::Http {
struct UrlResponse;
}

namespace IVKT::Scene {

// The base of every screen's Connect class, which makes the screen's server calls. It has the one call that comes
// before all others: it asks the root server where the game server, the chat and the asset bundles are.
class ConnectBase {
public:
    virtual ~ConnectBase() = default;

    using UrlAnswer = std::shared_ptr<Ivra::Http::UrlResponse>;
    using UrlCallback = std::function<void(const UrlAnswer& answer)>;

    // The callback gets no answer after a failure, which the player knows about by then. It isn't called when this
    // client is too old: a dialog leads to the store.
    void RequestUrl(UrlCallback callback) { RequestUrl(std::move(callback), kRedirects); }

    // Proves an account id to the server: 32 hexadecimal digits. The server has the same salt.
    static std::string CreateSecureId(const std::string& account, const std::string& salt);

private:
    static constexpr int kRedirects = 5;

    static void RequestUrl(UrlCallback callback, int redirectsLeft);
    static void DelegateRequestUrl(const UrlAnswer& res, UrlCallback callback, int redirectsLeft);
    static void ErrorRomUpdate();
};

}  // namespace IVKT::Scene
