#include "backend/HttpServer.h"

#include <utility>  // which Asio forgets

#include <boost/asio/awaitable.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/ssl.hpp>

#include "engine/core/Text.h"

namespace Backend {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::ip::tcp;
using Body = http::string_body;

constexpr std::size_t largestRequest = 8 << 20;
constexpr std::chrono::seconds patience{30};

std::string Text(beast::string_view text) { return {text.data(), text.size()}; }

Request ReadRequest(const http::request<Body>& message) {
    Request request = Request::To(Text(message.method_string()), Text(message.target()));
    for (const auto& field : message) {
        request.headers[Engine::ToLower(Text(field.name_string()))] = Text(field.value());
    }
    request.body = message.body();
    return request;
}

http::response<Body> WriteAnswer(const Answer& answer, const http::request<Body>& request) {
    http::response<Body> message(static_cast<http::status>(answer.status), request.version(), answer.body);
    message.set(http::field::content_type, "application/json; charset=UTF-8");
    message.keep_alive(request.keep_alive());
    message.prepare_payload();
    return message;
}

}  // namespace

class HttpServer::Machine : public std::enable_shared_from_this<Machine> {
public:
    Machine(asio::io_context& io, Credentials credentials, Handler handler)
        : acceptor(io, {asio::ip::address_v4::loopback(), 0}),
          handler(std::move(handler)) {
        SSL_CTX_use_certificate(context.native_handle(), credentials.certificate.get());
        SSL_CTX_use_PrivateKey(context.native_handle(), credentials.key.get());
    }

    // As coroutines they hold on to what they need.
    static asio::awaitable<void> Welcome(std::shared_ptr<Machine> self) {
        while (self->acceptor.is_open()) {
            boost::system::error_code fault;
            tcp::socket socket =
                co_await self->acceptor.async_accept(asio::redirect_error(asio::use_awaitable, fault));
            if (fault) {
                // No more files may be open just now, for instance: others will be closed.
                asio::steady_timer pause(self->acceptor.get_executor(), std::chrono::milliseconds(100));
                co_await pause.async_wait(asio::use_awaitable);
                continue;
            }
            auto stream = std::make_shared<Stream>(std::move(socket), self->context);
            asio::co_spawn(self->acceptor.get_executor(), Talk(self, std::move(stream)), asio::detached);
        }
    }

    tcp::acceptor acceptor;

private:
    using Stream = beast::ssl_stream<beast::tcp_stream>;

    static asio::awaitable<void> Talk(std::shared_ptr<Machine> self, std::shared_ptr<Stream> stream) {
        try {
            beast::get_lowest_layer(*stream).expires_after(patience);
            co_await stream->async_handshake(asio::ssl::stream_base::server, asio::use_awaitable);
            beast::flat_buffer buffer;
            while (true) {
                beast::get_lowest_layer(*stream).expires_after(patience);
                http::request_parser<Body> parser;
                parser.body_limit(largestRequest);
                co_await http::async_read(*stream, buffer, parser, asio::use_awaitable);
                const http::request<Body> request = parser.release();
                const std::string host = Text(request[http::field::host]);
                const Answer answer = self->handler(host.substr(0, host.find(':')), ReadRequest(request));
                http::response<Body> response = WriteAnswer(answer, request);
                co_await http::async_write(*stream, response, asio::use_awaitable);
                if (!request.keep_alive()) break;
            }
            co_await stream->async_shutdown(asio::use_awaitable);
        } catch (const boost::system::system_error&) {
            // The other side has gone, or makes no sense.
        }
    }

    asio::ssl::context context{asio::ssl::context::tls_server};
    Handler handler;
};

HttpServer::HttpServer(asio::io_context& io, Credentials credentials, Handler handler)
    : machine(std::make_shared<Machine>(io, std::move(credentials), std::move(handler))) {
    asio::co_spawn(io, Machine::Welcome(machine), asio::detached);
}

HttpServer::~HttpServer() { machine->acceptor.close(); }

int HttpServer::Port() const { return machine->acceptor.local_endpoint().port(); }

}  // namespace Backend
