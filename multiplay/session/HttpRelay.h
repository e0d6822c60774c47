#pragma once

#include <cstdint>
#include <functional>
#include <list>
#include <memory>
#include <mutex>
#include <string>

#include "engine/object/Component.h"
#include "framework/net/http/Request.h"

namespace IVKT::Reflector::Connection {

// Sends calls of the web API again after a while, one a frame. For callers that show the player nothing of it.
class Http : public Engine::Component {
public:
    // An answer with the code 0; or no answer, the code and a message.
    using Finished = std::function<void(const std::shared_ptr<ZLKIT::Http::Response>& answer, int32_t code,
                                        const std::string& message)>;
    struct RetryThread {
        std::shared_ptr<ZLKIT::Http::Request> request;
        Finished finished;
    };

    static void Request(const std::shared_ptr<ZLKIT::Http::Request>& request, Finished finished);
    // From any thread.
    static void Retry(RetryThread entry);
    // For a thread of its own: waits, and hands the entry to Retry.
    static void Run(RetryThread entry);

protected:
    void OnFrame() override;

private:
    static inline std::mutex lock_;
    static inline std::list<RetryThread> retryList;  // under the lock
};

}  // namespace IVKT::Reflector::Connection
