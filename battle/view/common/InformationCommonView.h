#pragma once

#include <string>

#include "battle/view/common/Common.h"
#include "engine/object/Component.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Battle::Common {

// A line that announces something for a moment.
class InformationCommonView : public Engine::Component {
public:
    static InformationCommonView* Create(Engine::Transform* parent, const std::string& message);
    void Close();
    // Replaces the line that was shown before by this way; an empty message only takes that one away.
    static Engine::Routine ShowInformation(std::string message, Engine::Ref<Engine::Transform> anchor, float seconds);

protected:
    Engine::Ref<Engine::Text> txtMessage;

public:
    RECORD(InformationCommonView, txtMessage)

private:
    static inline Engine::Ref<InformationCommonView> infoView;
};

}  // namespace Ivra::Scenes::Battle::Common
