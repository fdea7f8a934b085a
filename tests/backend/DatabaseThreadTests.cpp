#include "backend/DatabaseThread.h"

#include <gtest/gtest.h>

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/use_future.hpp>
#include <ctime>

namespace Backend {
namespace {

TEST(DatabaseThreadTest, WhoHurriesLetsOthersGoFirst) {
    boost::asio::io_context io;
    DatabaseThread thread;
    const auto ask = [&](const char* who, std::function<void()> work) {
        return boost::asio::co_spawn(
            io, [&thread, who, work]() -> boost::asio::awaitable<void> { co_await thread.Do(who, work); },
            boost::asio::use_future);
    };
    ask("a", [] {
        for (const std::clock_t begin = std::clock(); std::clock() - begin < CLOCKS_PER_SEC / 100;) {
        }
    });
    io.run();
    io.restart();

    std::promise<void> allHaveAsked;
    ask("", [&] { allHaveAsked.get_future().wait(); });
    std::string order;
    for (const char* who : {"a", "a", "b", "c"}) ask(who, [&order, who] { order += who; });
    std::future<void> fault = ask("d", [] { throw std::runtime_error("a full disk"); });
    io.poll();
    allHaveAsked.set_value();
    io.run();
    EXPECT_EQ(order, "bcaa");
    EXPECT_THROW(fault.get(), std::runtime_error);
}

}  // namespace
}  // namespace Backend
