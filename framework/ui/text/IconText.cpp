/*
 * Keeps pictures lying over the placeholders of a text. BuildMesh pairs the pictures below the
 * view with the placeholders in order and notes the middle and width of each place in iconList.
 * OnFrame then has the derived view's Place lay those still marked, and enables them. Each build
 * makes the list anew, so the pictures are laid again after it.
 */
#include "framework/ui/text/IconText.h"

#include "engine/base/Utf.h"
#include "framework/ui/text/TextHyphenation.h"
#include "framework/ui/text/TextWithIcon.h"
#include "framework/ui/text/TextWithRawImage.h"
#include "framework/ui/widgets/Italic.h"

namespace ZLKIT::GUI {

using Engine::SceneObject;
using Engine::Vector3;

namespace {

constexpr char16_t kPlaceholder = u'＠';
constexpr size_t kQuad = 6;  // corners in a triangle stream

// Tells where the letters of a text lie, before any modifier has moved them.
class LetterPlaces {
public:
    LetterPlaces(const Engine::Text& view, const Engine::MeshBuffer& mesh) {
        mesh.GetTriangleStream(corners_);
        // The slant of an active Italic is applied to this copy of the corners, so that pictures
        // follow the slanted letters; the mesh itself stays as it is.
        if (const auto* italic = view.GetComponent<Italic>(); italic && italic->IsActive()) {
            const auto slant = italic->GetTransformItalic();
            for (Engine::Vertex& corner : corners_) corner.position = slant.transform(corner.position);
        }
    }

    // Letter 2 owns corners 12 to 17, so it needs 18 of them. Centre and Width don't check this
    // themselves; ask here first.
    bool Has(size_t letter) const { return (letter + 1) * kQuad <= corners_.size(); }
    // The two corners counted twice are the ones both triangles share. They lie opposite each
    // other, so the mean is still the middle of the letter.
    Vector3 Centre(size_t letter) const {
        Vector3 sum;
        for (size_t i = 0; i < kQuad; ++i) sum += corners_[letter * kQuad + i].position;
        return sum / kQuad;
    }
    float Width(size_t letter) const {
        return (corners_[letter * kQuad].position - corners_[letter * kQuad + 1].position).Length();
    }

private:
    std::vector<Engine::Vertex> corners_;
};

}  // namespace

template <class View, class Picture>
void IconText<View, Picture>::SetText(const std::string& text) {
    // The same text again keeps its pictures and doesn't call onChange.
    if (text == text_) return;
    // Must come before onChange, or pictures that a handler makes for the new text would be
    // destroyed too.
    Clear();
    Text::SetText(text);
    if (onChange) onChange(static_cast<View&>(*this));
}

template <class View, class Picture>
void IconText<View, Picture>::AddTexts(const std::string& text) {
    // Goes to the base class directly, because this class's SetText would destroy the pictures.
    Text::SetText(text_ + text);
    if (onChange) onChange(static_cast<View&>(*this));
}

template <class View, class Picture>
void IconText<View, Picture>::Clear() {
    for (Picture* picture : gameObject->GetComponentsInChildren<Picture>(true)) {
        picture->gameObject->SetActive(false);  // it must not get a place in the new text any more
        SceneObject::Destroy(picture->gameObject);
    }
    iconList.clear();
}

template <class View, class Picture>
void IconText<View, Picture>::SetIconScale(float scale) {
    // Marking before the new value is stored does no harm: the pictures are laid later, in
    // OnFrame.
    if (scale != iconScale) PlaceAgain();
    iconScale = scale;
}

template <class View, class Picture>
TextHyphenation* IconText<View, Picture>::CachedHyphenText() const {
    return GetComponent<TextHyphenation>();
}

template <class View, class Picture>
void IconText<View, Picture>::BuildMesh(Engine::MeshBuffer& mesh) {
    Text::BuildMesh(mesh);
    const std::vector<Picture*> pictures = gameObject->GetComponentsInChildren<Picture>();
    iconList.clear();
    if (pictures.empty()) return;

    // A letter's index here is used as the index of its quad. In UTF-8 the placeholder alone takes
    // three bytes, which would shift all later places.
    const std::u16string letters = Engine::ToUtf16(text_);
    const LetterPlaces places(*this, mesh);
    const Vector3 middle = transform->GetRect().Centre();
    size_t at = letters.find(kPlaceholder);
    for (Picture* picture : pictures) {
        // Pictures beyond the last placeholder get no entry, so OnFrame never enables them.
        if (at == std::u16string::npos) break;
        Icon icon{picture};
        // A placeholder without corners in the mesh still gets an entry, with a width of 0.
        if (places.Has(at)) icon.pos = places.Centre(at) - middle;
        // The mark-up that closes a placeholder has no width; letters that follow a bare "＠" widen its picture.
        for (size_t letter = at; letter < at + 3 && places.Has(letter); ++letter) icon.w += places.Width(letter);
        iconList.push_back(icon);
        at = letters.find(kPlaceholder, at + 1);
    }
}

template <class View, class Picture>
void IconText<View, Picture>::OnFrame() {
    for (Icon& icon : iconList) {
        // When Place answers false the mark stays, so the picture is tried again in the next
        // frame.
        if (!icon.recalculate || !icon.img || !Place(*icon.img, icon)) continue;
        if (SetIconColor) icon.img->SetColor(color_);
        // Comes after the colour, so a handler can override it. It runs inside the loop over
        // iconList and must not empty that list through Clear or a new SetText.
        if (onUpdate) onUpdate(static_cast<View&>(*this), *icon.img);
        icon.img->SetEnabled(true);
        icon.recalculate = false;
    }
}

// The member templates are defined in this .cpp file, so a further kind of view needs its own line
// here to link.
template class IconText<TextWithIcon, Engine::Image>;
template class IconText<TextWithRawImage, Engine::RawImage>;

}  // namespace ZLKIT::GUI
