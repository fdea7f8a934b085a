#pragma once

#include <utility>  // which Asio forgets

#include <boost/asio/awaitable.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <thread>
#include <type_traits>

#include "engine/core/Clock.h"

namespace Backend {

// Whatever takes the database is done here, one thing after the other. Connections wait for their own work
// alone, so that a slow one is nobody else's:
//
//     const Answer answer = co_await databaseThread.Do([&] { return desk.Take(request); });
class DatabaseThread {
public:
    DatabaseThread()
        : thread([this] {
              Engine::Clock clock;
              io.run();
          }) {}
    ~DatabaseThread() {
        io.stop();
        thread.join();
    }

    template <class Work>
    boost::asio::awaitable<std::invoke_result_t<Work>> Do(Work work) {
        using Outcome = std::invoke_result_t<Work>;
        co_return co_await boost::asio::co_spawn(
            io, [&work]() -> boost::asio::awaitable<Outcome> { co_return work(); },
            boost::asio::use_awaitable);
    }

private:
    boost::asio::io_context io;
    boost::asio::executor_work_guard<boost::asio::io_context::executor_type> open = make_work_guard(io);
    std::thread thread;
};

}  // namespace Backend
