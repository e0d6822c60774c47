#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "battle/row/KanaOptionFrame.h"
#include "engine/assets/Template.h"
#include "words/kana/Kana.h"

namespace Ivra::Scenes::Common {
class CharaData;
}

namespace Ivra::Scenes::Battle {

// The window over the hand that offers the letters which a card can take.
class DispKanaOptionController : public Engine::Component {
public:
    static constexpr int32_t OptionNum = 6;

    // Offers a card's letters; false when it has no choice, or this isn't the time.
    bool SetOption(const std::shared_ptr<Common::CharaData>& card);
    void ActiveOptionRoot(bool isActive) { kanaRootGobj->SetActive(isActive); }
    bool IsActiveTab() const { return kanaRootGobj && kanaRootGobj->IsActive(); }
    void OnClickOption(int32_t index);
    const std::vector<Engine::Ref<KanaOptionFrame>>& optionObjs() const { return optionObjs_; }
    int32_t KanaListCount() const { return static_cast<int32_t>(kanaList.size()); }

protected:
    void OnCreate() override;

    Engine::Ref<Engine::SceneObject> kanaRootGobj;
    Engine::Ref<Engine::Transform> optionRoot;  // lays the frames out side by side
    Engine::TemplateOf<KanaOptionFrame> optionFramePrefab;

public:
    RECORD(DispKanaOptionController, kanaRootGobj, optionRoot, optionFramePrefab)

private:
    std::vector<Engine::Ref<KanaOptionFrame>> optionObjs_;
    std::vector<Kana> kanaList;
};

}  // namespace Ivra::Scenes::Battle
