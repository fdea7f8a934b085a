#pragma once

#include <optional>
#include <vector>

#include "engine/scene/Templates.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "game/support/HelpLibrary.h"
#include "game/support/HelpRow.h"
#include "liveops/html/screen/HtmlPage.h"

namespace Rivoze::Support {

// The window with the answers: topics, their questions, what a search has found, and the answer itself.
class HelpCenter : public Engine::Component {
public:
    static auto Fields() {
        using Self = HelpCenter;
        return Engine::Members<&Self::title, &Self::badge, &Self::backButton, &Self::search, &Self::topics,
                               &Self::questions, &Self::nothingFound, &Self::paper, &Self::page,
                               &Self::scroll, &Self::topicButton, &Self::questionButton>();
    }
    static auto Operations() {
        using Self = HelpCenter;
        return Engine::Members<&Self::Back, &Self::Close, &Self::Write>();
    }

    // An id that nobody knows opens the beginning.
    void Open();
    void OpenSection(std::int64_t id);
    void OpenArticle(std::int64_t id);
    // To what was read before, or out.
    void Back();
    void Close() { Object().SetActive(false); }
    void Write() { wantsToWrite(); }

    Engine::Event<bool> windowStateChanged;
    Engine::Event<> wantsToWrite;

    void WhenCreated() override;
    void WhenEnabled() override { windowStateChanged(true); }
    void WhenDisabled() override { windowStateChanged(false); }

private:
    // What is shown; the beginning has neither topic nor article.
    struct Place {
        std::int64_t topic = 0, article = 0;
        std::string search = {};
    };
    void Begin(Place first);
    void GoTo(Place place);
    void Show();
    void ShowTopics();
    void ShowQuestions(const std::vector<const Answer*>& answers);
    void FollowLink(VUV::Liveops::DynamicRenderer::HtmlParser::HtmlLinkClickedEventArgs& link);

    HelpLibrary library;
    std::vector<Place> way;

    Engine::Handle<Engine::Label> title;
    Engine::Handle<Engine::SceneObject> badge, backButton;
    Engine::Handle<Engine::InputField> search;
    Engine::Handle<Engine::SceneObject> topics, questions, nothingFound, paper;
    Engine::Handle<VUV::Liveops::DynamicRenderer::HtmlParser::HtmlPage> page;
    Engine::Handle<Engine::ScrollView> scroll;
    Engine::Template<HelpRow> topicButton, questionButton;
};

}  // namespace Rivoze::Support
