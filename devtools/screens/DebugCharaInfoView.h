#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "data/cards/CharaData.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Debug::Battle::CharaInfo {

// All numbers of one character in a battle, with buttons to those before and after it.
class DebugCharaInfoView : public Engine::Component {
public:
    using Chara = std::shared_ptr<Common::CharaData>;

    Engine::Ref<Engine::Text> textName, textHp, textAtk, textCrt, textBadStatusResist, textEtc, textSkill,
        textSuperSkill;
    Engine::Ref<Engine::Button> prev, close, next;
    RECORD(DebugCharaInfoView, textName, textHp, textAtk, textCrt, textBadStatusResist, textEtc, textSkill,
           textSuperSkill, prev, close, next)

    int32_t dispCharaId = 0;  // the card's base id; 0 while the view is closed
    Common::CharaDatas allChara;
    int32_t index = -1;  // of the one shown

    // Into the running battle, closed; the one that is there, if any.
    static DebugCharaInfoView* Create();

    void Setup();
    // A second time for the same character closes the view.
    void OpenWindow(const Chara& character, const Common::CharaDatas& characters);
    void CloseWindow();
    void UpdateInfo(const Common::CharaData& character);

private:
    void Turn(int32_t way);

    static inline Engine::Ref<DebugCharaInfoView> instance;
};

}  // namespace Ivra::Scenes::Debug::Battle::CharaInfo
