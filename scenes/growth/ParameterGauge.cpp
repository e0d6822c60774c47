#include "scenes/growth/ParameterGauge.h"

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/store/IDataRepository.h"
#include "data/util/IvraCommon.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::BringUp {

void ParameterGauge::Show(const Common::CardData& card, Kind kind, int32_t gain) {
    const bool isHp = kind == Kind::Hp;
    const Http::Card::CardInfo& own = *card.individual;
    const Http::Card::CardBase& row = *card.BaseMaster;
    const int32_t value = isHp ? own.hp : own.atk, boost = isHp ? own.koedama_hp : own.koedama_atk;
    const auto most =
        static_cast<float>(isHp ? row.max_hp + row.max_koedama_hp_num : row.max_atk + row.max_koedama_atk_num);
    const float greatest = isHp ? card.Repository().GetCardMaxHp() : card.Repository().GetCardMaxATK();

    txtValue->SetText(Util::IvraCommon::MakeFormatedStringByNum(value));
    txtAdd->SetText(boost > 0 ? "+" + std::to_string(boost) : "");
    const auto fill = [most](Engine::Image& image, int32_t amount) {
        image.SetFillAmount(most > 0 ? static_cast<float>(amount) / most : 0);
    };
    fill(*imgValue, value);
    fill(*imgBoost, value + boost);
    fill(*imgGain, value + boost + gain);
    if (fullWidth_ <= 0) fullWidth_ = frame->Size().x;
    if (greatest > 0) frame->SetSize({fullWidth_ * most / greatest, frame->Size().y});
}

}  // namespace Ivra::Scenes::BringUp

REGISTER_COMPONENT(Ivra::Scenes::BringUp::ParameterGauge)
