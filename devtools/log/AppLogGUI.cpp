/*
 * Shows the log in one of two states, and OnGUI draws the one that m_logMode names. A press on a
 * row stores its index and switches to the detail, and a press on the detail switches back; either
 * takes effect in the next frame. Messages are read from AppLog on each call, so new ones show up
 * by themselves.
 */
#include "devtools/log/AppLogGUI.h"

#include <SDL_misc.h>

#include "devtools/Places.h"
#include "devtools/log/AppLog.h"
#include "engine/frame/Screen.h"
#include "framework/net/connect/Browser.h"

namespace DevTools {

namespace {

Engine::Color ColorOf(AppLog::TYPE type) {
    // Indexed by TYPE: white, yellow, red.
    constexpr Engine::Color colors[] = {{1, 1, 1}, {1, 0.92f, 0.016f}, {1, 0, 0}};
    return colors[static_cast<int>(type)];
}

}  // namespace

std::string AppLogGUI::MailWith(const std::string& text) {
    const std::string address = Places::Read().mail;
    // A bare '&' in the text would begin another field of the mail, hence Escaped.
    return address.empty()
               ? ""
               : "mailto:" + address + "?subject=Bug Report from AppLog&body=" + IVKT::Common::Browser::Escaped(text);
}

void AppLogGUI::OnEnable() {
    // Needed first, since it makes the Pass that OnFrame uses.
    Panel::OnEnable();
    m_logMode = LOG_MODE::LIST;
    m_detailNo = -1;
    m_defFontSize = Gui::Skin().button.fontSize;
}

void AppLogGUI::OnGUI() {
    // The log may have been emptied meanwhile.
    if (m_detailNo >= static_cast<int>(AppLog::GetInstance().LogList.size())) m_logMode = LOG_MODE::LIST;
    m_logMode == LOG_MODE::LIST ? ShowList() : ShowDetail();
}

void AppLogGUI::ShowList() {
    const auto width = static_cast<float>(Engine::Screen::Width()),
               height = static_cast<float>(Engine::Screen::Height());
    AppLog& log = AppLog::GetInstance();
    constexpr float kRow = 32;
    {
        // The detail replaces these widgets, so the view is new on the way back and gets its old
        // position from m_scrViewVector. Rows start one row down, which the + 1 makes up for: 200
        // messages need 32 * 201 = 6432 pixels.
        const Gui::ScrollView view({10, kRow, width * 0.98f, height - kRow}, m_scrViewVector,
                                   Engine::Vector2{width, kRow * static_cast<float>(log.LogList.size() + 1)});
        Gui::Style style = Gui::Skin::Current().button;
        style.fontSize = FONT_SIZE;
        style.alignment = Engine::TextStyle::Anchor::MiddleLeft;
        for (int i = 0; i < static_cast<int>(log.LogList.size()); ++i) {
            style.text = ColorOf(log.LogList[i].type);
            const Engine::Rect row{10, kRow * static_cast<float>(i + 1), width * 0.95f, kRow};
            // The loop goes on after a press, because rows that aren't asked for in a frame are
            // dropped.
            if (!Gui::Button(row, AppLog::TextOf(log.LogList[i].log), style)) continue;
            m_logMode = LOG_MODE::DETAIL;
            m_detailNo = i;
        }
    }
    Gui::Style style = Gui::Skin::Current().button;
    style.fontSize = m_defFontSize;
    // Comes after the loop, so the indices used there stay valid. If a row was pressed in the same
    // frame, the check in OnGUI leads back to the list.
    if (Gui::Button({0, 0, 100, 30}, "CLEAR", style)) log.Clear();
}

void AppLogGUI::ShowDetail() {
    const auto width = static_cast<float>(Engine::Screen::Width()),
               height = static_cast<float>(Engine::Screen::Height());
    const AppLog::APP_LOG_INFO& shown = AppLog::GetInstance().LogList[m_detailNo];
    const std::string text = AppLog::TextOf(shown.log);
    Gui::Style style = Gui::Skin::Current().button;
    style.fontSize = DETAIL_FONT_SIZE;
    style.alignment = Engine::TextStyle::Anchor::UpperLeft;
    style.wraps = true;
    style.text = ColorOf(shown.type);
    if (Gui::Button({0, 0, width, height * 0.95f}, text, style)) m_logMode = LOG_MODE::LIST;
    if (Gui::Button({0, height * 0.95f, width, height * 0.05f}, "Send Mail", style)) {
        if (const std::string mail = MailWith(text); !mail.empty()) SDL_OpenURL(mail.c_str());
    }
}

}  // namespace DevTools
