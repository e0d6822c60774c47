#pragma once

#include "api/base/Game.h"
#include "scenes/fortune/Show.h"

// The scene "Common.Collabo.WaterDivination.Animation": paper on the water shows which of six kinds the player is. The
// overlay "Common.Collabo.WaterDivination" then tells of it.
namespace Ivra::Scenes::Common::Collabo::WaterDivination {

constexpr int32_t QUEST_ID = Server::Define::Game::WATER_DEVINATION_QUEST_ID;

enum class MindForceType : int32_t { Enhancer, Emitter, Transmuter, Manipulator, Conjurer, Specialist };

MindForceType GetMindForceType(int64_t userId);
Fortunetelling::Result::Fortune Describe(MindForceType type);

using Argument = Fortunetelling::Result::Argument;
using Model = Fortunetelling::Result::Model;
class Control : public Fortunetelling::Result::Control {};
class Scene : public Fortunetelling::Result::Scene {};

namespace Animation {

class Control : public Fortunetelling::ShowControl {
public:
    Control();

protected:
    // The first tap lets the paper go; one after it has changed tells more.
    void OnClickDecision() override;
    void OnAnimationEvent(int32_t id) override;
    Fortunetelling::Result::Fortune Tell() const override;
    const char* ResultScene() const override { return "Common.Collabo.WaterDivination"; }
};

class Scene : public Fortunetelling::ShowScene<Control> {};

}  // namespace Animation
}  // namespace Ivra::Scenes::Common::Collabo::WaterDivination
