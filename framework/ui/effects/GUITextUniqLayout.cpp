/*
 * Moves, turns and scales the letter quads of a text towards the layout for its present length.
 * OnFrame asks for a rebuild while the length or cc differs from what it saw last. The rebuild
 * runs IsWanted and then modify, which advances cc, so the next frame asks again until cc stands
 * still. A second component reads cc and fades an image by it.
 */
#include "framework/ui/effects/GUITextUniqLayout.h"

#include "engine/base/Utf.h"
#include "engine/object/ClassRegistry.h"

namespace GUIDesHelper {

using Engine::Lerp;
using Engine::Vector2;
using Engine::Vertex;

size_t GUITextUniqLayout::Length() const { return _text ? Engine::Utf16Length(_text->GetText()) : 0; }

void GUITextUniqLayout::OnCreate() {
    if (!_text) _text = GetComponent<Engine::Text>();
}

void GUITextUniqLayout::OnFirstFrame() {
    OnCreate();
    if (_checkint != Length()) rebuildText();
}

void GUITextUniqLayout::OnFrame() {
    const size_t length = Length();
    // IsWanted writes _checkint during the build, so the test for growth below compares with the
    // length of the last build.
    if (_checkint == length && _cc == cc) return;
    _cc = cc;
    if (_checkint < length && _AddTextFade) CheckTime = 1;
    rebuildText();
}

void GUITextUniqLayout::rebuildText() {
    if (!_TextValue.empty()) Refresh();
}

void GUITextUniqLayout::AddTextFx() {
    CheckTime = 1;
    rebuildText();
}

bool GUITextUniqLayout::IsWanted() {
    if (_TextValue.empty()) return false;
    _checkint = Length();
    // The layout for n letters is at n - 1. An empty text, one longer than the list or one whose
    // layout is empty stays as it is.
    return _checkint > 0 && _checkint <= _TextValue.size() && !_TextValue[_checkint - 1]._TextOffset.empty();
}

const GUITextUniqLayout::TextStatus* GUITextUniqLayout::StatusOf(size_t length, size_t letter) const {
    const auto& layout = _TextValue[length - 1]._TextOffset;
    return letter < layout.size() ? &layout[letter] : nullptr;
}

void GUITextUniqLayout::modify(std::vector<Vertex>& _UIVertex) {
    // Falls by one step a mesh build, not by elapsed time: with _time 1 that is 1/30, so about 30
    // builds. A _time of 0 ends the change at once.
    if (CheckTime >= 0.01f) CheckTime = _time > 0 ? CheckTime - 1 / (_time * 30) : 0;
    cc = 1 - CheckTime;
    const size_t letters = _UIVertex.size() / QuadEffect::kCorners, length = Length();
    // The text keeps the edge or the middle that it is aligned to.
    const float pivot = _text ? _text->Style().Column() : 0;
    // At cc 1, a spacing of 4, three letters and a pivot of 1 give a back of 12 and shifts of -8,
    // -4 and 0: the last letter stays.
    const float back = _LetterSpacing * static_cast<float>(letters) * pivot;
    static const TextStatus kPlain;
    for (size_t letter = 0; letter < letters; ++letter) {
        const TextStatus* to = StatusOf(length, letter);
        // Two letters have no layout to come from: the first one's is not a step on the way.
        const TextStatus* from = to && length > 2 ? StatusOf(length - 1, letter) : nullptr;
        if (!from) from = &kPlain;
        if (!to) to = &kPlain;
        const bool isNew = letter + 1 == letters;
        Vector2 offset = Lerp(from->_pos, to->_pos, cc);
        offset.x += _LetterSpacing * static_cast<float>(letter + 1) - back + (isNew ? 0 : 1 - cc);
        Vertex* corners = &_UIVertex[letter * QuadEffect::kCorners];
        QuadEffect(corners).Place(Lerp(from->_rot, to->_rot, cc), Lerp(from->_scale, to->_scale, cc), offset);
        if (!isNew) continue;
        for (size_t i = 0; i < QuadEffect::kCorners; ++i) {
            const Engine::Color color = corners[i].color;
            corners[i].color.a = Engine::Color32(color.WithAlpha(color.a * cc)).a;
        }
    }
}

void GUITextUniqLayoutSynColor::OnFirstFrame() {
    if (!img) img = GetComponent<Engine::Image>();
}

void GUITextUniqLayoutSynColor::OnFrame() {
    // Alpha is written only when cc has changed; at cc 0.25 the image gets 0.75.
    if (!utl || !img || utl->cc == check) return;
    check = utl->cc;
    img->SetAlpha(1 - check);
}

}  // namespace GUIDesHelper

REGISTER_COMPONENT(GUIDesHelper::GUITextUniqLayout)
REGISTER_COMPONENT(GUIDesHelper::GUITextUniqLayoutSynColor)
