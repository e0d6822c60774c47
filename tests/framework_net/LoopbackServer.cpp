/*
 * Serves HTTPS on a free local port with a certificate made at the start. One thread accepts
 * connections, and each connection gets its own thread, which reads requests, notes them under the
 * lock and writes what the answerer returns. Connections stay open for more requests until an
 * answer or the client ends them. The destructor stops the threads first and releases what they
 * use afterwards.
 */
#include "LoopbackServer.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <sys/socket.h>
#include <unistd.h>

#include <csignal>
#include <stdexcept>

LoopbackServer::LoopbackServer(Answerer answerer)
    : answerer_(std::move(answerer)), context_(SSL_CTX_new(TLS_server_method())) {
    std::signal(SIGPIPE, SIG_IGN);  // clients may hang up while they are being answered
    // The certificate must be in the context before Listen, which starts the thread that takes
    // clients.
    MakeCertificate();
    Listen();
}

LoopbackServer::~LoopbackServer() {
    // Makes the waiting accept fail, which ends the acceptor. Once it is joined, no socket or
    // connection can be added.
    shutdown(listener_, SHUT_RDWR);
    acceptor_.join();
    {
        // Held only for the shutdowns, which wake threads that wait in a read. Keeping it during
        // the joins would block a thread that still has to note its request.
        const std::lock_guard lock(lock_);
        for (const int socket : sockets_) shutdown(socket, SHUT_RDWR);
    }
    for (std::thread& connection : connections_) connection.join();
    // Closed only after the joins, so that no thread can use a number that the system has given
    // out again.
    for (const int socket : sockets_) close(socket);
    close(listener_);
    SSL_CTX_free(context_);
    std::filesystem::remove(certificateFile_);
}

// `headers` are whole lines, each with its own "\r\n" at the end; the blank line is added here.
std::string LoopbackServer::Ok(std::string_view body, std::string_view headers) {
    return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" + std::string(headers) +
           "\r\n" + std::string(body);
}

std::vector<LoopbackServer::Asked> LoopbackServer::AllAsked() const {
    const std::lock_guard lock(lock_);
    return asked_;
}

void LoopbackServer::MakeCertificate() {
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    // Versions count from zero, so 2 means X.509 version 3, which extensions need.
    X509_set_version(certificate, 2);
    ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
    X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_pubkey(certificate, key);
    X509_NAME* name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1, -1,
                               0);
    // The issuer is the certificate's own name, so a client that trusts the written file trusts
    // this server.
    X509_set_issuer_name(certificate, name);
    // Clients compare this name with the host in Address(), which is "localhost" as well.
    X509_EXTENSION* hosts = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:localhost");
    X509_add_ext(certificate, hosts, -1);
    X509_EXTENSION_free(hosts);
    // Signed last, because the signature covers all that was set before.
    X509_sign(certificate, key, EVP_sha256());

    std::string file = (std::filesystem::temp_directory_path() / "loopback-XXXXXX").string();
    // mkstemp writes the final name into `file` itself, so the name is right only after this call.
    FILE* out = fdopen(mkstemp(file.data()), "w");
    PEM_write_X509(out, certificate);
    fclose(out);
    certificateFile_ = file;

    SSL_CTX_use_certificate(context_, certificate);
    SSL_CTX_use_PrivateKey(context_, key);
    // The context holds its own references to both, so these can go.
    X509_free(certificate);
    EVP_PKEY_free(key);
}

void LoopbackServer::Listen() {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    // The port in `address` is still 0, so bind lets the system choose a free one, and getsockname
    // below tells which.
    listener_ = socket(AF_INET, SOCK_STREAM, 0);
    if (bind(listener_, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(listener_, 16) != 0) {
        throw std::runtime_error("no port to listen on");
    }
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
    acceptor_ = std::thread([this] {
        for (int socket; (socket = accept(listener_, nullptr, nullptr)) >= 0;) {
            const std::lock_guard lock(lock_);
            sockets_.push_back(socket);
            // The size after the push is the connection's number, which makes the first one 1.
            connections_.emplace_back(&LoopbackServer::Serve, this, socket, static_cast<int>(sockets_.size()));
        }
    });
}

void LoopbackServer::Serve(int socket, int connection) {
    const int isOn = 1;
    setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &isOn, sizeof isOn);
    SSL* tls = SSL_new(context_);
    SSL_set_fd(tls, socket);
    std::string received;
    const auto receive = [&] {
        char bytes[4096];
        const int count = SSL_read(tls, bytes, sizeof bytes);
        if (count > 0) received.append(bytes, count);
        return count > 0;
    };
    bool isOpen = SSL_accept(tls) == 1;
    while (isOpen) {
        size_t end;
        // Reads on until the blank line after the header. Bytes of the body or of a next request
        // may come along and stay in `received`.
        while ((end = received.find("\r\n\r\n")) == received.npos && (isOpen = receive())) {
        }
        if (!isOpen) break;
        // Two bytes past `end` keep the line break of the last header line, so a test can search
        // for whole lines.
        Asked asked{received.substr(0, end + 2), "", connection};
        received.erase(0, end + 4);
        const size_t length = asked.head.find("Content-Length: ");
        // The value begins 16 characters on, after "Content-Length: ". Without that header,
        // spelled just so, the body counts as empty.
        const size_t wanted = length == asked.head.npos ? 0 : std::stoul(asked.head.substr(length + 16));
        while (received.size() < wanted && (isOpen = receive())) {
        }
        asked.body = received.substr(0, wanted);
        received.erase(0, wanted);
        {
            // Noted before it is answered, so a test that has its answer also finds the request in
            // AllAsked.
            const std::lock_guard lock(lock_);
            asked_.push_back(asked);
        }
        // Called without the lock, so answerers of several connections may run, or wait for each
        // other, at the same time.
        const std::string answer = answerer_(asked);
        if (!answer.empty()) isOpen = SSL_write(tls, answer.data(), static_cast<int>(answer.size())) > 0;
        // The whole answer is searched, so these words in a body close the connection too, without
        // the client having been told in the header.
        if (answer.find("\r\nConnection: close\r\n") != answer.npos) isOpen = false;
    }
    SSL_shutdown(tls);
    SSL_free(tls);
    // Only shut down, not closed: the number stays in `sockets_` until the destructor closes it.
    shutdown(socket, SHUT_RDWR);
}
