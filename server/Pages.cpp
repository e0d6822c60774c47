#include "server/Pages.h"

#include <fstream>
#include <optional>

namespace Pages {

namespace {

constexpr const char* kStyle =
    "body{font-family:sans-serif;background:#F6F1E7;color:#2B2A33;max-width:32em;margin:auto;padding:1em}"
    "h1{font-size:1.3em}h2{font-size:1.1em;color:#3E9B5F}table{width:100%;background:#FFFDF8}td{padding:.4em}"
    "td+td{text-align:right}img{display:block;margin:.5em auto;max-width:100%;max-height:14em}";

// What a line's brackets hold; nothing for a line without them.
std::optional<std::string> Inside(const std::string& line, std::string_view opening, std::string_view closing) {
    if (!line.starts_with(opening) || !line.ends_with(closing)) return std::nullopt;
    return line.substr(opening.size(), line.size() - opening.size() - closing.size());
}

// Lines that follow each other belong together, whatever they are.
class Body {
public:
    void Add(const std::string& line) {
        constexpr std::string_view kItem = "・";
        if (const auto heading = Inside(line, "【", "】")) {
            Put("h2", *heading);
        } else if (const auto picture = Inside(line, "〔", "〕")) {
            Put("", "<img src=\"/pictures/" + *picture + ".png\" alt=\"\">");
        } else if (line.starts_with(kItem)) {
            Put("ul", "<li>" + line.substr(kItem.size()) + "</li>");
        } else {
            Put(line.empty() ? "" : "p", line);
        }
    }
    std::string Finished() {
        Open("");
        return html_;
    }

private:
    void Put(const std::string& tag, const std::string& html) {
        Open(tag);
        html_ += html;
    }
    void Open(const std::string& tag) {
        if (tag == open_) {
            if (tag == "p") html_ += "<br>";
            return;
        }
        if (!open_.empty()) html_ += "</" + open_ + ">";
        if (!tag.empty()) html_ += "<" + tag + ">";
        open_ = tag;
    }

    std::string html_, open_;
};

}  // namespace

std::string Dressed(const std::string& title, const std::string& body) {
    return "<!doctype html><html lang=ja><meta charset=utf-8><meta name=viewport "
           "content=\"width=device-width\"><title>" +
           title + "</title><style>" + kStyle + "</style><h1>" + title + "</h1>" + body + "</html>";
}

std::string Read(const std::filesystem::path& content, const std::string& place) {
    std::ifstream file(content / "web/pages.txt");
    const std::string head = "== " + place + " ";
    std::string line;
    while (std::getline(file, line) && !line.starts_with(head)) {
    }
    if (!file) return "";
    const std::string title = line.substr(head.size());
    Body body;
    while (std::getline(file, line) && !line.starts_with("== ")) body.Add(line);
    return Dressed(title, body.Finished());
}

}  // namespace Pages
