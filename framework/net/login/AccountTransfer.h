#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/net/http/Request.h"

namespace ZLKIT::Login {

using RequestPtr = std::shared_ptr<Http::Request>;
using ResponsePtr = std::shared_ptr<Http::Response>;

// A way to take an account to another device. Login::Manager asks it for its requests and hands it the answers.
class IAccountTransferBase {
public:
    virtual ~IAccountTransferBase() = default;
    virtual std::string Type() const = 0;
    // It has what its requests need; signing in elsewhere may take a while.
    virtual bool IsRequestReady() const = 0;
    // The player is still signed in where this way leads to.
    virtual bool HasSession() const { return true; }
};

// Prepares the account for leaving this device.
class IAccountTransferRegist : public virtual IAccountTransferBase {
public:
    virtual RequestPtr CreateRegistRequest(const std::string& account, const std::string& uuid,
                                           const std::string& secureId) = 0;
    virtual void HandleRegistResponse(const ResponsePtr& response, int32_t code, const std::string& message) {}
};

// Takes that back.
class IAccountTransferUnregist : public virtual IAccountTransferBase {
public:
    virtual RequestPtr CreateUnregistRequest(const std::string& account, const std::string& uuid,
                                             const std::string& secureId) = 0;
    virtual void HandleUnregistResponse(const ResponsePtr& response, int32_t code, const std::string& message) {}
};

// Brings an account to this device.
class IAccountTransferExec : public virtual IAccountTransferBase {
public:
    // After a successful answer; they are those of the last one, whichever object got it.
    virtual std::string Account() const = 0;
    virtual std::string Uuid() const = 0;
    virtual std::string TransferId() const = 0;

    virtual RequestPtr CreateExecRequest(const std::string& secureId, int32_t platform) = 0;
    virtual void HandleExecResponse(const ResponsePtr& response, int32_t code, const std::string& message) = 0;
};

}  // namespace ZLKIT::Login
