#pragma once

#include "scenes/common/dialog/Model.h"

// The scene "Common.DialogError": tells the player what went wrong, with the result code behind it, and has one button.
// `closed` runs one frame after the panel has gone.
namespace Ivra::Scenes::Common::DialogError {

struct Argument : Dialog::Argument {
    int32_t resCode = 0;
    std::function<void()> close;  // the button was pressed

    Argument(Title title, std::string msg, std::function<void()> close, Dialog::Closed closed, int32_t resCode,
             Dialog::Size size, Dialog::Button buttonType)
        : Dialog::Argument(std::move(title), std::move(msg), std::move(closed), size, {std::move(buttonType)}),
          resCode(resCode),
          close(std::move(close)) {}
};

class Model : public Dialog::Model {
public:
    int32_t resCode = 0;

    void Initialize(const Argument& argument) {
        Dialog::Model::Initialize(argument);
        buttons.front().onClick = argument.close;
        isCloseBtn = false;  // an error can't be waved away
        resCode = argument.resCode;
    }
};

}  // namespace Ivra::Scenes::Common::DialogError
