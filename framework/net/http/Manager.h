#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/state/Singleton.h"
#include "framework/core/state/Verbose.h"

namespace ZLKIT::Http {

class Request;

struct Verbose : Common::Verbose<Verbose> {};

// Steps all calls of the web API once per frame, and keeps what every new call copies: the servers' addresses and the
// request keys. Its one instance must live from before the first call until the end of the run.
class Manager : public Common::Singleton<Manager> {
public:
    using Texts = std::map<std::string, std::string>;

    // By server key: "root" tells the addresses of the others, "sim" is the game, "chat" the guild chat.
    static const Texts& ServerRoot() { return serverRoot; }
    static const Texts& UserAgent() { return userAgent; }
    static void SetServerRoot(const std::string& key, const std::string& address) { serverRoot[key] = address; }
    static void SetUserAgent(const std::string& key, const std::string& text) { userAgent[key] = text; }

    static inline std::string SessionID;          // of the last login, for web pages
    static inline std::string DefaultEncryptKey;  // for calls without an account; the server knows it too
    static inline std::string AccountEncryptKey;  // the account id, once logged in

    // Queues a request; it is stepped from the next frame on. One that is already queued stays where it is.
    static void Add(const std::shared_ptr<Request>& request);
    // Drops a request at the end of this frame's steps, or of the next ones.
    static void Remove(const std::shared_ptr<Request>& request);
    static void Abort(const std::shared_ptr<Request>& request);
    // Aborts all running requests.
    static void Clear();

protected:
    void OnSingletonAwake() override { Verbose::Enabled = true; }
    void OnSingletonDestroy() override;
    void OnFrame() override;

private:
    using Requests = std::vector<std::shared_ptr<Request>>;

    static void OnFinished(const std::shared_ptr<Request>& request) { Remove(request); }

    static inline Texts serverRoot;
    static inline Texts userAgent;
    static inline Requests requestList;
    static inline Requests addRequests;
    static inline Requests removeRequests;
};

}  // namespace ZLKIT::Http
