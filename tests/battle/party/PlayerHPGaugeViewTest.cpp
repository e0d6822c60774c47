#include "battle/party/PlayerHPGaugeView.h"

#include <gtest/gtest.h>

#include "engine/frame/Runtime.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Battle {
namespace {

class PlayerHPGaugeViewTest : public testing::Test {
protected:
    PlayerHPGaugeViewTest() {
        ZLKIT::GUI::Manager::Initialize(root->transform, nullptr);
        gauge = PlayerHPGaugeView::Create(root->transform, root->transform);
    }
    ~PlayerHPGaugeViewTest() override {
        ZLKIT::GUI::Manager::Terminate();
        Engine::SceneObject::Destroy(root);
        Engine::Runtime::Instance().Step(0);
    }

    static Engine::SceneObject* Find(const Engine::Transform& below, const std::string& name) {
        for (const Engine::Transform* child : below.Children()) {
            if (child->gameObject->name == name) return child->gameObject;
            if (Engine::SceneObject* found = Find(*child, name)) return found;
        }
        return nullptr;
    }
    template <class T>
    T& Part(const std::string& name) {
        return *Find(*gauge->transform, name)->GetComponent<T>();
    }
    void Run(Engine::Routine routine) {
        gauge->StartRoutine(std::move(routine));
        for (int i = 0; i < 60; ++i) Engine::Runtime::Instance().Step(1 / 30.f);
    }

    Engine::SceneObject* root = Engine::SceneObject::Create("root");
    PlayerHPGaugeView* gauge;
};

TEST_F(PlayerHPGaugeViewTest, EndsWhereTheHitPointsAre) {
    const auto check = [this](const std::string& hp, float bar, float taken) {
        EXPECT_EQ(Part<Engine::Text>("txtNowHP").GetText(), hp);
        EXPECT_FLOAT_EQ(Part<Engine::Image>("hpBarImage").FillAmount(), bar);
        const Engine::SceneObject& cover = *Find(*gauge->transform, "debilitationBar");
        EXPECT_FLOAT_EQ(cover.IsActiveSelf() ? cover.transform->Size().x : 0, taken);
    };
    Run(gauge->PlayHeal(1000, 600, 1000, 300, false));
    check("700", 0.7f, 171);
    Run(gauge->PlayDamage(900, 700, 1000, 300, true));
    check("0", 0, 171);
    Run(gauge->PlayDamage(0, 500, 1000, 300, true));
    check("0", 0, 171);
    Run(gauge->PlayDebilitation(500, 800, 1000));
    check("500", 0.5f, 275);
    EXPECT_EQ(Part<Engine::Text>("txtMaxHP").GetText(), "500");
    // A heal that is still shown when the debilitation comes.
    Run(gauge->PlayDebilitation(0, 500, 1000));
    gauge->StartRoutine(gauge->PlayHeal(500, 500, 1000, 0, false));
    Run(gauge->PlayDebilitation(300, 1000, 1000));
    check("700", 0.7f, 171);
}

}  // namespace
}  // namespace Ivra::Scenes::Battle
