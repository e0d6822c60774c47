#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "words/dictionary/WordDictionaryHashData.h"

namespace Engine {
class Component;
}

namespace Ivra::Util::WordDictionary {

class WordDictionaryManager;

// What the dictionaries need of the network, the screens and the running application. The application's context fills
// this in once, at start.
struct WordDictionaryServices {
    // The one manager of the dictionaries; made at the first call.
    std::function<WordDictionaryManager&()> manager;

    // The server's time now, in milliseconds since 1970 (UTC).
    std::function<int64_t()> clientTime = ServerTime;

    // The object on which code without an object of its own runs its routines.
    std::function<Engine::Component*()> routineHost;

    // Asks the game server which dictionaries there are. A failed call answers without success, after the player saw
    // the usual dialogs. An answer without a list leaves the files as they are.
    struct ListAnswer {
        bool isSuccess = false;
        std::optional<std::vector<WordDictionaryHashData>> dictionary_list;
    };
    std::function<void(std::function<void(ListAnswer)>)> requestDictionaryList;

    // Fetches one address past every cache.
    struct DownloadAnswer {
        std::string error;       // empty when the file has come
        bool isRefused = false;  // by the server; `error` is the status of its answer
        std::string body;
    };
    using Downloaded = std::function<void(DownloadAnswer)>;
    std::function<void(const std::string& url, int32_t timeOutSeconds, Downloaded)> download = DownloadFromWeb;

    // Opens the common error dialog with the one button that starts the game anew, over all other overlays of its kind.
    // `closed` is called once the player has pressed it.
    std::function<void(const std::string& title, const std::string& message, int32_t resultCode,
                       std::function<void()> closed)>
        showErrorDialog;
    // Ends what must not go on after such a restart: the network indicator and the running quest's encrypter.
    std::function<void()> forgetSession;

    static WordDictionaryServices current;

private:
    static int64_t ServerTime();
    static void DownloadFromWeb(const std::string& url, int32_t timeOutSeconds, Downloaded finished);
};

}  // namespace Ivra::Util::WordDictionary
