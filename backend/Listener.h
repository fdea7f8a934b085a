#pragma once

#include <utility>  // which Asio forgets

#include <algorithm>
#include <boost/asio/awaitable.hpp>
#include <boost/asio/buffer.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/ssl/ssl_stream.hpp>
#include <chrono>
#include <functional>
#include <list>
#include <memory>
#include <string>

#include "backend/Authority.h"

namespace Backend {

class Guest;

// Where so many may be at once. When one more comes, whoever has been silent the longest goes. If even they
// have said something within the time that is granted there, whoever came last goes. Where an address holds
// more than a quarter of all places, it is somebody from there: a school may share one, but nobody keeps all
// others out from it.
class Places {
public:
    // Others may have free places to lend.
    explicit Places(std::size_t most, std::chrono::seconds granted = {},
                    std::shared_ptr<const Places> others = nullptr)
        : most(most),
          granted(granted),
          others(std::move(others)) {}

    void Take(Guest& guest);
    void Leave(Guest& guest) { guests.remove(&guest); }

private:
    std::size_t Free() const { return most - std::min(most, guests.size()); }

    std::size_t most;
    std::chrono::seconds granted;
    std::shared_ptr<const Places> others;
    std::list<Guest*> guests;
};

// Somebody who is connected, over TLS.
class Guest : public boost::beast::ssl_stream<boost::beast::tcp_stream> {
public:
    Guest(boost::asio::ip::tcp::socket socket, boost::asio::ssl::context& context,
          std::shared_ptr<Places> places);
    ~Guest() { MoveTo(nullptr); }

    // What they say next, and how long it is. These two throw a `system_error` once the guest has gone.
    boost::asio::awaitable<std::size_t> Read(boost::asio::mutable_buffer into);
    boost::asio::awaitable<void> Write(boost::asio::const_buffer bytes);

    // Whoever takes longer is sent away.
    void Hurry(std::chrono::seconds patience) { next_layer().expires_after(patience); }
    void MoveTo(std::shared_ptr<Places> others);

    // Where they are.
    const boost::asio::ip::address from;
    // When they last said something, or took in a part of what they were told. To come is to say something,
    // too.
    std::chrono::steady_clock::time_point heardAt = std::chrono::steady_clock::now();

    // The first words of a connection and the last. Some on this machine speak without TLS, where they may.
    boost::asio::awaitable<void> Greet(bool mayBePlain);
    boost::asio::awaitable<void> Part();

private:
    bool isPlain = false;
    std::string begun;  // what was read before that was known
    // When the servers end, guests may stay longer than their host.
    std::shared_ptr<Places> places;
};

// Lets in whoever comes from this machine. What is spoken with them is for others to say.
class Listener {
public:
    // The guest leaves when this returns, or throws a `system_error`.
    using Talk = std::function<boost::asio::awaitable<void>(Guest& guest)>;
    enum class Speaks { TlsAlone, AlsoPlainly };

    // Whoever comes takes one of these places. Any port that is free, unless one is wanted.
    Listener(boost::asio::io_context& io, Credentials credentials, std::shared_ptr<Places> places, Talk talk,
             int port = 0, Speaks how = Speaks::TlsAlone);
    ~Listener();

    int Port() const;

private:
    class Machine;
    std::shared_ptr<Machine> machine;
};

}  // namespace Backend
