/*
 * Takes a call from its settings to its end as a state machine. Setting queues the request with
 * the manager, whose Execute in each frame checks the network, waits, sends, polls or judges the
 * answer, depending on the phase. Failures park the request in Pause, while an answer with a
 * readable result code goes on to Finish.
 */
#include "framework/net/http/Request.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/frame/Time.h"
#include "framework/net/http/Call.h"
#include "framework/net/http/Manager.h"
#include "framework/net/http/Network.h"

namespace ZLKIT::Http {

std::string Request::GenerateTM() { return std::to_string(++_tmSeed); }

// The request must already belong to a shared_ptr. A server key without an address or user agent
// throws before anything is queued. The encrypt key is copied now, so a later login doesn't change
// it.
void Request::Setting(const CallSettings& settings) {
    const std::string server = settings.server;
    Url = settings.path;
    Server = Manager::ServerRoot().at(server);
    UserAgent = Manager::UserAgent().at(server == "root" ? "sim" : server);
    if (settings.key == RequestKey::Account) EncryptKey = Manager::AccountEncryptKey;
    if (settings.key == RequestKey::BuiltIn) EncryptKey = Manager::DefaultEncryptKey;
    TimeoutTime = settings.timeout;
    IsPostMethod = settings.isPost;
    Manager::Add(shared_from_this());
}

void Request::Execute() {
    accessTimer += Engine::Time::UnscaledDelta();
    // Reads and clears the flag in one step, as Retry may come from another thread. Going to Check
    // instead of Begin lets the counter run on.
    if (isRetryAsked_.exchange(false)) {
        keepAlive = false;
        phase = Phase::Check;
    }
    switch (phase) {
        case Phase::Begin:
            counter = 0;
            keepAlive = true;
            return Check();
        case Phase::Check:
            return Check();
        case Phase::Wait:
            waitTimer += Engine::Time::UnscaledDelta();
            if (waitTimer >= waitTime) Send();
            return;
        case Phase::ReqWait:
            return Poll();
        case Phase::ReqFinished:
            return Judge();
        case Phase::Exit:
            return Finish();
        // Pause ends up here: nothing happens until Retry, Exit or Abort.
        default:
            return;
    }
}

void Request::Exit() {
    isRetryAsked_ = false;
    phase = Phase::Exit;
}

void Request::Abort() {
    isAccessing = false;
    connection.reset();
    Exit();
    onAbort.Invoke(shared_from_this());
}

// Only for a request that the manager has let go of. This also removes the manager's own listener
// on onFinished, and Add puts it back only for requests that aren't queued.
void Request::Clear() {
    accessTimer = 0;
    phase = Phase::Begin;
    isAccessing = false;
    waitTimer = 0;
    tm = GenerateTM();
    jsonResult = nullptr;
    keepAlive = true;
    isRetryAsked_ = false;
    connection.reset();
    DropHandlers();
}

void Request::DropHandlers() {
    onSuccess.Clear();
    onError.Clear();
    for (Handlers* handlers : {&onFinished, &onUnavailable, &onClientError, &onTimeout, &onAbort}) handlers->Clear();
}

void Request::Check() {
    phase = Phase::Check;
    // Attempts that find no network are counted too.
    ++counter;
    if (!Network::IsReachable(Server)) return Fail(Phase::InternetUnavailable, onUnavailable);
    isAccessing = true;
    // Without a waiting time the call goes out in this same frame. With 0.5 seconds and frames of
    // 0.2, it goes out in the third frame after this one.
    if (waitTime <= 0) return Send();
    waitTimer = 0;
    phase = Phase::Wait;
}

void Request::Send() {
    phase = Phase::ReqStart;
    connection = std::make_unique<Connection>();
    SetupField(*connection);
    // A retry sends the same number again, since only Clear draws a new one.
    connection->AddField("_tm_", tm);
    connection->UserAgent = UserAgent;
    connection->EncryptKey = EncryptKey;
    connection->IsPostMethod = IsPostMethod;
    connection->Request(Server + (Server.ends_with('/') ? "" : "/") + Url, keepAlive);
    // The timeout counts from here, without the time spent waiting.
    accessTimer = 0;
    phase = Phase::ReqWait;
}

void Request::Poll() {
    // However long the last frame was: what has arrived counts.
    const bool hasAnswer = !connection->IsBusy() && !connection->IsError();
    if (!hasAnswer && accessTimer >= TimeoutTime) return Fail(Phase::Timeout, onTimeout);
    // An exchange that failed while the network is gone is reported as the missing network, not as
    // a client error.
    if (!hasAnswer && !Network::IsReachable(Server)) return Fail(Phase::InternetUnavailable, onUnavailable);
    if (!connection->IsBusy()) phase = Phase::ReqFinished;
}

void Request::Judge() {
    try {
        if (connection->IsError()) throw std::runtime_error(connection->ErrorText());
        jsonResult = Parse(connection->Bytes());
    } catch (const std::exception& error) {
        // What can't be read is no answer either: a page of some proxy, or half of the real one.
        Engine::Log::Warning(Url + " failed: " + error.what());
        return Fail(Phase::ClientError, onClientError);
    }
    // The text has been parsed, so the connection can go before listeners run. They stand outside
    // the try: what they throw reaches the manager and isn't taken for a bad answer.
    connection.reset();
    DEBUG_LOG(Verbose::LogFormat("{0}: {1}", {Url, ResCode}));
    if (ResCode == 0) {
        phase = Phase::ResSuccess;
        onSuccess.Invoke(jsonResult);
    } else {
        phase = Phase::ResError;
        onError.Invoke(ResCode, ErrMsg);
    }
    Finish();
}

// A listener may have changed the phase; the request pauses all the same, so that it can be sent again later.
void Request::Fail(Phase reason, const Handlers& handlers) {
    phase = reason;
    connection.reset();
    handlers.Invoke(shared_from_this());
    // A Retry asked for by a listener survives this, being a flag that the next Execute takes up.
    phase = Phase::Pause;
}

void Request::Finish() {
    phase = Phase::Exit;
    isAccessing = false;
    // The manager listens here too and drops the request at the end of the frame's steps.
    onFinished.Invoke(shared_from_this());
}

}  // namespace ZLKIT::Http
