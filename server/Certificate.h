#pragma once

#include <filesystem>

// Makes the server's own certificate for "localhost", unless the files are there and still good. Clients trust the
// first file.
void MakeCertificate(const std::filesystem::path& certificate, const std::filesystem::path& key);
