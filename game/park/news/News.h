#pragma once

#include "game/park/HomeStep.h"
#include "game/park/news/NewsFeedPopup.h"
#include "game/park/news/NewsSource.h"
#include "game/scenes/BaseScene.h"

namespace Game {

// Whoever comes back hears what others did in the park meanwhile.
class News : public HomeStep {
public:
    bool IsDue() const override { return !NewsFeed::Instance().Untold().empty(); }
    Engine::Routine Show() override {
        // More may happen while the player reads. That comes next.
        const std::vector<NewsFeedAction> news = NewsFeed::Instance().Untold();
        const Engine::Handle<Popup> dialog(BaseScene::CurrentScene->OpenPopup<NewsFeedPopup>(
            "park/News", [&](NewsFeedPopup& popup) { popup.untold = news; }));
        if (!dialog) co_return;
        co_await Popup::UntilClosed(dialog);
        NewsFeed::Instance().MarkAsTold(news);
        NewsSource::Instance().Acknowledge();
    }
};

}  // namespace Game
