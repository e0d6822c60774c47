#pragma once

#include <functional>
#include <string>

#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"
#include "engine/object/Component.h"
#include "engine/ui/Image.h"

namespace Ivra::Scenes::Battle {

// The picture of a field, which takes the place of sky and stage while the field lasts.
class FieldUnit : public Engine::Component {
public:
    const std::string& BgName() const { return bgName; }  // empty while nothing is shown
    bool IsFieldDisplay() const { return !bgName.empty(); }
    Engine::Routine Entry(std::string name, Engine::TextureAsset shown);
    Engine::Routine Out();

protected:
    Engine::Ref<Engine::Animator> animator;
    Engine::Ref<Engine::RawImage> picture;

public:
    RECORD(FieldUnit, animator, picture)

private:
    Engine::Routine PlayToEnd(const char* trigger);

    std::string bgName;
};

// Shows the picture of the field that is in force, changes it, and takes it away.
class FieldBgManger : public Engine::Component {
public:
    void Init(std::function<void(bool)> showStage) { setActiveSkyUnit = std::move(showStage); }

    // A field without a picture takes the one that is shown away. The callback always comes.
    static void PlayFieldEntry(const std::string& fieldBgName, std::function<void()> callback);
    static void PlayFieldOut(std::function<void()> callback);
    FieldUnit* CurrentFieldUnit() const { return fieldUnit; }

protected:
    Engine::Ref<Engine::Transform> fieldBgRoot;
    Engine::TemplateOf<FieldUnit> fieldObject;

public:
    RECORD(FieldBgManger, fieldBgRoot, fieldObject)

private:
    Engine::Routine Enter(std::string name, std::function<void()> callback);
    Engine::Routine Leave(std::function<void()> callback);

    std::function<void(bool)> setActiveSkyUnit;
    Engine::Ref<FieldUnit> fieldUnit;  // stays for the next picture when it has gone out
};

}  // namespace Ivra::Scenes::Battle
