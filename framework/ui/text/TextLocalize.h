#pragma once

#include <string>
#include <vector>

#include "engine/ui/Text.h"

namespace ZLKIT::GUI {

// Shows a text of the text table in the text view on the same object, whatever kind of view that is. Changes show
// within the next frame; one that comes while the table is empty is dropped.
class TextLocalize : public Engine::Component {
public:
    RECORD(TextLocalize, key, args)

    const std::string& Key() const { return key; }
    void SetKey(const std::string& value);
    void SetArgs(std::vector<std::string> values);

protected:
    void OnCreate() override { UpdateText(); }
    void OnFrame() override;

private:
    void UpdateText();

    std::string key;
    std::vector<std::string> args;
    bool modify = false;
};

}  // namespace ZLKIT::GUI
