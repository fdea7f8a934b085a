#include "backend/Listener.h"

#include <algorithm>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <iterator>
#include <map>
#include <vector>

#include "backend/Bounds.h"

namespace Backend {

namespace asio = boost::asio;
using asio::ip::tcp;

namespace {

// None of somebody who has gone again.
asio::ip::address AddressOf(const tcp::socket& socket) {
    boost::system::error_code hasGone;
    return socket.remote_endpoint(hasGone).address();
}

}  // namespace

void Places::Take(Guest& guest) {
    guests.push_back(&guest);
    const std::size_t room = most + (others ? std::min(others->Free(), Bounds::mostLent) : 0);
    if (guests.size() <= room) return;
    std::map<asio::ip::address, std::size_t> numFrom;
    for (const Guest* each : guests) ++numFrom[each->from];
    std::vector<Guest*> crowd;
    std::ranges::copy_if(guests, std::back_inserter(crowd),
                         [&](const Guest* each) { return numFrom[each->from] > room / 4; });
    if (crowd.empty()) crowd.assign(guests.begin(), guests.end());
    Guest* const quietest = *std::ranges::min_element(crowd, {}, &Guest::heardAt);
    const bool isBusy = quietest->heardAt + granted > std::chrono::steady_clock::now();
    Guest& leaving = isBusy ? *crowd.back() : *quietest;
    leaving.next_layer().close();
    Leave(leaving);
}

Guest::Guest(tcp::socket socket, asio::ssl::context& context, std::shared_ptr<Places> places)
    : ssl_stream(std::move(socket), context),
      from(AddressOf(next_layer().socket())) {
    MoveTo(std::move(places));
}

void Guest::MoveTo(std::shared_ptr<Places> others) {
    if (places == others) return;
    if (places) places->Leave(*this);
    places = std::move(others);
    if (places) places->Take(*this);
}

asio::awaitable<std::size_t> Guest::Read(asio::mutable_buffer into) {
    if (const std::string known = std::exchange(begun, {}); !known.empty())
        co_return asio::buffer_copy(into, asio::buffer(known));
    const std::size_t size = isPlain ? co_await next_layer().async_read_some(into, asio::use_awaitable)
                                     : co_await async_read_some(into, asio::use_awaitable);
    heardAt = std::chrono::steady_clock::now();
    co_return size;
}

asio::awaitable<void> Guest::Greet(bool mayBePlain) {
    constexpr char tlsHandshake = 22;
    begun.resize(1);
    co_await next_layer().async_read_some(asio::buffer(begun), asio::use_awaitable);
    heardAt = std::chrono::steady_clock::now();
    isPlain = mayBePlain && begun[0] != tlsHandshake;
    if (isPlain) co_return;
    co_await async_handshake(asio::ssl::stream_base::server, asio::buffer(begun), asio::use_awaitable);
    begun.clear();
    heardAt = std::chrono::steady_clock::now();
}

asio::awaitable<void> Guest::Part() {
    if (!isPlain) co_await async_shutdown(asio::use_awaitable);
}

asio::awaitable<void> Guest::Write(asio::const_buffer bytes) {
    while (bytes.size() > 0) {
        bytes += isPlain ? co_await next_layer().async_write_some(bytes, asio::use_awaitable)
                         : co_await async_write_some(bytes, asio::use_awaitable);
        heardAt = std::chrono::steady_clock::now();
    }
}

// As coroutines they hold on to what they need.
class Listener::Machine {
public:
    Machine(asio::io_context& io, Credentials credentials, std::shared_ptr<Places> places, Talk talk,
            int port, Speaks how)
        : acceptor(io, {asio::ip::address_v4::loopback(), static_cast<std::uint16_t>(port)}),
          places(std::move(places)),
          talk(std::move(talk)),
          how(how) {
        SSL_CTX_use_certificate(context.native_handle(), credentials.certificate.get());
        SSL_CTX_use_PrivateKey(context.native_handle(), credentials.key.get());
        // Nobody can read a record before all of it is there. On a slow line a long one would be a silence.
        constexpr long fitsIntoAPacket = 1'300;
        SSL_CTX_set_max_send_fragment(context.native_handle(), fitsIntoAPacket);
    }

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
            auto guest = std::make_unique<Guest>(std::move(socket), self->context, self->places);
            asio::co_spawn(self->acceptor.get_executor(), Receive(self, std::move(guest)), asio::detached);
        }
    }

    tcp::acceptor acceptor;

private:
    static asio::awaitable<void> Receive(std::shared_ptr<Machine> self, std::unique_ptr<Guest> guest) {
        try {
            guest->Hurry(Bounds::patienceWithStrangers);
            // Each part of an answer goes out at once, and doesn't wait until the one before has arrived.
            guest->next_layer().socket().set_option(tcp::no_delay(true));
            co_await guest->Greet(self->how == Speaks::AlsoPlainly);
            co_await self->talk(*guest);
            guest->Hurry(Bounds::patienceWithStrangers);
            co_await guest->Part();
        } catch (const boost::system::system_error&) {
            // The other side has gone, or makes no sense.
        }
    }

    asio::ssl::context context{asio::ssl::context::tls_server};
    const std::shared_ptr<Places> places;
    Talk talk;
    Speaks how;
};

Listener::Listener(asio::io_context& io, Credentials credentials, std::shared_ptr<Places> places, Talk talk,
                   int port, Speaks how)
    : machine(std::make_shared<Machine>(io, std::move(credentials), std::move(places), std::move(talk), port,
                                        how)) {
    asio::co_spawn(io, Machine::Welcome(machine), asio::detached);
}

Listener::~Listener() { machine->acceptor.close(); }

int Listener::Port() const { return machine->acceptor.local_endpoint().port(); }

}  // namespace Backend
