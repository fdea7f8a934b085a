#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Handle.h"
#include "engine/core/Service.h"
#include "engine/web/WebStream.h"
#include "engine/web/WebTransfer.h"

namespace Engine {

class NetworkThread;

// The way to servers, and to files by their address. Requests travel on a thread of their own; each answer
// arrives exactly once, in a later frame than the one in which the request left.
class Web : public Service<Web> {
public:
    using Handler = std::function<void(const WebAnswer&)>;

    Web();
    ~Web();

    WebTransfer Send(WebRequest request, Handler onAnswer = {});
    template <class Owner>
    WebTransfer Send(WebRequest request, Handle<Owner> owner, Handler onAnswer) {
        return Send(std::move(request), [owner, onAnswer = std::move(onAnswer)](const WebAnswer& answer) {
            if (owner) onAnswer(answer);
        });
    }

    // A server is believed when an authority known to the machine vouches for it, or one in this file.
    void TrustAuthority(std::filesystem::path certificates) { authority = std::move(certificates); }

    // Requests to this host go to another address ("127.0.0.1:8443") from now on, which answers in its name.
    void Reroute(std::string_view host, std::string_view address);

    // For a `WebStream`, which is checked and led as requests are.
    WebWay WayTo(std::string host, int port) const { return {std::move(host), port, authority, routes}; }

    // Ends all that is under way and all that follows, unheard; tasks that wait for an answer are cancelled.
    void CancelAll();

private:
    std::filesystem::path authority;
    std::vector<std::string> routes;
    std::shared_ptr<NetworkThread> network;
    std::vector<std::weak_ptr<WebTransfer::State>> underWay;
    bool closing = false;
};

}  // namespace Engine
