/*
 * Lets libcurl make the connection and then speaks over it directly. The constructor only prepares
 * the handle; each IsOpen drives the connecting one step further, with Wait in between, until it
 * has the socket. From then on Read and Write work on the handle, and Wait watches the socket
 * itself.
 */
#include "engine/web/WebStream.h"

#include <algorithm>

#include "engine/web/AnyTime.h"

namespace Engine {

WebStream::WebStream(const WebWay& way) : isPlain(way.isPlain) {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi = curl_multi_init();
    easy = curl_easy_init();
    // The value goes through C varargs unconverted, so it must have the very type that the option
    // takes: 1L, not 1.
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(easy, option, value); };
    set(CURLOPT_URL,
        ((isPlain ? "http://" : "https://") + way.host + ':' + std::to_string(way.port)).c_str());
    set(CURLOPT_CONNECT_ONLY, 1L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);
    set(CURLOPT_SSLVERSION, static_cast<long>(CURL_SSLVERSION_TLSv1_2));
    // What is spoken here isn't HTTP.
    set(CURLOPT_SSL_ENABLE_ALPN, 0L);
    if (!way.authority.empty()) set(CURLOPT_CAINFO, way.authority.c_str());
    if (!way.pinnedKeys.empty()) set(CURLOPT_PINNEDPUBLICKEY, way.pinnedKeys.c_str());
    for (const std::string& route : way.routes) {
        routes = curl_slist_append(routes, route.c_str());
        // The "::" ends the name, so that host "example.co" doesn't take a route meant for
        // "example.com".
        if (!route.starts_with(way.host + "::")) continue;
        TrustAtAnyTime(easy);
        // A proxy wouldn't find the way there.
        set(CURLOPT_NOPROXY, "*");
    }
    set(CURLOPT_CONNECT_TO, routes);
    set(CURLOPT_ERRORBUFFER, errorText.data());
    curl_multi_add_handle(multi, easy);
}

WebStream::~WebStream() {
    Close();
    // The handle goes before the list, because libcurl keeps a pointer to the list and doesn't
    // copy it.
    curl_easy_cleanup(easy);
    curl_slist_free_all(routes);
    curl_multi_cleanup(multi);
    curl_global_cleanup();
}

void WebStream::Close() { curl_multi_remove_handle(multi, easy); }

Result<bool> WebStream::IsOpen() {
    if (socket != CURL_SOCKET_BAD) return true;
    int left = 0;
    curl_multi_perform(multi, &left);
    const CURLMsg* message = curl_multi_info_read(multi, &left);
    if (!message) return false;
    if (message->data.result != CURLE_OK) return Fault(message->data.result);
    const char* address = nullptr;
    curl_easy_getinfo(easy, CURLINFO_PRIMARY_IP, &address);
    const std::string_view place = address ? address : "";
    // Judged by the address really reached, not by the host's name, and before the socket is
    // stored, so that a refused connection never counts as open.
    if (isPlain && !place.starts_with("127.") && place != "::1")
        return MakeError("Nobody but this machine is spoken to without TLS");
    curl_easy_getinfo(easy, CURLINFO_ACTIVESOCKET, &socket);
    return true;
}

Result<std::string> WebStream::Read() {
    std::string bytes(16384, '\0');
    std::size_t size = 0;
    const CURLcode code = curl_easy_recv(easy, bytes.data(), bytes.size(), &size);
    // CURLE_AGAIN leaves the size at 0 and so gives an empty string, whereas CURLE_OK with 0 bytes
    // means the end.
    if (code != CURLE_OK && code != CURLE_AGAIN) return Fault(code);
    if (code == CURLE_OK && size == 0) return MakeError("The server has hung up");
    bytes.resize(size);
    return bytes;
}

Result<std::size_t> WebStream::Write(std::string_view bytes) {
    std::size_t sent = 0;
    const CURLcode code = curl_easy_send(easy, bytes.data(), bytes.size(), &sent);
    if (code != CURLE_OK && code != CURLE_AGAIN) return Fault(code);
    // May be less than was given: after 4000 of 10000 bytes the caller goes on from byte 4000. It
    // is 0 when nothing can leave yet.
    return sent;
}

void WebStream::Wait(std::chrono::milliseconds longest, bool hasMoreToWrite) {
    const int time = static_cast<int>(std::max<std::int64_t>(longest.count(), 0));
    if (socket == CURL_SOCKET_BAD) {
        curl_multi_poll(multi, nullptr, 0, time, nullptr);
        return;
    }
    // Asked for only when needed, as an idle socket can nearly always be written to and would end
    // the wait at once.
    const int room = hasMoreToWrite ? CURL_WAIT_POLLOUT : 0;
    curl_waitfd wanted{socket, static_cast<short>(CURL_WAIT_POLLIN | room), 0};
    curl_multi_poll(multi, &wanted, 1, time, nullptr);
}

Exception WebStream::Fault(CURLcode code) const {
    return MakeError(errorText[0] ? errorText.data() : curl_easy_strerror(code));
}

}  // namespace Engine
