/*
 * Runs a WebSocket client as a chain of asynchronous steps: look up the host, connect, shake hands
 * for TLS and then for WebSocket, after which a read renews itself and writes go out one by one.
 * The handlers run inside context.poll, which Next and the destructor call, and so on the caller's
 * thread. What happens is queued by Tell with the time at which it is due, and Next hands it out
 * from the front. A step that fails ends in Fail, which queues Closed with the reason.
 */
#include "multiplay/relay/Socket.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/asio/ssl/host_name_verification.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>

#include <deque>

#include "engine/frame/Time.h"
#include "framework/net/http/Transfer.h"

namespace ZLKIT::WebSocket {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::ip::tcp;
using boost::system::error_code;

namespace {

constexpr std::string_view kScheme = "wss://";

// The longest message that one member may send another, with room for its envelope.
constexpr size_t kLongest = 4u << 20;

// Rules out TLS 1.0 and 1.1 and demands a certificate that can be verified, by the system's roots
// and by the file of Transfer if it names one. A failure to load roots isn't reported here; it
// shows later, as a handshake that can't verify the server.
asio::ssl::context MakeTls() {
    asio::ssl::context tls(asio::ssl::context::tls_client);
    tls.set_options(asio::ssl::context::no_tlsv1 | asio::ssl::context::no_tlsv1_1);
    tls.set_verify_mode(asio::ssl::verify_peer);
    error_code none;
    tls.set_default_verify_paths(none);
    if (!Http::Transfer::TrustedFile().empty()) tls.load_verify_file(Http::Transfer::TrustedFile(), none);
    return tls;
}

}  // namespace

// The connection itself. Its handlers run only while the socket is asked, so they end with it.
struct Socket::Line {
    explicit Line(Order taken) : order(std::move(taken)) {}

    void Open() {
        if (!order.url.starts_with(kScheme)) return Fail("not a wss address");
        // After the scheme, "host:81/rooms" splits into host, 81 and /rooms. "host" alone gets
        // port 443 and the target /, and "host?a=1" gets the target /?a=1.
        const size_t path = std::min(order.url.find_first_of("/?", kScheme.size()), order.url.size());
        const std::string server = order.url.substr(kScheme.size(), path - kScheme.size());
        const size_t colon = server.rfind(':');
        host = server.substr(0, colon);
        port = colon == server.npos ? "443" : server.substr(colon + 1);
        target = order.url.substr(path);
        if (!target.starts_with('/')) target.insert(0, 1, '/');

        // A valid certificate alone would also fit a server of another name; this ties it to the
        // host that was asked for.
        stream.next_layer().set_verify_callback(asio::ssl::host_name_verification(host));
        // Tells the server during the handshake which name is meant, so that one with several
        // names can choose the right certificate.
        SSL_set_tlsext_host_name(stream.next_layer().native_handle(), host.c_str());
        // One limit for the whole way from the lookup to the WebSocket handshake. It isn't
        // cancelled on success; it then finds isOpen set and does nothing.
        limit.expires_after(order.connectWait);
        limit.async_wait([this](error_code error) {
            if (!error && !isOpen) Fail("no answer in time");
        });
        resolver.async_resolve(host, port, [this](error_code error, tcp::resolver::results_type found) {
            if (error) return Fail(error);
            Tcp().async_connect(found, [this](error_code error, const tcp::endpoint&) { Connected(error); });
        });
    }

    void Connected(error_code error) {
        if (error) return Fail(error);
        // Small messages go out at once instead of being held back to be joined. An error here is
        // ignored, as the connection works without it.
        Tcp().socket().set_option(tcp::no_delay(true), error);
        stream.next_layer().async_handshake(asio::ssl::stream_base::client, [this](error_code error) {
            if (error) return Fail(error);
            Greet();
        });
    }

    void Greet() {
        // The last value turns on pings: after half of keepAlive without traffic one is sent, so a
        // quiet but living server isn't taken for lost. With 60 seconds that is after 30.
        stream.set_option(websocket::stream_base::timeout{order.connectWait, order.keepAlive, true});
        stream.set_option(websocket::stream_base::decorator([cookie = order.cookie](websocket::request_type& request) {
            if (!cookie.empty()) request.set(beast::http::field::cookie, cookie);
        }));
        // A message above 4,194,304 bytes fails the read, which ends the connection.
        stream.read_message_max(kLongest);
        stream.async_handshake(response, host + ':' + port, target, [this](error_code error) {
            if (error) {
                // The server did answer, but declined to change to WebSocket. This has to be set
                // before Fail, which copies it into the Closed event.
                isRefused = error == websocket::error::upgrade_declined;
                return Fail(error);
            }
            isOpen = true;
            Tell({Event::Kind::Opened, ""});
            Read();
            // Starts on what Send has queued before the connection was open.
            Write();
        });
    }

