/*
 * Takes a picture of the screen and posts it with facts about the build, the user and the machine
 * as a multipart form. Describe fills the shared fields, from which Request::Create and the form
 * draw, so it has to run before them. The Start methods turn a request away while a routine of
 * their kind is running; otherwise they start one, which waits in Await frame by frame. Results
 * come back through the request's endCallback.
 */
#include "devtools/report/Mirkel.h"

#include <SDL.h>

#include <fstream>
#include <utility>

#include "api/user/User.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/BuildTime.h"
#include "data/util/OSVersion.h"
#include "devtools/Motion.h"
#include "devtools/Places.h"
#include "engine/base/Digest.h"
#include "engine/frame/Screen.h"
#include "engine/frame/Time.h"
#include "framework/core/util/CrashLogManager.h"
#include "framework/net/http/Manager.h"
#include "framework/net/http/Transfer.h"

namespace ZLKIT::Mirkel {

using Engine::Routine;

namespace {

std::string ProcessorName() {
    std::ifstream facts("/proc/cpuinfo");
    for (std::string line; std::getline(facts, line);) {
        // Takes the first such line and skips the colon and the blank after it: "model name : Abc
        // 3" gives "Abc 3". If the file can't be read, the loop doesn't run and the result is
        // empty.
        if (line.starts_with("model name")) return line.substr(line.find(':') + 2);
    }
    return "";
}

std::string GraphicsName() {
    SDL_RendererInfo info{};
    // Asks for the first render driver that SDL lists; a failed query gives an empty name.
    return SDL_GetRenderDriverInfo(0, &info) == 0 ? info.name : "";
}

std::string EngineVersion() {
    SDL_version version{};
    // Asks the library that is loaded at run time, which may differ from the headers used for the
    // build.
    SDL_GetVersion(&version);
    return "SDL " + std::to_string(version.major) + "." + std::to_string(version.minor) + "." +
           std::to_string(version.patch);
}

}  // namespace

std::shared_ptr<Request> Request::Create(std::string url, std::string memo, std::string cookie,
                                         UploadEndEvent endCallback) {
    auto request = std::make_shared<Request>();
    // An empty address or memo is replaced by the Manager's value at this moment; a later Describe
    // doesn't change requests that exist already.
    request->url = url.empty() ? Manager::uploadURL : std::move(url);
    request->memo = memo.empty() ? Manager::memo : std::move(memo);
    request->cookie = std::move(cookie);
    request->endCallback = std::move(endCallback);
    return request;
}

void Manager::Describe() {
    using Ivra::Util::Context;
    const Places places = Places::Read();
    uploadURL = Context::isNetworkOutline ? places.capturesOutside : places.captures;
    // Without an address the whole service is off, so uploadURL must be set first.
    MirkelEnable = !uploadURL.empty();
    productName = BundleVersion::GetBundleIdentifier();
    clientVersion = serverVersion = BuildTime::BUILD_VERSION;
    clientRevision = BuildTime::BUILD_REVISION;
    serverRevision = IVKT::CrashLogManager::ExtraData("SERVER", "revision");
    isAssetBundle = true;
    const auto& roots = Http::Manager::ServerRoot();
    serverURL = roots.contains("root") ? roots.at("root") : "";
    account = Context::UserId();
    const auto& user = Context::data().user;
    // 0 stands for no user data.
    userID = user ? static_cast<int32_t>(user->user_id) : 0;
    userName = Context::UserName();
}

void Manager::OnSingletonAwake() {
    if (!MirkelEnable) Engine::SceneObject::Destroy(this);
}

// While disabled, the request is dropped and its endCallback isn't called, so callers must not
// wait for it. A missing instance, in contrast, is reported as a failure.
void Manager::UploadRequest(const RequestPtr& request, const Picture& image) {
    if (!MirkelEnable) return;
    if (!Instance()) return SafeCallback(request, false, ErrorMessage::InstanceIsNull);
    Instance()->StartUpload(request, image);
}

void Manager::TokenRequest(const RequestPtr& request) {
    if (!MirkelEnable) return;
    if (!Instance()) return SafeCallback(request, false, ErrorMessage::InstanceIsNull);
    Instance()->StartRequestToken(request);
}

void Manager::StartUpload(const RequestPtr& request, const Picture& image) {
    if (!request) return;
    // Nothing is queued: a second request during an upload fails at once, and the caller has to
    // try again.
    if (isUploading) return SafeCallback(request, false, ErrorMessage::UploadingNow);
    StartRoutine(UploadRoutine(request, image));
}

void Manager::StartRequestToken(const RequestPtr& request) {
    if (!request) return;
    if (isGettingToken) return SafeCallback(request, false, ErrorMessage::RequestingTokenNow);
    StartRoutine(RequestTokenRoutine(request));
}

void Manager::StartCaptureAndUpload(const RequestPtr& request) {
    if (!request) return;
    if (isCapturing) return SafeCallback(request, false, ErrorMessage::CapturingNow);
    StartRoutine(CaptureAndUploadRoutine(request));
}

void Manager::StartCaptureAndUploadWithToken(const RequestPtr& tokenRequest, const RequestPtr& uploadRequest) {
    if (!tokenRequest || !uploadRequest) return;
    // The refusal goes to the upload's callback; the token request hears nothing.
    if (isCapturing) return SafeCallback(uploadRequest, false, ErrorMessage::CapturingNow);
    StartRoutine(CaptureAndUploadWithTokenRoutine(tokenRequest, uploadRequest));
}

// Tells whether to take a picture now. While a request or a capture is running it says no, forgets
// the frames counted so far and doesn't ask onTriggerFunc.
bool Manager::IsCaptureTriggerOn() {
    constexpr float kShaken = 2.5f;
    constexpr int32_t kFrames = 5;
    if (isGettingToken || isCapturing || isUploading) {
        shakeFrameCount = 0;
        return false;
    }
    // The frames must follow each other: four strong ones and a weak one set the count back to 0,
    // and a fifth strong one in a row triggers.
    shakeFrameCount = Motion::Acceleration().Length() > kShaken ? shakeFrameCount + 1 : 0;
    if (shakeFrameCount >= kFrames) {
        shakeFrameCount = 0;
        return true;
    }
    return onTriggerFunc && onTriggerFunc();
}

void Manager::SafeCallback(const RequestPtr& request, bool isSuccess, const std::string& message,
                           const std::string& cookie) {
    if (request && request->endCallback) request->endCallback(isSuccess, message, cookie);
}

// Waits for the transfer and calls endCallback once, with the body, the error or the time-out
// text. The parameters are values because the routine outlives the call that started it, and its
// shares keep transfer and request alive.
Routine Manager::Await(std::shared_ptr<Http::Transfer> transfer, RequestPtr request, float limit, const char* timeOut) {
    // Unscaled time, so that a slowed or paused game doesn't stretch the limit.
    const double start = Engine::Time::UnscaledNow();
    while (!transfer->IsDone()) {
        if (Engine::Time::UnscaledNow() - start > limit) {
            SafeCallback(request, false, timeOut);
            co_return;
        }
        co_await Engine::NextFrame{};
    }
    const bool isSuccess = transfer->Error().empty();
    // On success the request's own cookie is handed back, which the token routine uses to pass it
    // on to the upload.
    SafeCallback(request, isSuccess, isSuccess ? transfer->Body() : transfer->Error(),
                 isSuccess ? request->cookie : "");
}

Routine Manager::RequestTokenRoutine(RequestPtr request) {
    isGettingToken = true;
    const auto transfer = std::make_shared<Http::Transfer>(Http::Transfer::Order{.url = request->url});
    co_await Await(transfer, request, requestTokenLimitTime, ErrorMessage::RequestTokenTimeOut);
    // Falls only after endCallback has run, so a token request started from within that callback
    // is refused. The flag of UploadRoutine behaves the same way.
    isGettingToken = false;
}

Routine Manager::UploadRoutine(RequestPtr request, Picture image) {
    // Checked before isUploading is set, so that leaving early can't keep the flag raised.
    if (!image || (image->Width() == 0 && image->Height() == 0)) {
        SafeCallback(request, false, ErrorMessage::ImageInvalid);
        co_return;
    }
    isUploading = true;
    Headers others;
    if (requireToken) others = {{"cookie", request->cookie}, {"referer", uploadURL}};
    // The headers carry the boundary that the body was built with, so the two must come from the
    // same form.
    Form form = CreateWWWForm(*image, *request);
    Http::Transfer::Order order{.url = request->url, .userAgent = uploadUserAgent, .post = std::move(form.body)};
    for (const auto& [name, value] : CreateWWWHeaders(std::move(form.headers), others)) {
        // An empty cookie would keep the service's own from being sent.
        if (name != "cookie" || !value.empty()) order.headers.push_back(name + ": " + value);
    }
    const auto transfer = std::make_shared<Http::Transfer>(std::move(order));
    co_await Await(transfer, request, uploadLimitTime, ErrorMessage::UploadTimeOut);
    isUploading = false;
}

Routine Manager::CaptureAndUploadRoutine(RequestPtr request) {
    isCapturing = true;
    // Waits until the frame is drawn, so that the picture shows it complete.
    co_await Engine::EndOfFrame{};
    const Picture picture = Engine::Screen::TakePicture();
    co_await UploadRoutine(request, picture);
    isCapturing = false;
}

Routine Manager::CaptureAndUploadWithTokenRoutine(RequestPtr tokenRequest, RequestPtr uploadRequest) {
    isCapturing = true;
    co_await Engine::EndOfFrame{};
    // Taken before the token is fetched, so that it shows the moment of the trigger and not the
    // screen after the wait.
    const Picture picture = Engine::Screen::TakePicture();
    // Shared with the callback, which stays in the token request after this routine has ended.
    const auto cookieOfToken = std::make_shared<std::string>();
    // Puts itself in front of the caller's callback, which it keeps in `told` and still calls
    // first. On success the message is the token, stored for the form's Token field.
    tokenRequest->endCallback = [cookieOfToken, told = tokenRequest->endCallback](
                                    bool isSuccess, const std::string& message, const std::string& cookie) {
        if (told) told(isSuccess, message, cookie);
        if (!isSuccess) return;
        token = message;
        *cookieOfToken = cookie;
    };
    co_await RequestTokenRoutine(tokenRequest);
    // After a failed token request the cookie is empty and the upload is still tried, with the
    // token left from before.
    uploadRequest->cookie = *cookieOfToken;
    co_await UploadRoutine(uploadRequest, picture);
    isCapturing = false;
}

// Builds the body by hand: the picture first, then one text part for each key in FieldKey::All,
// also for those whose value is empty.
Manager::Form Manager::CreateWWWForm(const Engine::Texture& image, const Request& request) {
    const std::string png = image.ToPng();
    // The boundary must not occur in the content; a digest of the picture makes that very
    // unlikely, and gives the same boundary for the same picture.
    const std::string boundary = "mirkel" + Engine::ToHex(Engine::Md5(png));
    const auto part = [&boundary](const std::string& name, const std::string& more, const std::string& value) {
        return "--" + boundary + "\r\nContent-Disposition: form-data; name=\"" + name + "\"" + more + "\r\n\r\n" +
               value + "\r\n";
    };
    Form form{.headers = {{"Content-Type", "multipart/form-data; boundary=" + boundary}},
              .body = part(BinaryKey::Image, "; filename=\"Capture.png\"\r\nContent-Type: image/png", png)};
    for (const char* const key : FieldKey::All) {
        form.body += part(key, "\r\nContent-Type: text/plain; charset=\"utf-8\"", KeyToFieldValue(key, request));
    }
    // The two dashes at the end mark the last boundary; without them the form would count as cut
    // off.
    form.body += "--" + boundary + "--\r\n";
    return form;
}

// Later sources win: the form's headers, then the user agent, then otherHeaders, which replace
// entries of the same name.
Manager::Headers Manager::CreateWWWHeaders(Headers formHeaders, const Headers& otherHeaders) {
    if (!uploadUserAgent.empty()) formHeaders["User-Agent"] = uploadUserAgent;
    for (const auto& [name, value] : otherHeaders) formHeaders[name] = value;
    return formHeaders;
}

std::string Manager::KeyToFieldValue(const std::string& fieldKey, const Request& request) {
    // Functions instead of values, so that a call works out just the field it wants;
    // /proc/cpuinfo, for example, is read only for the CPU key. The reference to `request` is fine
    // as the map ends with the call.
    const std::map<std::string, std::function<std::string()>> values = {
        {FieldKey::ProductName, [] { return productName; }},
        {FieldKey::ClientVersion, [] { return clientVersion; }},
        {FieldKey::ServerVersion, [] { return serverVersion; }},
        {FieldKey::ClientRevision, [] { return clientRevision; }},
        {FieldKey::ServerRevision, [] { return serverRevision; }},
        {FieldKey::Account, [] { return account + " / " + std::to_string(userID); }},
        {FieldKey::UserName, [] { return userName; }},
        {FieldKey::EngineVersion, &EngineVersion},
        {FieldKey::Platform, [] { return std::string(SDL_GetPlatform()); }},
        {FieldKey::OS, &Ivra::Util::OS::OSVersion::GetOSVersion},
        {FieldKey::Device, [] { return std::string("desktop"); }},
        {FieldKey::CPU, &ProcessorName},
        {FieldKey::GPU, &GraphicsName},
        {FieldKey::BaseURL, [] { return serverURL; }},
        {FieldKey::AssetBundleURL, [] { return assetBundleURL; }},
        {FieldKey::AssetBundle, [] { return std::string(isAssetBundle ? "true" : "false"); }},
        {FieldKey::Width, [] { return std::to_string(Engine::Screen::Width()); }},
        {FieldKey::Height, [] { return std::to_string(Engine::Screen::Height()); }},
        {FieldKey::Memo, [&request] { return request.memo; }},
        {FieldKey::Token, [] { return token; }},
    };
    const auto found = values.find(fieldKey);
    // An unknown key gives an empty text, not an error.
    return found == values.end() ? "" : found->second();
}

}  // namespace ZLKIT::Mirkel
