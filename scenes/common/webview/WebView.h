#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>

#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "scenes/common/webview/WebPage.h"

namespace ZLKIT::Http {
class Transfer;
}

namespace IVKT::Common {

// Shows one of the game's web pages inside a screen: its rectangle is the window onto the page. Links to other sites
// open in the player's browser, and so does any page that can't be shown here; pictures of other sites are left out.
// The session goes to the game's own server only.
class WebView : public Engine::Component {
public:
    Engine::Ref<WebPage> page;
    Engine::Ref<Engine::ScrollView> scroll;
    Engine::Ref<Engine::Text> note;  // while there is no page
    RECORD(WebView, page, scroll, note)

    // An empty address loads nothing. `onLoadSuccess` is called after each page that has come, linked ones included.
    void Setup(const std::string& url, std::function<void()> callback, std::function<void()> onLoadSuccess = {});
    void Hide() { SetShown(false); }
    void Show() { SetShown(true); }
    bool IsDisply() const { return _enableDisp; }
    void OpenInBrowser() const;
    // The player has read enough. The callback of Setup hears it once.
    void Close() {
        if (const auto callback = std::exchange(onClose_, {})) callback();
    }

    // The address with the server's time in it, so that no old copy of the page is shown.
    static std::string Address(const std::string& url, int64_t time);
    // Where a link leads that stands in the page of this address; empty for a place in the page itself.
    static std::string Target(const std::string& link, const std::string& address);

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    using Transfer = std::shared_ptr<ZLKIT::Http::Transfer>;

    void Load(const std::string& url);
    void LoadPicture(const std::string& address);
    void Follow(const std::string& link);
    void SetShown(bool isShown);

    std::string address_;
    Transfer transfer_;
    std::map<std::string, Transfer> pictures_;  // on their way, by their addresses in the page
    std::function<void()> onClose_, onLoadSuccess_;
    bool _enableDisp = true;
};

}  // namespace IVKT::Common
