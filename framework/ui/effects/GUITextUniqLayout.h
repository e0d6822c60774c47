#pragma once

#include "engine/object/OptionalRef.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/effects/MeshEffect.h"

namespace GUIDesHelper {

// Gives each letter of a text a place of its own that depends on the text's length. When a letter is added, the others
// glide to their new places while it fades in. It acts even while it is switched off.
class GUITextUniqLayout : public MeshEffect {
public:
    struct TextStatus {
        Engine::Vector2 _scale{1, 1}, _pos;
        float _rot = 0;  // degrees
        RECORD(TextStatus, _scale, _pos, _rot)
    };
    struct TextValue {
        std::vector<TextStatus> _TextOffset;  // one a letter
        RECORD(TextValue, _TextOffset)
    };

    std::vector<TextValue> _TextValue;  // the layouts of texts of one letter, of two, and so on
    float _LetterSpacing = 0;
    Engine::OptionalRef<Engine::Text> _text;  // the one on the object, unless told otherwise
    bool _AddTextFade = false;                // a growing text begins the change by itself
    float _time = 1;                          // how long a change takes, in units of 30 frames
    RECORD(GUITextUniqLayout, _TextValue, _LetterSpacing, _text, _AddTextFade, _time)

    void rebuildText();
    // Begins the change to the present length's layout.
    void AddTextFx();
    // How far the change is, from 0 to 1.
    float cc = 0.5f;

    void modify(std::vector<Engine::Vertex>& _UIVertex);
    void ModifyVertices(std::vector<Engine::Vertex>& stream) override { modify(stream); }

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    bool IsWanted() override;

private:
    size_t Length() const;  // of the text
    const TextStatus* StatusOf(size_t length, size_t letter) const;

    size_t _checkint = 8;  // the text's length when it was built last
    float _cc = 0.5f;      // `cc` in the last frame
    float CheckTime = 0;   // what remains of the change, from 1 to 0
};

// Fades an image out while a layout's new letter fades in.
class GUITextUniqLayoutSynColor : public Engine::Component {
public:
    Engine::OptionalRef<GUITextUniqLayout> utl;
    Engine::OptionalRef<Engine::Image> img;  // the one on the object, unless told otherwise
    RECORD(GUITextUniqLayoutSynColor, utl, img)

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    float check = 0;
};

}  // namespace GUIDesHelper
