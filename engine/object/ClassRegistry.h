#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>

#include "engine/base/Value.h"
#include "engine/object/Component.h"
#include "engine/reflect/Record.h"

namespace Engine {

// A class that is found by its full dotted name, such as "Ivra.Scenes.Boot.Control".
struct ClassInfo {
    std::string name;
    std::function<Component*()> makeComponent;           // components only
    std::function<std::shared_ptr<Boxed>()> makeObject;  // plain objects only
    const RecordInfo& (*fields)() = nullptr;             // when the class has a field table
};

// All classes that code or templates ask for by name.
class ClassRegistry {
public:
    // nullptr when there is none; the caller reports it.
    static const ClassInfo* Find(std::string_view name);
    // The class of a component, for its field table; nullptr when it was never registered.
    static const ClassInfo* Of(const Component& component);

    template <class T>
    static bool Register(std::string_view cppName) {
        ClassInfo info;
        info.name = DottedName(cppName);
        if constexpr (std::is_base_of_v<Component, T>) {
            info.makeComponent = [] { return new T; };
        } else if constexpr (std::is_base_of_v<Boxed, T>) {
            info.makeObject = [] { return std::make_shared<T>(); };
        }
        if constexpr (HasFields<T>) info.fields = &FieldsOf<T>;
        Add(std::move(info), typeid(T));
        return true;
    }

    // "Ivra::Scenes::Boot" becomes "Ivra.Scenes.Boot"; "Engine::" is left out, so that templates name widgets plainly.
    static std::string DottedName(std::string_view cppName);

private:
    static void Add(ClassInfo info, const std::type_info& type);
};

}  // namespace Engine

#define REGISTRATION_NAME2(line) isRegistered_##line
#define REGISTRATION_NAME(line) REGISTRATION_NAME2(line)

// Makes a component class known by name, to templates above all. Stands in a .cpp file, in the global namespace:
// REGISTER_COMPONENT(Ivra::Scenes::Home::View)
#define REGISTER_COMPONENT(Type) \
    [[maybe_unused]] static const bool REGISTRATION_NAME(__COUNTER__) = ::Engine::ClassRegistry::Register<Type>(#Type);
