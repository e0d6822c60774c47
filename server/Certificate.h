#pragma once

#include <filesystem>

// Makes the server's own certificate for "localhost", if the files aren't there yet. Clients trust the first file.
void MakeCertificate(const std::filesystem::path& certificate, const std::filesystem::path& key);
