#pragma once

#include <filesystem>
#include <string>

// The running game: everything that is there from the first frame on.
class Client {
public:
    // Finds the content and puts the first objects into the scene; the application context takes it from there.
    // False when there is no content.
    static bool Start(const std::filesystem::path& content);
    static std::filesystem::path DefaultContent();
    // Another one than the content names, by the address that the server itself tells ("https://localhost:8443"), or
    // with the place of its calls. Before the start.
    static void SetServer(std::string address);
};
