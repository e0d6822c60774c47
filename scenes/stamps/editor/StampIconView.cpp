#include "scenes/stamps/editor/StampIconView.h"

#include "assets/sound/SePlayer.h"
#include "data/resources/ImageResourceManager.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Common::Stamp::Edit {

void StampIconView::OnCreate() {
    _longPressEvent->onClick.AddListener(this, [this] {
        if (isLongPress_) return;
        SePlayer::Play(Sound::COMMON::SE_DECISION);
        if (const auto callback = onPressStamp) callback(data_);
    });
    _longPressEvent->onLongPress.AddListener(this, [this] {
        isLongPress_ = true;
        if (const auto callback = onLongPressStamp) callback(data_);
    });
}

void StampIconView::SetUpIconView(const StampDeckDetailData& data) {
    const bool isOther = data.StampId != data_.StampId;
    data_ = data;
    const bool isEmpty = data.StampId <= StampDeckData::EMPTY_ID;
    _imageStamp->gameObject->SetActive(!isEmpty);
    _imageSoundIcon->gameObject->SetActive(!isEmpty && !data.SeFileName().empty());
    if (objEmptyText) objEmptyText->SetActive(false);
    if (!isEmpty && isOther) Util::ImageResourceManager::LoadFromAB(data.ImageFileName(), _imageStamp);
    SetStatus(data.Status);
}

void StampIconView::SetStatus(StampIconStatus status) {
    constexpr Engine::Color kPlain{1, 1, 1, 1}, kDark{0.5f, 0.5f, 0.5f, 1}, kPale{1, 1, 1, 0.4f};
    const bool isInCollection = data_.StampDeckIndex < 0;
    const bool isMarked = status == StampIconStatus::Selected || (status == StampIconStatus::DeckSet && isInCollection);
    _imageCheckMark->gameObject->SetActive(isMarked);
    _imageStamp->SetColor(isMarked ? kDark : status == StampIconStatus::NotHave ? kPale : kPlain);
}

}  // namespace Ivra::Scenes::Common::Stamp::Edit

REGISTER_COMPONENT(Ivra::Scenes::Common::Stamp::Edit::StampIconView)
