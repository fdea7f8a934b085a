#pragma once

#include <functional>
#include <map>
#include <set>

#include "engine/core/Event.h"
#include "liveops/sdk/queue/QueueModule.h"

namespace VUV::Liveops {

// What the module needs of the game around it.
struct TriggeringOptions {
    std::string url;
    // Every event of analytics, as it happens.
    Engine::Event<const std::string&, const TextMap&>& events;
    // Has everything that the game server pushes under a name handed on: a text with JSON in it.
    std::function<void(const std::string& route, std::function<void(const std::string& json)>)> onPush;
};

// Tells the services of events that interest them, and takes what they want done about it: it comes as a push
// of the game server.
class TriggeringModule final : public ILiveopsModule {
public:
    TriggeringModule(LiveopsContextPtr context, TriggeringOptions options, QueueModule& queue);

    std::string_view ModuleName() const override { return "Triggering"; }
    void Initialize() override;

    // The source is whoever wants to know of the event.
    void RegistryEvent(const std::string& eventName, const std::string& source);
    // False for one that nobody had asked for.
    bool RemoveEvent(const std::string& eventName, const std::string& source);

    // The services hear of nothing that happens in between.
    void Pause() { isPaused = true; }
    void Resume() { isPaused = false; }

private:
    static Engine::Task<> Evaluate(Engine::Handle<TriggeringModule> self, std::string eventName,
                                   TextMap parameters);
    void TakePush(const std::string& json);
    void Tell(const std::string& step, const TextMap& about = {});

    const LiveopsContextPtr context;
    const TriggeringOptions options;
    const LiveopsLogger logger;
    const LiveopsService service;
    QueueModule& queue;
    std::map<std::string, std::set<std::string>> sources;
    // What the module tells itself isn't heard.
    bool isTelling = false;
    bool isPaused = false;
};

}  // namespace VUV::Liveops
