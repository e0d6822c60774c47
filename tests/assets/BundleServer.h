#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "../framework_net/LoopbackServer.h"

// A zip archive of these files.
std::string MakeArchive(const std::map<std::string, std::string>& files);

// A bundle server on this machine: the test fills in what it serves, and what goes wrong.
class BundleServer {
public:
    BundleServer();

    std::string version = "7";
    std::vector<std::string> lines;            // of the manifest, without the version and the end
    std::map<std::string, std::string> files;  // by name
    std::atomic<int> cutAnswers = 0;           // so many of the next bundles end in the middle
    std::atomic<int> delay = 0;                // milliseconds before each bundle

    // Adds a bundle and its line. `rest` are the line's fields after the CRC-32.
    void Add(const std::string& name, const std::string& bytes, const std::string& type = "Asset",
             const std::string& tag = "", const std::string& rest = "");
    // Bundles that were asked for since the last call; the manifest doesn't count.
    std::vector<std::string> TakeAsked();
    std::string Address() const { return server_.Address(); }
    std::string CertificateFile() const { return server_.CertificateFile(); }

private:
    std::string Answer(const LoopbackServer::Asked& asked);

    size_t taken_ = 0;
    LoopbackServer server_;
};
