#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Texture.h"
#include "framework/core/state/Singleton.h"
#include "framework/core/state/Verbose.h"

namespace ZLKIT::Http {
class Transfer;
}

// Photographs the screen and sends the picture, with what is known about this client, to the developers' collection of
// faults. It does so only where a developer has named the collection's address (see Places.h).
namespace ZLKIT::Mirkel {

struct Verbose : Common::Verbose<Verbose> {};

// The names of the report's texts, in their order, and that of its picture.
class FieldKey {
public:
    static constexpr const char* ProductName = "ProductName";
    static constexpr const char* ClientVersion = "ClientVersion";
    static constexpr const char* ServerVersion = "ServerVersion";
    static constexpr const char* ClientRevision = "ClientRevision";
    static constexpr const char* ServerRevision = "ServerRevision";
    static constexpr const char* Account = "Account";
    static constexpr const char* UserName = "UserName";
    static constexpr const char* EngineVersion = "EngineVersion";
    static constexpr const char* Platform = "Platform";
    static constexpr const char* OS = "OS";
    static constexpr const char* Device = "Device";
    static constexpr const char* CPU = "CPU";
    static constexpr const char* GPU = "GPU";
    static constexpr const char* BaseURL = "BaseURL";
    static constexpr const char* AssetBundleURL = "AssetBundleURL";
    static constexpr const char* AssetBundle = "AssetBundle";
    static constexpr const char* Width = "Width";
    static constexpr const char* Height = "Height";
    static constexpr const char* Memo = "Memo";
    static constexpr const char* Token = "csrfmiddlewaretoken";
    static constexpr std::array All = {ProductName, ClientVersion, ServerVersion, ClientRevision, ServerRevision,
                                       Account,     UserName,      EngineVersion, Platform,       OS,
                                       Device,      CPU,           GPU,           BaseURL,        AssetBundleURL,
                                       AssetBundle, Width,         Height,        Memo,           Token};
};
struct BinaryKey {
    static constexpr const char* Image = "Capture";
};

// Called once when a request has ended. A failure's message tells why.
using UploadEndEvent = std::function<void(bool isSuccess, const std::string& message, const std::string& cookie)>;

struct Request {
    std::string url, memo;
    std::string cookie;  // beside those that the service has set itself, which all transfers share
    UploadEndEvent endCallback;

    // What is empty is taken from the manager.
    static std::shared_ptr<Request> Create(std::string url, std::string memo, std::string cookie,
                                           UploadEndEvent endCallback);
};

class Manager : public Common::Singleton<Manager> {
public:
    using RequestPtr = std::shared_ptr<Request>;
    using Picture = Engine::TextureAsset;

    struct ErrorMessage {
        static constexpr const char* InstanceIsNull = "[Mirkel]Behaviour instance is null.";
        static constexpr const char* UploadTimeOut = "[Mirkel]Image uploading was timeout.";
        static constexpr const char* RequestTokenTimeOut = "[Mirkel]Token request was timeout.";
        static constexpr const char* ImageInvalid = "[Mirkel]Requested image is null or empty.";
        static constexpr const char* UploadingNow = "[Mirkel]Tool is uploading other image now.";
        static constexpr const char* RequestingTokenNow =
            "[Mirkel]Tool is requesting a token to upload other image now.";
        static constexpr const char* CapturingNow = "[Mirkel]Tool is capturing other image now.";
        static constexpr const char* ExceptionOccured = "[Mirkel]Exception occured in creating www.";
    };

    // Without it no instance stays alive, and the static calls do nothing and call nobody.
    static inline bool MirkelEnable = false;

    static inline std::string uploadURL, uploadUserAgent;
    static inline float requestTokenLimitTime = 5, uploadLimitTime = 10;  // seconds
    static inline std::string productName, clientVersion, serverVersion, clientRevision, serverRevision;
    static inline std::string account;  // the player's number: the account's id is as good as a password
    static inline int32_t userID = 0;
    static inline std::string userName, serverURL, assetBundleURL;
    static inline bool isAssetBundle = false;
    static inline std::string memo, token;
    static inline std::function<bool()> onTriggerFunc;  // another reason to take a picture
    static inline bool requireToken = true;

    // Fills the values above from the running client. A developer's address switches the tool on.
    static void Describe();

    static void UploadRequest(const RequestPtr& request, const Picture& image);
    static void TokenRequest(const RequestPtr& request);

    void StartUpload(const RequestPtr& request, const Picture& image);
    void StartRequestToken(const RequestPtr& request);
    void StartCaptureAndUpload(const RequestPtr& request);
    // A token that can't be had doesn't stop the upload.
    void StartCaptureAndUploadWithToken(const RequestPtr& tokenRequest, const RequestPtr& uploadRequest);
    // For whoever asks in each frame: the device was shaken.
    bool IsCaptureTriggerOn();

    static void SafeCallback(const RequestPtr& request, bool isSuccess, const std::string& message,
                             const std::string& cookie = "");

    using Headers = std::map<std::string, std::string>;
    struct Form {
        Headers headers;
        std::string body;
    };
    static Form CreateWWWForm(const Engine::Texture& image, const Request& request);
    static Headers CreateWWWHeaders(Headers formHeaders, const Headers& otherHeaders);
    static std::string KeyToFieldValue(const std::string& fieldKey, const Request& request);

protected:
    void OnSingletonAwake() override;

private:
    Engine::Routine UploadRoutine(RequestPtr request, Picture image);
    Engine::Routine RequestTokenRoutine(RequestPtr request);
    Engine::Routine CaptureAndUploadRoutine(RequestPtr request);
    Engine::Routine CaptureAndUploadWithTokenRoutine(RequestPtr tokenRequest, RequestPtr uploadRequest);
    // Waits for the answer, and tells the request's owner how it ended.
    static Engine::Routine Await(std::shared_ptr<Http::Transfer> transfer, RequestPtr request, float limit,
                                 const char* timeOut);

    bool isGettingToken = false, isCapturing = false, isUploading = false;
    int32_t shakeFrameCount = 0;  // frames in a row
};

}  // namespace ZLKIT::Mirkel
