/*
 * Holds web requests that are to be sent again in a list under a lock, and sends the first of them
 * at each frame. Run waits three seconds on the calling thread and then queues through Retry. A
 * request that fails again is reported to its callback and not put back by itself.
 */
#include "multiplay/session/HttpRelay.h"

#include <chrono>
#include <thread>

#include "engine/object/ClassRegistry.h"
#include "framework/net/http/Manager.h"

namespace IVKT::Reflector::Connection {

void Http::Request(const std::shared_ptr<ZLKIT::Http::Request>& request, Finished finished) {
    request->onSuccess.Add([finished](const std::shared_ptr<ZLKIT::Http::Response>& answer) {
        ZLKIT::Http::Request::waitTime = answer->client_wait;
        if (finished) finished(answer, 0, "");
    });
    request->onError.Add([finished](int32_t code, const std::string& message) {
        if (finished) finished(nullptr, code, message);
    });
}

void Http::Retry(RetryThread entry) {
    const std::lock_guard guard(lock_);
    retryList.push_back(std::move(entry));
}

void Http::Run(RetryThread entry) {
    std::this_thread::sleep_for(std::chrono::seconds(3));
    Retry(std::move(entry));
}

void Http::OnFrame() {
    RetryThread next;
    {
        // Held only while the entry is taken out. The sending comes after it, so a callback that
        // calls Retry doesn't block on this mutex.
        const std::lock_guard guard(lock_);
        if (retryList.empty()) return;
        next = std::move(retryList.front());
        retryList.pop_front();
    }
    next.request->Clear();
    ZLKIT::Http::Manager::Add(next.request);
    Request(next.request, std::move(next.finished));
}

}  // namespace IVKT::Reflector::Connection

REGISTER_COMPONENT(IVKT::Reflector::Connection::Http)
