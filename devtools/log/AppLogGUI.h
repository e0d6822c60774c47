#pragma once

#include <string>

#include "devtools/gui/Gui.h"

namespace DevTools {

// The window of the log: the messages below each other, or one of them in full, which can be sent by mail.
class AppLogGUI : public Gui::Panel {
public:
    static constexpr int FONT_SIZE = 32, DETAIL_FONT_SIZE = 42;

    // The address that opens a mail to the developers with this text; empty without an address (see Places.h).
    static std::string MailWith(const std::string& text);

protected:
    void OnGUI() override;
    void OnEnable() override;

private:
    enum class LOG_MODE { LIST, DETAIL };

    void ShowList();
    void ShowDetail();

    LOG_MODE m_logMode = LOG_MODE::LIST;
    int m_detailNo = -1;
    int m_defFontSize = 0;
    Engine::Vector2 m_scrViewVector;
};

}  // namespace DevTools
