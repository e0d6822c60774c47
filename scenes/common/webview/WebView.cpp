#include "scenes/common/webview/WebView.h"

#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Browser.h"
#include "framework/net/time/Manager.h"

namespace IVKT::Common {

std::string WebView::Address(const std::string& url, int64_t time) {
    const size_t mark = url.find('#');
    std::string anchor;
    if (mark != std::string::npos) anchor = url.substr(mark, url.find('#', mark + 1) - mark);
    return Engine::Format("{0}?_tm={1}{2}", {url.substr(0, mark), time, anchor});
}

void WebView::Setup(const std::string& url, std::function<void()> callback, std::function<void()> onLoadSuccess) {
    onClose_ = std::move(callback);
    if (url.empty()) return;
    address_ = Address(url, ZLKIT::Common::Time::Manager::clientTime());
    _enableDisp = true;
    if (Browser::Open(address_) && onLoadSuccess) onLoadSuccess();
}

void WebView::OpenAgain() const {
    if (!address_.empty()) Browser::Open(address_);
}

}  // namespace IVKT::Common

REGISTER_COMPONENT(IVKT::Common::WebView)
