/*
 * Checks that the database thread serves those who have used little of its time before those who
 * kept it busy, and that a job's exception reaches the one who asked.
 */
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
    const auto ask = [&](const char* who, const char* from, std::function<void()> work) {
        return boost::asio::co_spawn(
            io,
            [&thread, who, from, work]() -> boost::asio::awaitable<void> {
                co_await thread.Do(who, work, from);
            },
            boost::asio::use_future);
    };
    // Charges a quarter of a second of work to "a" and to "crowd".
    ask("a", "crowd", [] {
        for (const std::clock_t begin = std::clock(); std::clock() - begin < CLOCKS_PER_SEC / 4;) {
        }
    });
    io.run();
    // After run has finished, io stays stopped, and poll would return at once without this.
    io.restart();

    std::promise<void> allHaveAsked;
    // Holds the thread until poll has let all the others queue up. The order then shows the
    // thread's choice and not who came first.
    ask("", "", [&] { allHaveAsked.get_future().wait(); });
    std::string order;
    for (const char* who : {"a", "a", "d"}) ask(who, "crowd", [&order, who] { order += who; });
    for (const char* who : {"b", "c"}) ask(who, "home", [&order, who] { order += who; });
    std::future<void> fault = ask("e", "home", [] { throw std::runtime_error("a full disk"); });
    io.poll();
    allHaveAsked.set_value();
    io.run();
    // Where a job comes from weighs more than who asks: d is new, but has to wait for b and c
    // because "crowd" was busy.
    EXPECT_EQ(order, "bcdaa") << "whoever is new there may be the same one again";
    EXPECT_THROW(fault.get(), std::runtime_error);
}

}  // namespace
}  // namespace Backend
