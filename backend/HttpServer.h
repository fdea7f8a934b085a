#pragma once

#include <boost/asio/io_context.hpp>
#include <functional>
#include <memory>
#include <string>

#include "backend/Authority.h"
#include "backend/Service.h"

namespace Backend {

// Takes requests over HTTPS, from this machine alone.
class HttpServer {
public:
    // The host is the name that was asked: "store.loopride.example".
    using Handler = std::function<Answer(const std::string& host, const Request& request)>;

    HttpServer(boost::asio::io_context& io, Credentials credentials, Handler handler);
    ~HttpServer();

    int Port() const;

private:
    class Machine;
    std::shared_ptr<Machine> machine;
};

}  // namespace Backend
