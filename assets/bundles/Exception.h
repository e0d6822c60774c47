#pragma once

#include <stdexcept>
#include <string>

#include "engine/reflect/Enum.h"

namespace ZLKIT::Ab {

// What went wrong with a bundle. It is handed to listeners, never thrown.
class Exception : public std::runtime_error {
public:
    // Timeout: there was no answer, or it broke off.
    MEMBER_ENUM(Code, Unknown, FileIO, FileEOF, Timeout, Hash, Parse, Version)

    Exception(const std::string& message, Code code) : std::runtime_error(message), code(code) {}

    Code code;
    std::string ToString() const {
        return std::string("ZLKIT.Ab.Exception [code:") + Engine::EnumName(code) + "] " + what();
    }
};

}  // namespace ZLKIT::Ab
