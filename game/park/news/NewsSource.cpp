#include "game/park/news/NewsSource.h"

#include "game/server/Referee.h"
#include "game/server/ServerWrapper.h"
#include "protocol/news.pb.h"
#include "protocol/routes/NewsRoutes.h"

namespace Game {

namespace {

using Rivoze::Server::Routes::NewsRoutes;

class ThisDevice final : public NewsSource {
public:
    Engine::Task<Engine::Result<std::vector<NewsFeedAction>>> GetNews() override {
        co_return NewsFeed::Instance().Latest();
    }
    void Acknowledge() override {}
};

class Server final : public NewsSource {
public:
    Engine::Task<Engine::Result<std::vector<NewsFeedAction>>> GetNews() override {
        const auto answer = co_await ServerWrapper::Ask(NewsRoutes::GetNewsFeed, {});
        if (!answer) co_return answer.error();
        co_return NewsFeed::Read(*answer);
    }
    void Acknowledge() override {
        ServerWrapper::Ask(NewsRoutes::Ack, {}, ServerWrapper::Refusal::IsExpected);
    }
};

}  // namespace

NewsSource& NewsSource::Instance() {
    static ThisDevice device;
    static Server server;
    return Referee::Choose<NewsSource>(device, server);
}

}  // namespace Game
