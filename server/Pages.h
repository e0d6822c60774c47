#pragma once

#include <filesystem>
#include <string>

// The game's web site, as plain as players need it: what they may read beside the game.
namespace Pages {

// A page around a body of HTML, in the game's colours.
std::string Dressed(const std::string& title, const std::string& body);

// A page of content/web by its place, such as "help/gacha"; empty when there is none.
std::string Read(const std::filesystem::path& content, const std::string& place);

}  // namespace Pages
