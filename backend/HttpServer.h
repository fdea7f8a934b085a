#pragma once

#include "backend/Bounds.h"
#include "backend/DatabaseThread.h"
#include "backend/Listener.h"
#include "backend/Reception.h"
#include "backend/game/Faults.h"

namespace Backend {

// Brings requests over HTTPS to the reception, and the answers back.
class HttpServer {
public:
    HttpServer(boost::asio::io_context& io, Credentials credentials, Reception& reception, Faults& faults,
               DatabaseThread& databaseThread, std::shared_ptr<Places> visitors, int port = 0);

    int Port() const { return listener.Port(); }

private:
    boost::asio::awaitable<void> Talk(Guest& guest);

    // A request that was let in, and what is to go wrong with it. There may be no answer.
    std::optional<Answer> Take(const Reception::Entry& entry, Request request,
                               std::optional<Faults::Kind> fault);

    Reception& reception;
    Faults& faults;
    DatabaseThread& databaseThread;
    // Games come again by themselves once they want to ask for more.
    const std::shared_ptr<Places> visitors, withMore = std::make_shared<Places>(Bounds::mostWithMore);
    Listener listener;
};

}  // namespace Backend
