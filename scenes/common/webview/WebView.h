#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/object/Component.h"

namespace IVKT::Common {

// Shows the game's web pages to the player. On this device they open in the player's own browser, beside the game: no
// session goes with them, to whichever site they belong.
class WebView : public Engine::Component {
public:
    RECORD(WebView)

    // An empty address opens nothing. `onLoadSuccess` is called when the browser has taken the page. Nobody learns when
    // the player closes it there: the view that shows this has a button for that, which calls Close.
    void Setup(const std::string& url, std::function<void()> callback, std::function<void()> onLoadSuccess = {});
    void Hide() { _enableDisp = false; }
    void Show() { _enableDisp = true; }
    void SetBackButtonEnable(bool enable) {}
    bool IsDisply() const { return _enableDisp; }
    // Opens the last page once more, for a player who has lost it.
    void OpenAgain() const;
    void Close() {
        if (const auto callback = std::exchange(onClose_, {})) callback();
    }

    // The address with the server's time in it, so that no old copy of the page is shown.
    static std::string Address(const std::string& url, int64_t time);

private:
    std::string address_;
    std::function<void()> onClose_;
    bool _enableDisp = true;
};

}  // namespace IVKT::Common
