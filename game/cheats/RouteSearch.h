#pragma once

#include <string>
#include <vector>

#include "engine/async/Task.h"
#include "engine/ui/InputField.h"
#include "game/editor/Choices.h"

namespace Game {

// All routes of the game server, found by typing. The one that is chosen can be asked, whatever it is.
class RouteSearch : public Engine::Component {
public:
    static auto Fields() {
        using Self = RouteSearch;
        return Engine::Members<&Self::inputField, &Self::routes, &Self::count, &Self::request,
                               &Self::answer>();
    }
    static auto Operations() { return Engine::Members<&RouteSearch::Send>(); }

    // Those that have the text in their names, in small letters or large. None is chosen then.
    void Filter(const std::string& text);
    void Choose(const std::string& route);
    void Send();

    void WhenCreated() override;

private:
    static Engine::Task<> Ask(Engine::Handle<RouteSearch> self, std::string route, std::string request);

    Engine::Handle<Engine::InputField> inputField, request;
    Engine::Handle<Rivoze::Source::Match3::Choices> routes;
    Engine::Handle<Engine::Label> count, answer;
    std::vector<std::string> found;
    std::string chosen;
};

}  // namespace Game
