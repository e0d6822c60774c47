#include "scenes/common/webview/WebView.h"

#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Browser.h"
#include "framework/net/http/Transfer.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/text/Manager.h"

namespace IVKT::Common {

using TextTable = ZLKIT::Text::Manager;

std::string WebView::Address(const std::string& url, int64_t time) {
    const size_t mark = url.find('#');
    const std::string address = url.substr(0, mark);
    std::string anchor;
    if (mark != std::string::npos) anchor = url.substr(mark, url.find('#', mark + 1) - mark);
    const char* const joint = address.find('?') == std::string::npos ? "?" : "&";
    return Engine::Format("{0}{1}_tm={2}{3}", {address, joint, time, anchor});
}

std::string WebView::Target(const std::string& link, const std::string& address) {
    if (link.empty() || link.front() == '#') return "";
    // A page may name an address that is to open in the browser.
    constexpr std::string_view kWish = "openurl=";
    if (const size_t wish = link.find(kWish); wish != std::string::npos) {
        const size_t start = wish + kWish.size();
        return "https://" + link.substr(start, link.find('&', start) - start);
    }
    if (!Browser::SiteOf(link).empty()) return link;
    if (link.front() == '/') return Browser::SiteOf(address) + link;
    const std::string page = address.substr(0, address.find_first_of("?#"));
    return page.substr(0, page.rfind('/') + 1) + link;
}

void WebView::OnCreate() {
    page->onLink = [this](const std::string& link) { Follow(link); };
    page->onPicture = [this](const std::string& address) { LoadPicture(address); };
}

void WebView::Setup(const std::string& url, std::function<void()> callback, std::function<void()> onLoadSuccess) {
    onClose_ = std::move(callback);
    onLoadSuccess_ = std::move(onLoadSuccess);
    if (!url.empty()) Load(url);
}

void WebView::Load(const std::string& url) {
    address_ = Address(url, ZLKIT::Common::Time::Manager::clientTime());
    transfer_ = std::make_shared<ZLKIT::Http::Transfer>(ZLKIT::Http::Transfer::Order{.url = address_});
    pictures_.clear();
    page->Show("");
    note->SetText(TextTable::GetText("webview_loading"));
    Show();
}

void WebView::LoadPicture(const std::string& address) {
    const std::string target = Target(address, address_);
    if (Browser::SiteOf(target) != Browser::SiteOf(address_)) return;
    pictures_[address] = std::make_shared<ZLKIT::Http::Transfer>(ZLKIT::Http::Transfer::Order{.url = target});
}

void WebView::OnFrame() {
    std::erase_if(pictures_, [this](const auto& entry) {
        const auto& [address, transfer] = entry;
        if (!transfer->IsDone()) return false;
        const auto picture = transfer->Error().empty() ? Engine::Texture::FromPng(transfer->Body()) : nullptr;
        if (picture) page->ShowPicture(address, picture);
        return true;
    });
    if (!transfer_ || !transfer_->IsDone()) return;
    const auto finished = std::exchange(transfer_, nullptr);
    note->SetText(finished->Error().empty() ? "" : TextTable::GetText("webview_failed"));
    if (!finished->Error().empty()) return;
    page->Show(finished->Body());
    scroll->StopMovement();
    scroll->SetVerticalNormalisedPosition(1);
    if (onLoadSuccess_) onLoadSuccess_();
}

void WebView::Follow(const std::string& link) {
    const std::string target = Target(link, address_);
    if (target.empty()) return;
    if (Browser::SiteOf(target) == Browser::SiteOf(address_)) {
        Load(target);
    } else {
        Browser::Open(target);
    }
}

void WebView::SetShown(bool isShown) {
    _enableDisp = isShown;
    gameObject->SetActive(isShown);
}

void WebView::OpenInBrowser() const {
    if (!address_.empty()) Browser::Open(address_);
}

}  // namespace IVKT::Common

REGISTER_COMPONENT(IVKT::Common::WebView)
