#pragma once

#include "scenes/common/dialog/View.h"

namespace Ivra::Scenes::Common::DialogError {

// One button, which works only once.
class View : public Dialog::View {
public:
    DERIVED_RECORD(View, Dialog::View)

    static View* Create(const Dialog::Contents& contents, const std::string& msg);
    // The open one; nullptr when there is none.
    static View* GetInstance() { return instance; }

    void Close(int32_t index) override;

protected:
    void CreateButton(const Dialog::Button& button, int32_t index, Engine::Transform* root) override;

private:
    static inline Engine::Ref<View> instance;
};

}  // namespace Ivra::Scenes::Common::DialogError
