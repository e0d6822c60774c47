#include "scenes/growth/CharaStage.h"

#include <algorithm>

#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::BringUp {

using Util::Context;

namespace {

std::vector<std::string> FamilyAssets(int32_t family) {
    std::vector<std::string> names;
    for (const auto& [id, row] : Context::data().GetCardBaseAllEvolve(family)) {
        names.push_back(std::to_string(id) + ".png");
        names.push_back(Util::ItemUtil::GetVoicePath(id));
        names.push_back(Util::ItemUtil::GetCharaIconPath(id));
    }
    return names;
}

}  // namespace

void CharaStage::Show(const Common::CardData& card, int32_t modelId, std::function<void()> shown) {
    ShowPedestal(card.Rarity());
    if (model_ && model_->ModelId() == modelId) {
        if (shown) shown();
        return;
    }
    Hide();
    const auto place = [self = Engine::Ref<CharaStage>(this), request = request_, modelId, shown] {
        if (!self || self->request_ != request) return;
        Common::Bone2DModel::ShowIn(*self, self->imgSelectChara, modelId, [self, request, shown](auto* model) {
            if (self->request_ != request) {
                if (model) model->Delete();
                return;
            }
            self->model_ = model;
            if (shown) shown();
        });
    };
    Util::SceneResourceContainer::DownloadNotExistAsset(FamilyAssets(card.master()->evolve_base_id), place);
}

void CharaStage::ShowPedestal(int32_t rarity) {
    constexpr const char* kPedestal = "Sprites/Pedestal/spr_chara_bgrare_{0:000000}";
    if (!imgGrare) return;
    imgGrare->gameObject->SetActive(true);
    imgGrare->SetSprite(
        Context::data().resourcesContainer().LoadSprite(Engine::Format(kPedestal, {std::max(rarity - 1, 0)})));
}

void CharaStage::Clear() {
    Hide();
    if (imgGrare) imgGrare->gameObject->SetActive(false);
}

void CharaStage::Hide() {
    ++request_;
    if (model_) model_->Delete();
    model_ = nullptr;
}

}  // namespace Ivra::Scenes::BringUp

REGISTER_COMPONENT(Ivra::Scenes::BringUp::CharaStage)
