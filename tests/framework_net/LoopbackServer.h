#pragma once

#include <filesystem>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include <openssl/ssl.h>

// A web server inside the test, on this machine and over TLS, with a certificate of its own making. It keeps what it
// was asked and answers what the test wants.
class LoopbackServer {
public:
    struct Asked {
        std::string head;  // the request line and all header lines
        std::string body;
        int connection;  // which of the server's connections it came on, counted from 1
    };
    // Gives the whole answer as it goes over the wire. An empty one is never sent.
    using Answerer = std::function<std::string(const Asked&)>;

    explicit LoopbackServer(Answerer answerer);
    ~LoopbackServer();

    static std::string Ok(std::string_view body, std::string_view headers = "");

    std::string Address() const { return "https://localhost:" + std::to_string(port_); }
    std::string CertificateFile() const { return certificateFile_; }
    std::vector<Asked> AllAsked() const;

private:
    void MakeCertificate();
    void Listen();
    void Serve(int socket, int connection);

    Answerer answerer_;
    SSL_CTX* context_;
    std::filesystem::path certificateFile_;
    int listener_ = -1;
    int port_ = 0;
    mutable std::mutex lock_;
    std::vector<Asked> asked_;  // under the lock
    std::vector<int> sockets_;  // under the lock
    std::vector<std::thread> connections_;
    std::thread acceptor_;
};
