/*
 * Copies a scene object with its components and everything below it. The first pass builds the new
 * tree and copies the fields, noting which copy stands for which original; the second walks the
 * field tables and turns links between originals into links between copies. Only then do the
 * components hear that their fields are set, and the top is switched on last, so that hooks meet a
 * finished tree.
 */
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/object/ClassRegistry.h"
#include "engine/object/SceneObject.h"

namespace Engine {

namespace {

// Which copy stands for which original, for the links inside the copied tree.
using Copies = std::unordered_map<const Object*, Object*>;

// Records hold fields and fields may hold records, so the two functions call each other.
void PointIntoCopy(const TypeInfo& type, void* field, const Copies& copies);

void PointIntoCopy(const RecordInfo& record, void* fields, const Copies& copies) {
    for (const RecordInfo::Field& field : record.Fields()) PointIntoCopy(*field.type, field.In(fields), copies);
}

void PointIntoCopy(const TypeInfo& type, void* field, const Copies& copies) {
    switch (type.kind) {
        case TypeKind::Link: {
            // After CopyFields a link still names the original's target. A target inside the
            // copied tree is replaced by its copy; one outside is not in the map and stays shared.
            const auto copy = copies.find(type.linked(field));
            if (copy != copies.end()) type.link(field, copy->second);
            break;
        }
        case TypeKind::List:
        case TypeKind::Map:
            // Relies on the order of TypeKind: kinds before Record hold no links, so long lists of
            // them need no walk.
            if (type.element->kind < TypeKind::Record) break;  // plain values
            for (size_t i = 0; i < type.length(field); ++i) PointIntoCopy(*type.element, type.item(field, i), copies);
            break;
        case TypeKind::Optional:
            if (void* held = type.get(field)) PointIntoCopy(*type.element, held, copies);
            break;
        case TypeKind::Record:
            PointIntoCopy(type.record(), field, copies);
            break;
        default:
            break;
    }
}

void CopyFields(const RecordInfo& record, void* to, const void* from) {
    for (const RecordInfo::Field& field : record.Fields()) {
        // Field types without a copy function keep what the new component was made with.
        if (field.type->copy) field.type->copy(field.In(to), field.In(from));
    }
}

}  // namespace

SceneObject* SceneObject::Instantiate(const SceneObject& original, Transform* parent) {
    struct Copied {
        Component* component;
        const RecordInfo* fields;
    };
    const auto copyPlacement = [](Transform& to, const Transform& from) {
        to.position_ = from.position_;
        to.rotation_ = from.rotation_;
        to.scale_ = from.scale_;
        to.isRect_ = from.isRect_;
        to.anchorMin_ = from.anchorMin_;
        to.anchorMax_ = from.anchorMax_;
        to.pivot_ = from.pivot_;
        to.anchoredPosition_ = from.anchoredPosition_;
        to.sizeDelta_ = from.sizeDelta_;
    };
    Copies copies;
    std::vector<Copied> components;
    SceneObject* top = nullptr;

    const auto copyTree = [&](const auto& copyTree, const SceneObject& from, Transform* below) -> void {
        // The top sleeps until all is in place, and with it everything below.
        auto* to = new SceneObject(from.name, below, top && from.isActive_);
        if (!top) top = to;
        to->tag = from.tag;
        to->layer = from.layer;
        copyPlacement(*to->transform, *from.transform);
        copies[&from] = to;
        copies[from.transform] = to->transform;
        for (const auto& component : from.components_) {
            const ClassInfo* info = ClassRegistry::Of(*component);
            if (!info || !info->makeComponent) {
                Log::Error("A component of an unregistered class was left out of the copy", &from);
                continue;
            }
            Component* copy = to->AddComponent(*info);
            // Set directly, not by SetEnabled: no hook may run yet, and Wake reads the flag later.
            copy->isEnabled_ = component->isEnabled_;
            copies[component.get()] = copy;
            const RecordInfo* fields = info->fields ? &info->fields() : nullptr;
            // The field table counts from the start of the whole object, which a Component pointer
            // need not be; dynamic_cast to void* gives that start.
            if (fields) CopyFields(*fields, dynamic_cast<void*>(copy), dynamic_cast<const void*>(component.get()));
            components.push_back({copy, fields});
        }
        for (size_t i = 0; i < from.transform->ChildCount(); ++i) {
            const SceneObject* child = from.transform->Child(i)->gameObject;
            // An object may be copied into itself.
            if (child != top) copyTree(copyTree, *child, to->transform);
        }
    };
    copyTree(copyTree, original, parent);
    top->name += "(Clone)";
    // Has to wait for the whole tree, since a link may lead to an object that is copied later.
    for (const Copied& copied : components) {
        if (copied.fields) PointIntoCopy(*copied.fields, dynamic_cast<void*>(copied.component), copies);
    }
    for (const Copied& copied : components) copied.component->OnFieldsSet();
    // If the original was active, OnCreate and OnEnable run here; otherwise they wait until the
    // copy is switched on.
    top->SetActive(original.isActive_);
    return top;
}

}  // namespace Engine
