/*
 * Runs a TLS server on the loopback address with a certificate that it makes itself. One thread
 * accepts connections, and each connection gets a thread that does the handshake, calls the test's
 * function and shuts TLS down. The form that takes a Play is built on the one that takes a Talk,
 * by reading one whole request first. Destruction waits for all these threads, so a function that
 * doesn't return holds it up.
 */
#include "tests/support/TestServer.h"

#include <utility>  // which Asio forgets

#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <boost/asio.hpp>
#include <boost/asio/ssl.hpp>
#include <charconv>
#include <list>
#include <thread>

#include "tests/support/TestFolder.h"

namespace {

namespace asio = boost::asio;
namespace ssl = asio::ssl;
using asio::ip::tcp;

// Ties an object of a C library to the function that frees it, so it is released on every way out
// of the scope.
template <class T, class Free>
std::unique_ptr<T, Free> Owned(T* object, Free free) {
    return {object, free};
}

// Vouches for itself, for 127.0.0.1 and for the names of our services.
void WriteCertificate(const std::filesystem::path& certificateFile, const std::filesystem::path& keyFile) {
    const auto key = Owned(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const auto certificate = Owned(X509_new(), X509_free);
    X509* x509 = certificate.get();
    X509_set_version(x509, X509_VERSION_3);
    ASN1_INTEGER_set(X509_get_serialNumber(x509), 1);
    // It is an old one, as a game may have that plays elsewhere.
    X509_gmtime_adj(X509_getm_notBefore(x509), -7200);
    // Both times are seconds from now: it was valid for one hour, which ended an hour ago.
    X509_gmtime_adj(X509_getm_notAfter(x509), -3600);
    X509_set_pubkey(x509, key.get());
    X509_NAME* name = X509_get_subject_name(x509);
    const auto* title = reinterpret_cast<const unsigned char*>("A test's own server");
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, title, -1, -1, 0);
    // Issuer and subject are the same, and its own key signs it below, which makes it self-signed.
    X509_set_issuer_name(x509, name);
    for (const auto& [kind, value] :
         {std::pair(NID_basic_constraints, "critical,CA:TRUE"),
          std::pair(NID_subject_alt_name, "IP:127.0.0.1,DNS:*.loopride.example")}) {
        const auto extension = Owned(X509V3_EXT_conf_nid(nullptr, nullptr, kind, value), X509_EXTENSION_free);
        X509_add_ext(x509, extension.get(), -1);
    }
    // The signature covers the fields as they are now, so all of them must be set before.
    X509_sign(x509, key.get(), EVP_sha256());
    const auto out = Owned(std::fopen(certificateFile.c_str(), "w"), std::fclose);
    PEM_write_X509(out.get(), x509);
    const auto secret = Owned(std::fopen(keyFile.c_str(), "w"), std::fclose);
    PEM_write_PrivateKey(secret.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr);
}

// Returns the head and the body, or an empty string if the other side hangs up too early. If the
// blank line is found at 40 and the length is 5, it reads until 40 + 4 + 5 = 49 bytes are there.
std::string ReadRequest(TestServer::Peer& peer) {
    std::string request;
    const auto readUntil = [&](auto isThere) {
        while (!isThere()) {
            const std::string more = peer.Read();
            if (more.empty()) return false;
            request += more;
        }
        return true;
    };
    std::size_t head = 0;
    // Searches the whole request after each read, as the blank line may be split between two of
    // them.
    const bool isWhole = readUntil([&] { return (head = request.find("\r\n\r\n")) != request.npos; });
    constexpr std::string_view label = "Content-Length: ";
    std::size_t length = 0;
    // A label within the body lies behind head and doesn't count. Without one, length stays 0 and
    // the request ends with its blank line.
    if (const std::size_t at = request.find(label); at < head) {
        std::from_chars(request.data() + at + label.size(), request.data() + head, length);
    }
    return isWhole && readUntil([&] { return request.size() >= head + 4 + length; }) ? request : "";
}

}  // namespace

class TestServer::Machine {
public:
    // The files must be written before the context loads them, and the thread starts last, when
    // all it uses is ready. The acceptor listens from its construction on, so a client may connect
    // as soon as this returns.
    explicit Machine(Talk talk) : talk(std::move(talk)) {
        WriteCertificate(Certificate(), folder.path / "key.pem");
        context.use_certificate_chain_file(Certificate());
        context.use_private_key_file(folder.path / "key.pem", ssl::context::pem);
        welcoming = std::thread([this] { Welcome(); });
    }
    ~Machine() {
        // Closing it would leave the other thread waiting.
        ::shutdown(acceptor.native_handle(), SHUT_RDWR);
        // Only this thread adds to conversations, so it must have ended before the list is walked
        // through.
        welcoming.join();
        for (std::thread& conversation : conversations) conversation.join();
    }

    std::filesystem::path Certificate() const { return folder.path / "certificate.pem"; }
    int Port() const { return acceptor.local_endpoint().port(); }

private:
    struct Stream : Peer {
        Stream(tcp::socket socket, ssl::context& context) : ssl(std::move(socket), context) {}

        bool Write(std::string_view bytes) override {
            boost::system::error_code error;
            asio::write(ssl, asio::buffer(bytes), error);
            return !error;
        }
        std::string Read() override {
            boost::system::error_code error;
            std::string bytes(4096, '\0');
            // After an error the count is 0, so the result is the empty string that tells of a
            // hang-up.
            bytes.resize(ssl.read_some(asio::buffer(bytes), error));
            return bytes;
        }

        ssl::stream<tcp::socket> ssl;
    };

    void Welcome() {
        while (true) {
            boost::system::error_code error;
            tcp::socket socket(io);
            acceptor.accept(socket, error);
            // This is the way out of the loop: the shutdown in the destructor makes the waiting
            // accept fail.
            if (error) return;
            conversations.emplace_back(
                [this, stream = std::make_shared<Stream>(std::move(socket), context)] { Receive(*stream); });
        }
    }

    void Receive(Stream& stream) const {
        boost::system::error_code error;
        stream.ssl.handshake(ssl::stream_base::server, error);
        // If the handshake fails, the test's function isn't called.
        if (error) return;
        talk(stream);
        stream.ssl.shutdown(error);
    }

    const TestFolder folder;
    // Shared by all connections, so it may run on several threads at once, and what it captures
    // must bear that.
    const Talk talk;
    asio::io_context io;
    ssl::context context{ssl::context::tls_server};
    // Port 0 lets the system choose a free one, which Port then reads back.
    tcp::acceptor acceptor{io, {asio::ip::address_v4::loopback(), 0}};
    std::list<std::thread> conversations;
    std::thread welcoming;
};

TestServer::TestServer(Talk talk) : machine(std::make_unique<Machine>(std::move(talk))) {}
TestServer::TestServer(Play play)
    : TestServer(Talk([play = std::move(play)](Peer& peer) {
          // A request that was cut off never reaches play.
          if (const std::string request = ReadRequest(peer); !request.empty()) play(peer, request);
      })) {}
// Defined here because the unique_ptr can delete Machine only where the class is complete.
TestServer::~TestServer() = default;

std::string TestServer::Address() const { return "https://127.0.0.1:" + std::to_string(machine->Port()); }
std::filesystem::path TestServer::Certificate() const { return machine->Certificate(); }