    void Read() {
        stream.async_read(received, [this](error_code error, size_t) {
            if (error) return Fail(error);
            const auto kind = stream.got_text() ? Event::Kind::Text : Event::Kind::Binary;
            Tell({kind, beast::buffers_to_string(received.data())});
            // The next read appends to this buffer, so without clearing it each message would
            // begin with those before it.
            received.clear();
            Read();
        });
    }

    // One after the other; the closing comes last.
    void Write() {
        // Only one write may be under way on the stream at a time. The flag falls when a write has
        // succeeded, and that handler then takes the next message.
        if (!isOpen || isWriting) return;
        if (toSend.empty()) {
            if (!isClosing) return;
            isWriting = true;
            // Fail also ends an orderly closing, as it is what queues Closed.
            stream.async_close(websocket::close_code::normal, [this](error_code error) { Fail(error); });
            return;
        }
        isWriting = true;
        stream.text(toSend.front().first);
        stream.async_write(asio::buffer(toSend.front().second), [this](error_code error, size_t) {
            if (error) return Fail(error);
            isWriting = false;
            // Not before now: the write only refers to these bytes, so they must stay in place
            // until it is done. Adding at the back of a deque doesn't move them.
            toSend.pop_front();
            Write();
        });
    }

    // None overtakes another, however late that is.
    void Tell(Event event) {
        // An event at 10.0 that is 0.5 late is due at 10.5. One at 10.1 that is 0.1 late would be
        // due at 10.2, and is put off to 10.5.
        const double dueAt = Engine::Time::UnscaledNow() + Http::Transfer::lateness();
        events.emplace_back(events.empty() ? dueAt : std::max(dueAt, events.back().first), std::move(event));
    }

    void Fail(error_code error) { Fail(error.message()); }
    void Fail(const std::string& reason) {
        // Closing the stream makes the steps still pending fail as well, and they come back here;
        // only the first reason is told.
        if (isOver) return;
        isOver = true;
        isOpen = false;
        Tell({Event::Kind::Closed, reason, isRefused});
        Tcp().close();
    }

    beast::tcp_stream& Tcp() { return beast::get_lowest_layer(stream); }

    const Order order;
    // The order of these members matters: resolver, timer and stream use the context, and the
    // stream also tls, so both must be made before them and destroyed after them.
    asio::io_context context{1};
    asio::ssl::context tls = MakeTls();
    tcp::resolver resolver{context};
    asio::steady_timer limit{context};
    websocket::stream<beast::ssl_stream<beast::tcp_stream>> stream{context, tls};
    websocket::response_type response;
    beast::flat_buffer received;
    std::string host, port, target;
    std::deque<std::pair<bool, std::string>> toSend;  // the first is on its way
    std::deque<std::pair<double, Event>> events;      // not told before, on the unscaled clock
    bool isOpen = false, isWriting = false, isClosing = false, isOver = false, isRefused = false;
};

Socket::Socket(Order order) : line_(std::make_unique<Line>(std::move(order))) {
    ++inUse_;
    line_->Open();
}

Socket::~Socket() {
    --inUse_;
    // One last turn for writes under way; poll runs what is ready and doesn't wait.
    if (line_->isOpen) line_->context.poll();
}

std::optional<Socket::Event> Socket::Next() {
    line_->context.poll();
    // Looking at the first is enough, since the due times never fall from one event to the next.
    if (line_->events.empty() || line_->events.front().first > Engine::Time::UnscaledNow()) return std::nullopt;
    Event event = std::move(line_->events.front().second);
    line_->events.pop_front();
    return event;
}

void Socket::Send(bool isText, std::string bytes) {
    if (line_->isOver || line_->isClosing) return;
    line_->toSend.emplace_back(isText, std::move(bytes));
    line_->Write();
}

void Socket::Close() {
    line_->isClosing = true;
    if (line_->isOpen) return line_->Write();
    // Before the opening there is nothing to close in order, so it ends at once and what was
    // queued is not sent.
    line_->Fail("closed");
}

}  // namespace ZLKIT::WebSocket
