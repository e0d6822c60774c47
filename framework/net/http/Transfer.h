#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace ZLKIT::Http {

// One web request. A single network thread carries all of them out, while their owners look once per frame whether they
// are done. Dropping a transfer ends it. All of them share one store of cookies, which is forgotten at the end of the
// run.
class Transfer {
public:
    struct Order {
        std::string url;                   // must be https
        std::vector<std::string> headers;  // whole lines, sent as they are
        std::string userAgent;
        std::optional<std::string> post;           // the form that a POST sends; a GET without it
        bool keepAlive = true;                     // false: a connection of its own, closed afterwards
        std::function<bool(std::string&)> unpack;  // works on the body in the network thread; false is an error
    };

    explicit Transfer(Order order);
    ~Transfer();

    // A certificate file that is trusted beside the system's own, for a server on this machine.
    static void SetTrustedFile(const std::string& path);
    static const std::string& TrustedFile();

    // Whether anything is on its way: for scripts that run faster than the clock.
    static bool IsAnyRunning();
    // Whether anybody still waits for an answer.
    static bool IsAnyAwaited();
    // How many seconds of game time the next answer keeps its owner waiting at least: for scripts whose server is near.
    static inline std::function<float()> lateness = [] { return 0.f; };

    bool IsDone() const;
    // Bytes of the body that are there so far.
    size_t Received() const;
    // These hold once it is done. The error is a short reason without any address or data; empty when all went well.
    const std::string& Error() const;
    // The server has answered that it won't; any other error may pass.
    bool IsRefused() const;
    const std::string& Body() const;

    struct Job;

private:
    static inline std::vector<const Transfer*> all_;

    std::shared_ptr<Job> job_;
    double dueAt_;  // not done before, on the unscaled clock
};

}  // namespace ZLKIT::Http
