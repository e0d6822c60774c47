#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>

#include "engine/base/Value.h"

namespace Ivra::Scenes::Common {

using GenericParam = std::unordered_map<std::string, Engine::Value>;
using GenericCallbacks = std::unordered_map<std::string, std::function<void()>>;

// The argument of a screen that takes named values and callbacks.
struct GenericArgument : Engine::Boxed {
    GenericArgument() = default;
    explicit GenericArgument(GenericParam param) : param(std::move(param)) {}

    GenericParam param;
    GenericCallbacks callBacks;
};

// What such a screen knows of them. Its model derives from this and from the shared dialog's model.
class GenericModel {
public:
    virtual ~GenericModel() = default;

    virtual void Initialize(GenericParam values, GenericCallbacks functions) {
        param = std::move(values);
        callbacks = std::move(functions);
    }
    virtual void Initialize(GenericParam values) { param = std::move(values); }

    // The value of this name, or else the callback (as std::function<void()>), or else nothing.
    Engine::Value Get(std::string_view name) const {
        const std::string key(name);
        if (const auto value = param.find(key); value != param.end()) return value->second;
        if (const auto callback = callbacks.find(key); callback != callbacks.end()) {
            return Engine::Value(callback->second);
        }
        return {};
    }

    GenericParam param;
    GenericCallbacks callbacks;
};

}  // namespace Ivra::Scenes::Common
