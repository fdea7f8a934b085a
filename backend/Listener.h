#pragma once

#include <utility>  // which Asio forgets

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

// Where so many may be at once. When more come, somebody has to go from the address that most are from, so
// that no crowd takes the places of others.
class Places {
public:
    // Whoever has been there the longest, or those who play on undisturbed.
    enum class Spares { Newest, Oldest };

    explicit Places(std::size_t most, Spares whom = Spares::Newest) : most(most), whom(whom) {}

    void Take(Guest& guest);
    void Leave(Guest& guest) { guests.remove(&guest); }

private:
    std::size_t most;
    Spares whom;
    std::list<Guest*> guests;
};

// Somebody who is connected, over TLS.
class Guest : public boost::beast::ssl_stream<boost::beast::tcp_stream> {
public:
    Guest(boost::asio::ip::tcp::socket socket, boost::asio::ssl::context& context,
          std::shared_ptr<Places> strangers);
    ~Guest() { MoveTo(nullptr); }

    // What they say next, and how long it is. These two throw a `system_error` once the guest has gone.
    boost::asio::awaitable<std::size_t> Read(boost::asio::mutable_buffer into);
    boost::asio::awaitable<void> Write(boost::asio::const_buffer bytes);

    // Whoever takes longer is sent away.
    void Hurry(std::chrono::seconds patience) { next_layer().expires_after(patience); }
    // They have proved who they are.
    void MoveTo(std::shared_ptr<Places> others);

    // Where they are.
    const boost::asio::ip::address from;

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

    // Any port that is free, unless one is wanted.
    Listener(boost::asio::io_context& io, Credentials credentials, Talk talk, int port = 0,
             Speaks how = Speaks::TlsAlone);
    ~Listener();

    int Port() const;

private:
    class Machine;
    std::shared_ptr<Machine> machine;
};

}  // namespace Backend
