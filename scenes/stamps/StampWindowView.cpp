/*
 * The panel of stamps in a quest's room. Its buttons are wired once at creation; after that a
 * single flag, changed in SetOpen alone, decides through Show what is visible and which picture
 * the opening button has.
 */
#include "scenes/stamps/StampWindowView.h"

#include "assets/sound/SePlayer.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/model/StampData.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Common::Stamp {

using Util::ImageResourceManager;

std::string StampWindowView::PictureOf(int32_t stamp) {
    // Places count from 0 and ids from kFirst: place 0 is 1000001, place 7 is 1000008, while -1
    // and 8 give an empty name.
    constexpr int32_t kFirst = 1000001;
    const bool isKnown = stamp >= 0 && stamp < static_cast<int32_t>(StampNum);
    return isKnown ? StampData::GetStampSpriteName(kFirst + stamp) : "";
}

void StampWindowView::OnCreate() {
    for (int32_t stamp = 0; stamp < static_cast<int32_t>(StampNum); ++stamp) {
        const auto index = static_cast<size_t>(stamp);
        ImageResourceManager::LoadFromAB(PictureOf(stamp), stampRoomImage[index]);
        stampBtnView[index]->onClick.AddListener(this, [this, stamp] {
            // Closing comes before the callback, so a second tap on the same opening sends
            // nothing.
            if (!isOpen_) return;
            Close();
            // Called through a copy, so that the callback may replace onClickStamp while it runs.
            if (const auto callback = onClickStamp) callback(stamp);
        });
    }
    outsideWindowArea->onClick.AddListener(this, [this] { Close(); });
    Show();
}

void StampWindowView::Setup(Engine::Ref<Engine::Image> button) {
    imgStampBtn_ = std::move(button);
    Show();
}

void StampWindowView::SetOpen(bool isOpen) {
    // Closing a closed panel ends here, without the sound.
    if (isOpen == isOpen_) return;
    isOpen_ = isOpen;
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    Show();
    if (isOpen) stampWindowAnimator->SetTrigger("entry");
}

void StampWindowView::Show() {
    outsideWindowArea->gameObject->SetActive(isOpen_);
    windowRoot->SetActive(isOpen_);
    if (imgStampBtn_)
        ImageResourceManager::LoadFromAB(isOpen_ ? "spr_button_stamp01.png" : "spr_button_stamp00.png", imgStampBtn_);
}

}  // namespace Ivra::Scenes::Common::Stamp

REGISTER_COMPONENT(Ivra::Scenes::Common::Stamp::StampWindowView)
