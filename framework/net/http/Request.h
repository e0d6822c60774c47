#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "framework/net/http/Connection.h"
#include "framework/net/http/Response.h"

namespace ZLKIT::Http {

struct CallSettings;

// One call of the web API on its way: the manager steps it once per frame until it has ended. It decides nothing about
// failures, it only tells its listeners:
//
//   success                             onSuccess, then onFinished
//   an answer with another result code  onError, then onFinished
//   no network, no answer in time, or an exchange that failed (an answer that can't be read included)
//                                       onUnavailable, onTimeout or onClientError, then it waits for Retry, Exit or
//                                       Abort
//   Abort                               onAbort, then onFinished in the next frame
//
// All of it runs on the main thread; only Retry may be called from any.
class Request : public std::enable_shared_from_this<Request> {
public:
    enum class Phase : int32_t {
        Begin,
        Check,
        Wait,
        ReqStart,
        ReqWait,
        ReqFinished,
        ResSuccess,
        ResError,
        InternetUnavailable,
        ClientError,
        Timeout,
        Pause,
        Exit,
    };
    using Handlers = Engine::Event<const std::shared_ptr<Request>&>;

    Request() : tm(GenerateTM()) {}
    virtual ~Request() = default;

    // Seconds that every call waits before it is sent. The server sets it with each answer.
    static inline float waitTime = 0;

    Engine::Event<const std::shared_ptr<Response>&> onSuccess;
    Engine::Event<int32_t, const std::string&> onError;
    Handlers onFinished;
    Handlers onUnavailable;
    Handlers onClientError;
    Handlers onTimeout;
    Handlers onAbort;

    std::string Url;  // below the server's address
    std::string Server;
    std::string EncryptKey;  // the fields go out plain without one
    std::string UserAgent;
    float TimeoutTime = 0;  // seconds from the sending to the answer
    bool IsPostMethod = false;
    int32_t ResCode = 0;
    std::string ErrMsg;

    // The number that tells calls apart and repeated sendings of one call together.
    static std::string GenerateTM();

    void Execute();
    // Sends the call again, with the same number, in the next frame.
    void Retry() { isRetryAsked_ = true; }
    void Exit();
    void Abort();
    // Makes the object ready to be queued again as a new call. Its listeners are gone.
    void Clear();
    // Done when the request has ended: listeners often hold the request that holds them.
    void DropHandlers();

    bool IsAccessing() const { return isAccessing; }
    const std::shared_ptr<Response>& JsonResult() const { return jsonResult; }
    int32_t Counter() const { return counter; }  // sendings so far

protected:
    virtual void SetupField(Connection& connection) = 0;
    // Makes the answer from its text and sets ResCode and ErrMsg. Throws when the text isn't an answer.
    virtual std::shared_ptr<Response> Parse(const std::string& text) = 0;

    // Writes the settings of the call, and queues it.
    void Setting(const CallSettings& settings);

private:
    void Check();
    void Send();
    void Poll();
    void Judge();
    void Fail(Phase reason, const Handlers& handlers);
    void Finish();

    float accessTimer = 0;
    Phase phase = Phase::Begin;
    bool isAccessing = false;
    float waitTimer = 0;
    std::unique_ptr<Connection> connection;
    std::string tm;
    std::shared_ptr<Response> jsonResult;
    int32_t counter = 0;
    bool keepAlive = false;
    std::atomic<bool> isRetryAsked_ = false;
    static inline int64_t _tmSeed = 0;
};

}  // namespace ZLKIT::Http
