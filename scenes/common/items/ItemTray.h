#pragma once

namespace Engine {
class Transform;
}

namespace Ivra::Scenes::Common {

namespace Dialog {
class View;
}

// For dialogs that show things side by side, in a grid that lies in a tray: up to four of them stand large and centred,
// and the dialog ends below the last row. Comes after the dialog's setup, and once the grid is filled.
void FitTray(const Dialog::View& dialog, Engine::Transform& grid);

}  // namespace Ivra::Scenes::Common
