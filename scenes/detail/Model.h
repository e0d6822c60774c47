#pragma once

#include <cstdint>
#include <memory>

#include "scenes/common/dialog/Model.h"
#include "scenes/detail/Argument.h"

namespace Ivra::Scenes::Common::Charadetail {

// What the screen shows: the card that its opener handed over, or another form of it. Some cards can be shifted to a
// second form, for good or for a try; others change by themselves during a battle, which the player may look at here.
class Model : public Dialog::Model {
public:
    Options options;
    bool IsMetamorphose = false;  // the form is shown that the card takes in battle

    void Initialize(const Options& newOptions);

    // The card in the form that was chosen for it.
    const std::shared_ptr<CardData>& Card() const { return preview_ ? preview_ : options.card; }
    // What is seen now.
    std::shared_ptr<CardData> CurrentCardData() const;
    // The form that the card takes in battle; nullptr for most cards.
    std::shared_ptr<CardData> MetamorphoseCardData() const;
    bool CardMetamorphoseable() const { return MetamorphoseCardData() != nullptr; }

    // There is a second form, bought or not.
    bool CardChangable() const { return OtherForm() > 0; }
    // The base id of the one of its two forms that the card isn't in; 0 for none.
    int32_t OtherForm() const;
    bool HasModeShift() const;
    // Shows the card in a form that the player hasn't bought. The card itself stays as it is.
    void Preview(int32_t baseId);

    bool HasFieldSkill() const;

    // The numbers of what is seen now, without and with what boost items have added.
    int32_t HP() const;
    int32_t Atk() const;
    int32_t KoedamaHp() const;
    int32_t KoedamaAtk() const;
    int32_t MaxHp() const;
    int32_t MaxAtk() const;

private:
    std::shared_ptr<CardData> preview_;
};

}  // namespace Ivra::Scenes::Common::Charadetail
