#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "framework/net/http/Transfer.h"

namespace ZLKIT::Http {

// One exchange with the game server: the form fields of a call go out, scrambled into one parameter when the call has a
// key, and the answer's text comes back. A connection is used once; dropping it ends the exchange.
class Connection {
public:
    // What every sealed form is completed with: 12 upper-case letters that the server knows too.
    static inline std::string SealText;

    std::string UserAgent;
    std::string EncryptKey;  // the fields go out plain without one
    bool IsPostMethod = false;

    void AddField(std::string_view name, std::string_view data);
    const std::string& Fields() const { return fields; }

    // Starts the exchange and returns at once. It always goes over HTTPS.
    void Request(std::string url, bool keepAlive);
    bool IsBusy() const { return !transfer_->IsDone(); }
    // These hold once the connection isn't busy any more. An empty answer is an error too.
    bool IsError() const { return !transfer_->Error().empty(); }
    const std::string& ErrorText() const { return transfer_->Error(); }
    const std::string& Bytes() const { return transfer_->Body(); }

    // The form, scrambled with a digest of itself and sealed with the request key.
    std::string Encrypt(std::string_view form) const;

private:
    std::string fields;
    std::unique_ptr<Transfer> transfer_;
};

}  // namespace ZLKIT::Http
