#include "game/cheats/RouteSearch.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "game/cheats/ServerRequests.h"
#include "protocol/routes/AllRoutes.h"

namespace Game {

void RouteSearch::WhenCreated() {
    const Engine::Handle<RouteSearch> self(this);
    inputField->onValueChanged.Subscribe(self, [this](const std::string& text) { Filter(text); });
    routes->pressed.Subscribe(self, [this](int at) { Choose(found[at]); });
    Filter("");
}

void RouteSearch::Filter(const std::string& text) {
    const auto& all = Rivoze::Server::Routes::AllRoutes();
    found.clear();
    for (const auto& known : all) {
        const std::string name(known.route.GetMetagameRoute());
        if (Engine::ToLower(name).find(Engine::ToLower(text)) != std::string::npos) found.push_back(name);
    }
    std::ranges::sort(found);
    std::vector<Rivoze::Source::Match3::Choices::Offer> offers;
    for (const std::string& name : found) offers.push_back({name, {}, name});
    routes->Show(std::move(offers));
    routes->Mark(-1);
    chosen.clear();
    count->SetText(Engine::Format("{0} of {1}", found.size(), all.size()));
}

void RouteSearch::Choose(const std::string& route) {
    chosen = route;
    routes->Mark([&](int at) { return found[at] == route; });
    request->SetText(ServerRequests::Template(route));
}

void RouteSearch::Send() {
    if (chosen.empty()) return answer->SetText("Choose a route first");
    answer->SetText("...");
    Ask(Engine::Handle<RouteSearch>(this), chosen, request->Text());
}

Engine::Task<> RouteSearch::Ask(Engine::Handle<RouteSearch> self, std::string route, std::string request) {
    std::string told;
    try {
        const Engine::Json answered = co_await ServerRequests::Ask(route, request);
        told = Engine::WriteJson(answered, 2);
    } catch (const std::exception& error) {
        told = error.what();
    }
    if (self) self->answer->SetText(route + '\n' + told);
}

}  // namespace Game
