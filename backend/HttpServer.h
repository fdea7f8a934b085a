#pragma once

#include "backend/DatabaseThread.h"
#include "backend/Listener.h"
#include "backend/Reception.h"

namespace Backend {

// Brings requests over HTTPS to the reception, and the answers back.
class HttpServer {
public:
    HttpServer(boost::asio::io_context& io, Credentials credentials, Reception& reception,
               DatabaseThread& databaseThread, int port = 0);

    int Port() const { return listener.Port(); }

private:
    boost::asio::awaitable<void> Talk(Guest& guest);

    Reception& reception;
    DatabaseThread& databaseThread;
    Listener listener;
};

}  // namespace Backend
