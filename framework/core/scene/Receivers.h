#pragma once

#include <type_traits>

#include "engine/base/Value.h"

namespace ZLKIT::Scene {

// Hands a value to `receive` as the closest of the listed types that it is. False when it is none of them.
template <class... Types, class Receive>
bool DeliverAs(const Engine::Value& value, const Receive& receive) {
    bool isDelivered = false;
    const auto offer = [&]<class Type>(Type*) {
        auto taken = isDelivered ? nullptr : value.As<Type>();
        if (!taken) return;
        const bool isCloserLeft =
            ((!std::is_same_v<Type, Types> && std::is_base_of_v<Type, Types> && value.As<Types>()) || ...);
        if (isCloserLeft) return;
        isDelivered = true;
        receive(std::move(taken));
    };
    (offer(static_cast<Types*>(nullptr)), ...);
    return isDelivered;
}

}  // namespace ZLKIT::Scene

// In a Scene class: the types of argument that its methods `ReceiveArgument(previousSceneId, std::shared_ptr<Type>)`
// take. An argument of another type is dropped.
#define RECEIVES_ARGUMENTS(...)                                                                               \
    void DeliverArgument(const ::ZLKIT::Scene::SceneID& previous, const ::Engine::Value& argument) override { \
        ::ZLKIT::Scene::DeliverAs<__VA_ARGS__>(                                                               \
            argument, [&](auto taken) { this->ReceiveArgument(previous.name, std::move(taken)); });           \
    }

// The same for what other scenes give back: `ReceiveResult(previousSceneId, resultSceneId, std::shared_ptr<Type>)`.
#define RECEIVES_RESULTS(...)                                                                              \
    void DeliverResult(const ::ZLKIT::Scene::SceneID& previous, const ::ZLKIT::Scene::SceneID& from,       \
                       const ::Engine::Value& result) override {                                           \
        ::ZLKIT::Scene::DeliverAs<__VA_ARGS__>(                                                            \
            result, [&](auto taken) { this->ReceiveResult(previous.name, from.name, std::move(taken)); }); \
    }
