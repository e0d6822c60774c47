#pragma once

#include <cstdint>
#include <string>

namespace Ivra::Scenes::Battle {

// What a blow is made of, and how it fares against what the other side is made of.
class Element {
public:
    enum class Attribute : int32_t { None, Fire, Water, Wood, Light, Dark, Mei, Heaven, AttributeMax };

    Element() = default;
    explicit Element(int32_t element) : factor(static_cast<Attribute>(element)) {}

    Attribute Factor() const { return factor; }
    int32_t Value() const { return static_cast<int32_t>(factor); }

    // This element strikes, `attribute` is struck: 1 for an advantage, -1 for a disadvantage, 0 for neither. Pairs that
    // beat each other (light and dark, mei and heaven) do so only when the party strikes.
    int32_t CompareElement(Attribute attribute, bool isEnemy) const;
    int32_t CompareElement(int32_t attribute, bool isEnemy) const {
        return CompareElement(static_cast<Attribute>(attribute), isEnemy);
    }

    static int32_t GetElementNum() { return 9; }  // names, None and AttributeMax included
    // "fire" and so on; empty for what is no element.
    static std::string GetElementName(int32_t attr);
    static bool CheckElementEnable(int32_t attr) { return attr >= 1 && attr <= 7; }

private:
    Attribute factor = Attribute::None;
};

}  // namespace Ivra::Scenes::Battle
