#pragma once

#include <memory>
#include <string>
#include <type_traits>

namespace Engine {

// The base of classes whose objects travel as a Value: arguments and results of scenes above all.
struct Boxed {
    virtual ~Boxed() = default;
};

template <class T>
struct Box final : Boxed {
    explicit Box(T value) : value(std::move(value)) {}
    T value;
};

// Anything, or nothing, handed on by code that doesn't know its type. The receiver asks for the type it expects.
class Value {
public:
    Value() = default;
    Value(std::nullptr_t) {}
    template <class T>
    requires std::is_base_of_v<Boxed, T> Value(std::shared_ptr<T> boxed) : held_(std::move(boxed)) {}
    template <class T>
    requires(!std::is_base_of_v<Boxed, T> && !std::is_same_v<std::decay_t<T>, Value>) explicit Value(T plain)
        : held_(std::make_shared<Box<T>>(std::move(plain))) {}
    Value(const char* text) : Value(std::string(text)) {}

    explicit operator bool() const { return held_ != nullptr; }

    // What is held, when it is a T (or derived from T); otherwise nothing.
    template <class T>
    std::shared_ptr<T> As() const {
        if constexpr (std::is_base_of_v<Boxed, T>) {
            return std::dynamic_pointer_cast<T>(held_);
        } else {
            auto box = std::dynamic_pointer_cast<Box<T>>(held_);
            return box ? std::shared_ptr<T>(box, &box->value) : nullptr;
        }
    }

    // The class of what is held, for messages.
    std::string TypeName() const;

private:
    std::shared_ptr<Boxed> held_;
};

}  // namespace Engine
