#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// The fields of a call, in the order in which they were sent; a list sends its name once for each element.
class Form {
public:
    // Reads "a=1&b=2", percent-escaped.
    explicit Form(std::string_view text = {});

    // Empty when the field is missing.
    std::string Text(std::string_view name) const;
    // 0 when the field is missing. Throws std::invalid_argument when it is no number.
    int64_t Number(std::string_view name) const;
    bool IsTrue(std::string_view name) const { return Text(name) == "True"; }
    std::vector<int64_t> Numbers(std::string_view name) const;
    const std::vector<std::pair<std::string, std::string>>& Fields() const { return fields_; }

private:
    std::vector<std::pair<std::string, std::string>> fields_;
};

// Opens what a client has sealed with a key. Nothing when it was sealed with another one, or changed on the way.
std::optional<Form> OpenForm(std::string_view sealedHex, std::string_view key, std::string_view sealText);
