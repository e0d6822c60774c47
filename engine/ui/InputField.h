#pragma once

#include <functional>

#include "engine/base/Event.h"
#include "engine/input/Input.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

namespace Engine {

// A text that the player types. A tap begins editing; Enter, Escape or a touch elsewhere ends it. In a field of several
// lines, Enter begins the next one, and a tap puts the caret where it hits. Lines for which there is no room come into
// sight with the caret.
class InputField : public Selectable, public PointerClickHandler {
public:
    MEMBER_ENUM(ContentType, Standard, Integer, Alphanumeric, Password)

    Event<const std::string&> onValueChanged;
    Event<const std::string&> onEndEdit;
    // Asked for each unit that is typed, with the text and the place where it goes; 0 refuses it.
    std::function<char16_t(const std::string& text, int position, char16_t added)> onValidateInput;

    const std::string& GetText() const { return text_; }
    // Cut at the limit.
    void SetText(const std::string& text);
    // The longest text, in UTF-16 units; 0 is none.
    void SetCharacterLimit(int limit) { characterLimit_ = limit; }
    void SetContentType(ContentType type);

    bool IsEditing() const { return isEditing_; }
    void BeginEdit();
    void EndEdit();

    void OnPointerClick(PointerEvent& event) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsSet() override;
    void OnFrame() override;
    void OnResize() override { Show(); }  // there may be room for more

    Ref<Text> textComponent_;
    OptionalRef<Graphic> placeholder_;  // shown while there is no text
    std::string text_;
    int characterLimit_ = 0;
    ContentType contentType_ = ContentType::Standard;
    bool hasLines_ = false;    // there may be several; the text component should let them fit best
    bool selectsAll_ = false;  // of one line: when editing begins, so that what is typed takes its place

public:
    DERIVED_RECORD(InputField, Selectable, textComponent_, placeholder_, text_, characterLimit_, contentType_,
                   hasLines_, selectsAll_)

private:
    void Type(std::string_view text);
    void Press(EditKey key);
    // Puts other letters in place of some; places count in UTF-16 units.
    void Replace(size_t from, size_t to, std::u16string_view by);
    bool IsAllowed(char16_t unit, size_t place) const;
    bool IsTouchedElsewhere() const;
    void Show();
    void ShowLines(const std::u16string& text, size_t caret);
    void PlaceCaret(const std::string& shown, const std::string& before);
    // `corner` is its upper end, from the middle of the text component. What is selected lies before it.
    void ShowCaret(Vector2 corner, float height, float selectedWidth = 0);

    bool isEditing_ = false;
    bool isSelected_ = false;  // all that lies before the caret, which stands at the end
    size_t caret_ = 0;
    int firstLine_ = 0;  // in sight
    Ref<Graphic> caretMark_;
};

}  // namespace Engine
