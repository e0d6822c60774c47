#include "scenes/fortune/WaterDivination.h"

#include <algorithm>
#include <array>

#include "assets/sound/BgmPlayer.h"
#include "assets/sound/SePlayer.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Common::Collabo::WaterDivination {

using TextTable = ZLKIT::Text::Manager;

namespace {

struct Kind {
    const char* name;
    const char* TriggerName;  // of its animation
    std::vector<int32_t> cards, cardsOfSecondHalf;
};

const Kind& KindOf(MindForceType type) {
    static const std::array<Kind, 6> kinds{{
        {"enhancer", "kyouka", {2011316, 2011325}, {2011330, 2011333, 2011336}},
        {"emitter", "housitu", {2011319, 2021329}, {}},
        {"transmuter", "henka", {2011317, 2011320, 2011321, 2011322, 2011326}, {2011331}},
        {"manipulator", "sousa", {2021323}, {2011335, 2011337}},
        {"conjurer", "gugenka", {2011318, 2021328}, {2011334}},
        {"specialist", "tokusitu", {2011324}, {2011338}},
    }};
    return kinds.at(static_cast<size_t>(type));
}

}  // namespace

MindForceType GetMindForceType(int64_t userId) {
    const int64_t share = userId % 100;
    if (share == 99) return MindForceType::Specialist;
    return static_cast<MindForceType>(std::max<int64_t>(share, 0) / 20);
}

Fortunetelling::Result::Fortune Describe(MindForceType type) {
    const Kind& kind = KindOf(type);
    Fortunetelling::Result::Fortune fortune;
    fortune.ResultTitleText = TextTable::GetText("collabo_event_result_title");
    fortune.DetailTitleText = TextTable::GetText("collabo_event_mindforce_detail_title");
    fortune.SameTypeTitleText = TextTable::GetText("collabo_event_same_type");
    fortune.TypeNameText = TextTable::GetText(std::string("collabo_event_mindforce_type_name_") + kind.name);
    fortune.TypeDetailText = TextTable::GetText(std::string("collabo_event_mindforce_detail_") + kind.name);
    fortune.TweetText = TextTable::GetText(std::string("collabo_event_tweet_text_") + kind.name);
    fortune.TypeImagePath = "spr_result_event_icon_0" + std::to_string(static_cast<int32_t>(type) + 1) + ".png";
    std::vector<int32_t> cards = kind.cards;
    const auto& store = Util::Context::data();
    if (store.IsDispHunterSecondHalf()) {
        cards.insert(cards.end(), kind.cardsOfSecondHalf.begin(), kind.cardsOfSecondHalf.end());
    }
    for (const int32_t id : cards) fortune.SameTypeCardDatas.push_back(store.GetCardDataByBaseId(id));
    return fortune;
}

namespace Animation {

Control::Control() : ShowControl({"battle_result_fortunetelling.prefab", "bgm_mizumi", "se_pelican"}) {}

void Control::OnClickDecision() {
    const char* const trigger = KindOf(static_cast<MindForceType>(argument->type)).TriggerName;
    if (!view_->_animator->IsInState(trigger))
        view_->_animator->SetTrigger(trigger);
    else if (HasEnded(*view_->_animator))
        OpenDialog();
}

void Control::OnAnimationEvent(int32_t id) {
    if (id == 1) BgmPlayer::Stop(0.5f);
    if (id == 2) SePlayer::Play("se_mizumi");
}

Fortunetelling::Result::Fortune Control::Tell() const { return Describe(static_cast<MindForceType>(argument->type)); }

}  // namespace Animation
}  // namespace Ivra::Scenes::Common::Collabo::WaterDivination

REGISTER_SCENE(Ivra::Scenes::Common::Collabo::WaterDivination)
REGISTER_SCENE(Ivra::Scenes::Common::Collabo::WaterDivination::Animation)
