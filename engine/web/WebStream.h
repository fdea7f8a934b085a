#pragma once

#include <curl/curl.h>

#include <array>
#include <chrono>
#include <cstddef>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Result.h"

namespace Engine {

// Where a connection leads, and who may vouch for whoever answers there. `Web::WayTo` knows.
struct WebWay {
    std::string host;
    int port = 0;
    std::filesystem::path authority;
    std::vector<std::string> routes;
    // Only who has one of these keys is believed, whoever vouches for others: their digests, as curl lists
    // them.
    std::string pinnedKeys{};
    // Without TLS, which nobody but this machine is trusted with.
    bool isPlain = false;
};

// A connection to a server over TLS on which both sides speak when they like. One thread uses it, waits in
// it, and closes it.
class WebStream {
public:
    explicit WebStream(const WebWay& way);
    ~WebStream();
    WebStream(const WebStream&) = delete;
    WebStream& operator=(const WebStream&) = delete;

    // Whether it stands by now. Fails when nobody answers, or somebody for whom nobody vouches.
    Result<bool> IsOpen();
    // A part of what has arrived; nothing once all of it was read, and only then may one wait for more. Fails
    // when the other side has hung up.
    Result<std::string> Read();
    // Sends what can leave at once, and says how much that was.
    Result<std::size_t> Write(std::string_view bytes);
    void Close();

    // Until something arrives, or this time is over; with more to write, also until that can leave.
    void Wait(std::chrono::milliseconds longest, bool hasMoreToWrite);
    // Ends a wait, from any thread.
    void Wake() { curl_multi_wakeup(multi); }

private:
    Exception Fault(CURLcode code) const;

    std::array<char, CURL_ERROR_SIZE> errorText{};
    bool isPlain;
    CURLM* multi;
    CURL* easy;
    curl_slist* routes = nullptr;
    curl_socket_t socket = CURL_SOCKET_BAD;
};

}  // namespace Engine
