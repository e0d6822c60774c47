#pragma once

#include "scenes/common/dialog/View.h"

namespace Ivra::Scenes::Common::DialogError {

// One button, which works only once.
class View : public Dialog::View {
public:
    DERIVED_RECORD(View, Dialog::View)

    static View* Create(const Dialog::Contents& contents, const std::string& msg);
    // The one that opened last, of those that are open; nullptr when there is none.
    static View* GetInstance();

    void Close(int32_t index) override;

protected:
    void CreateButton(const Dialog::Button& button, int32_t index, Engine::Transform* root) override;

private:
    static inline std::vector<Engine::Ref<View>> open;
};

}  // namespace Ivra::Scenes::Common::DialogError
