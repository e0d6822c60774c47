#include "engine/assets/TemplateTree.h"

#include "engine/assets/Resources.h"
#include "engine/base/Log.h"

namespace Engine {

namespace {

using Json = Template::Tree::Json;

// Lays an object's own words over those of the template that it begins as.
void LayOver(Json& base, const Json& over) {
    for (const auto& [key, value] : over.items()) {
        if (key == "template" || key == "changes") continue;
        Json& below = base[key];
        if (key == "children" && below.is_array() && value.is_array()) {
            below.insert(below.end(), value.begin(), value.end());
        } else if (key == "components" && below.is_object() && value.is_object()) {
            for (const auto& [component, fields] : value.items()) {
                if (below[component].is_object() && fields.is_object()) {
                    below[component].update(fields);
                } else {
                    below[component] = fields;
                }
            }
        } else if (key == "animations" && below.is_object() && value.is_object()) {
            below.update(value);
        } else {
            below = value;
        }
    }
}

Json* FindObject(Json& object, std::string_view path) {
    const size_t slash = path.find('/');
    const auto children = object.find("children");
    if (children == object.end() || !children->is_array()) return nullptr;
    for (Json& child : *children) {
        if (!child.is_object() || child.value("name", "") != path.substr(0, slash)) continue;
        return slash == std::string_view::npos ? &child : FindObject(child, path.substr(slash + 1));
    }
    return nullptr;
}

}  // namespace

const Json& Template::Tree::Whole(const std::string& path) {
    if (state_ == State::Raw) {
        state_ = State::BeingFilled;
        Fill(json, path);
        state_ = State::Whole;
    }
    return json;
}

void Template::Tree::Fill(Json& object, const std::string& path) {
    if (!object.is_object()) return;
    const auto children = object.find("children");
    if (children != object.end() && children->is_array()) {
        for (Json& child : *children) Fill(child, path);
    }
    const auto inner = object.find("template");
    if (inner == object.end()) return;
    const TemplateAsset base = inner->is_string() ? Resources::LoadTemplate(*inner) : nullptr;
    if (!base) return;
    if (base->tree_->state_ == State::BeingFilled) {
        Log::Fault(path + ": \"" + base->Path() + "\" contains itself");
        return;
    }
    Json whole = base->tree_->Whole(base->Path());
    if (!whole.contains("name")) whole["name"] = base->Name();
    whole["isTop"] = true;  // its own links count from here
    LayOver(whole, object);
    if (const auto changes = object.find("changes"); changes != object.end()) {
        for (const auto& [target, change] : changes->items()) {
            if (Json* changed = FindObject(whole, target)) {
                Json filled = change;
                filled.erase("template");
                Fill(filled, path);
                LayOver(*changed, filled);
            } else {
                Log::Fault(path + ": \"" + base->Path() + "\" has no \"" + target + "\" to change");
            }
        }
    }
    object = std::move(whole);
}

}  // namespace Engine
