/*
 * Keeps a list of functions that dress widgets, picks the one for the nearest class, and offers
 * the helpers to build parts. AddSheet, GiveSize and Link leave alone what a widget already has.
 */
#include "engine/assets/Dressing.h"

#include <typeindex>
#include <unordered_map>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Engine {

namespace {

const Color kInk{0x2b / 255.f, 0x2a / 255.f, 0x33 / 255.f, 1};

// Created on first use, so entries can be added while other globals are still being set up.
template <class T>
std::vector<T>& All() {
    static std::vector<T> all;
    return all;
}

struct FoundField {
    const TypeInfo* type;
    void* link;
};

FoundField FindLink(Component& widget, const char* name) {
    const ClassInfo* info = ClassRegistry::Of(widget);
    const RecordInfo::Field* field = info && info->fields ? info->fields().Find(name) : nullptr;
    if (!field || field->type->kind != TypeKind::Link) return {nullptr, nullptr};
    return {field->type, field->In(dynamic_cast<void*>(&widget))};
}

}  // namespace

void Dressing::Add(const Entry& entry) { All<Entry>().push_back(entry); }

// The answer is remembered per exact class, a null one included, so entries must be added before a
// class is first looked up.
Dressing::Function Dressing::Find(const Component& widget) {
    static std::unordered_map<std::type_index, Function> known;
    const auto [found, isNew] = known.try_emplace(typeid(widget), nullptr);
    if (!isNew) return found->second;
    // A later entry takes over if the nearest so far also fits its sample, for then it is the more
    // derived one.
    const Entry* nearest = nullptr;
    for (const Entry& entry : All<Entry>()) {
        if (!entry.fits(widget)) continue;
        // Of two classes that both fit, one derives from the other.
        if (!nearest || nearest->fits(*entry.makeSample())) nearest = &entry;
    }
    return found->second = nearest ? nearest->dress : nullptr;
}

SceneObject& Dressing::AddPart(SceneObject& to, const std::string& name) {
    SceneObject* part = SceneObject::Create(name, to.transform);
    // Stretches the part over its whole parent.
    part->transform->SetAnchors({0, 0}, {1, 1});
    return *part;
}

void Dressing::AddSheet(SceneObject& to, const char* color) {
    if (to.GetComponent<Graphic>()) return;
    Color parsed;
    Color::Parse(color, parsed);
    to.AddComponent<Image>()->SetColor(parsed);
}

SceneObject& Dressing::AddLabel(SceneObject& to, const std::string& text, const std::string& name) {
    auto* label = AddPart(to, name).AddComponent<Text>();
    label->SetText(text);
    label->SetColor(kInk);
    // Keeps the label from taking touches meant for the widget.
    label->isTouchTarget = false;
    TextStyle style;
    style.fitsBest = true;
    label->SetStyle(style);
    return *label->gameObject;
}

void Dressing::GiveSize(SceneObject& to, float width, float height) {
    Transform& place = *to.transform;
    // Only a rectangle with a single anchor point and no size yet is changed.
    if (place.AnchorMin() == place.AnchorMax() && place.SizeDelta() == Vector2{}) place.SetSizeDelta({width, height});
}

bool Dressing::IsLinked(Component& widget, const char* name) {
    const FoundField field = FindLink(widget, name);
    return field.type && field.type->linked(field.link);
}

// Prefers a fitting object already on `to` and adds one only if there is none.
void Dressing::Link(Component& widget, const char* name, SceneObject& to) {
    const FoundField field = FindLink(widget, name);
    if (!field.type || field.type->linked(field.link)) return;
    Object* target = field.type->findOn(to);
    field.type->link(field.link, target ? target : field.type->addTo(to));
}

}  // namespace Engine
