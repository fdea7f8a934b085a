#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <atomic>
#include <tuple>

#include "engine/frame/Runtime.h"
#include "liveops/html/container/HtmlInput.h"
#include "liveops/html/container/PageSizes.h"
#include "liveops/html/container/SelectionHandler.h"
#include "liveops/html/container/WebStylesheets.h"
#include "liveops/html/css/CssParser.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/dom/DomUtils.h"
#include "liveops/html/dom/HtmlWriter.h"
#include "tests/support/PageRecorder.h"
#include "tests/support/TestFolder.h"
#include "tests/support/TestServer.h"

namespace {

using namespace Tests::Html;
using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;

class TestControl : public RControl {
public:
    bool LeftMouseButton() const override { return left; }
    bool RightMouseButton() const override { return right; }
    RPoint MouseLocation() const override { return mouse; }
    void SetCursorDefault() override { cursor = "default"; }
    void SetCursorHand() override { cursor = "hand"; }
    void SetCursorIBeam() override { cursor = "text"; }
    void DoDragDropCopy(const RClipboardData& data) override { dragged = data.plainText; }
    TextFit MeasureString(std::string_view text, const RFont& font, double maxWidth) override {
        return Tests::PageRecorder().MeasureString(text, font, maxWidth);
    }
    void ShowContextMenu(RContextMenu shown, RPoint) override { menu = std::move(shown); }
    void Invalidate() override {}

    bool left = false, right = false;
    RPoint mouse;
    std::string cursor = "default", dragged;
    RContextMenu menu;
};

// A page of 600 pixels, on which somebody moves a mouse.
class ContainerTest : public testing::Test {
protected:
    ContainerTest() {
        page.maxSize = {600, 0};
        page.SetPageSize({600, 900});
        page.events.renderError.Subscribe(
            [this](const HtmlRenderErrorEventArgs& error) { errors.push_back(error.message); });
    }

    void Show(std::string_view body) {
        page.SetHtml("<style>body { margin: 0; font: 18px DejaVu Sans } p { margin: 0 }</style><body>" +
                     std::string(body));
        page.PerformLayout(surface);
    }
    std::vector<std::string> PaintedTexts() {
        Tests::PageRecorder painted;
        page.PerformPaint(painted);
        std::vector<std::string> texts;
        for (const auto& mark : painted.marks) {
            if (mark.kind == Tests::PageRecorder::Kind::Text) texts.emplace_back(painted.TextOf(mark));
        }
        return texts;
    }
    // In the middle of a word.
    RPoint PlaceOf(std::string_view word) {
        const CssRect* found = Find(*page.Root(), word);
        if (found == nullptr) throw std::invalid_argument(std::string(word) + " isn't on the page");
        const RRect& area = found->rectangle;
        return RPoint{area.x + area.width / 2, area.y + area.height / 2} + page.scrollOffset;
    }
    void Press(RPoint place) {
        control.left = true;
        input.HandleMouseDown(control, place);
    }
    void Release(RPoint place) {
        control.left = false;
        input.HandleMouseUp(control, place, {true});
    }
    void Drag(RPoint from, RPoint to) {
        Wait(1s);
        page.Selection()->ClearSelection();
        Press(from);
        input.HandleMouseMove(control, from);
        input.HandleMouseMove(control, to);
        Release(to);
    }
    void Wait(std::chrono::nanoseconds time) { runtime.clock.Sleep(time); }
    void Click(std::string_view word) {
        Wait(1s);
        Press(PlaceOf(word));
        Release(PlaceOf(word));
    }
    std::string SelectedText() { return page.Selection()->GetSelectedText(); }

    Engine::Runtime runtime{{Engine::Clock::Source::Hand, {}}};
    Tests::MeasuringAdapter adapter;
    HtmlContainerInt page{adapter, {600, 900}};
    HtmlInput input{page};
    TestControl control;
    Tests::PageRecorder surface;
    std::vector<std::string> errors;

private:
    static const CssRect* Find(const CssBox& box, std::string_view text) {
        for (const CssRect& word : box.Words()) {
            if (word.Text() == text) return &word;
        }
        for (const auto& child : box.Boxes()) {
            if (const CssRect* found = Find(*child, text)) return found;
        }
        return nullptr;
    }
};

TEST_F(ContainerTest, LinksAreHandedOnAsTextAndPlacesOnThePageAreShown) {
    std::vector<std::string> followed;
    page.events.linkClicked.Subscribe([&](HtmlLinkClickedEventArgs& link) { followed.push_back(link.link); });
    double shown = 0;
    page.events.scrollChange.Subscribe([&](const HtmlScrollEventArgs& place) { shown = place.location.y; });
    Show(
        "<p><a href='javascript:steal()'>Odd</a> <a href='#End' id='down'><b>Down</b></a></p>"
        "<div style='height: 500px'></div><p><a id='end'>Here</a></p>");
    Click("Odd");
    EXPECT_EQ(shown, 0);
    Click("Down");
    EXPECT_EQ(shown, 521);
    Click("Here");
    EXPECT_THAT(followed, ElementsAre("javascript:steal()", "#End"));

    page.scrollOffset = {0, -10};
    EXPECT_EQ(page.GetLinkAt(PlaceOf("Odd")), "javascript:steal()");
    EXPECT_EQ(page.GetLinkAt({0, 500}), std::nullopt);
    EXPECT_EQ(page.GetLinks().size(), 2);

    // One that is held down, or dragged across, isn't clicked.
    followed.clear();
    Press(PlaceOf("Odd"));
    Wait(2s);
    Release(PlaceOf("Odd"));
    Drag(PlaceOf("Odd"), PlaceOf("Down") + RPoint{5, 0});
    EXPECT_THAT(followed, ElementsAre());
}

TEST_F(ContainerTest, TextIsSelectedByLettersWordsAndAsAWhole) {
    Show("<p>First <b>example</b> of many</p><p>Second</p><table><tr><td>a</td><td>b</td></tr></table>");
    const RPoint example = PlaceOf("example");
    // Letters are about 11 pixels wide.
    Drag({example.x - 18, example.y}, {example.x + 26, example.y});
    EXPECT_EQ(SelectedText(), "amp");
    Drag({example.x + 26, example.y}, {example.x - 18, example.y});
    EXPECT_EQ(SelectedText(), "amp") << "backwards";
    Drag(example, {example.x + 1, example.y});
    EXPECT_EQ(SelectedText(), "") << "a hand isn't steady";
    Drag({0, example.y}, PlaceOf("Second") + RPoint{100, 0});
    EXPECT_EQ(SelectedText(), "First example of many\n\nSecond");

    Wait(1s);
    input.HandleMouseDoubleClick(control, PlaceOf("many"));
    EXPECT_EQ(SelectedText(), "many");
    input.HandleKeyDown(control, {true, true, true});
    EXPECT_EQ(adapter.clipboard->plainText, "First example of many\n\nSecond\n\na b");

    // Pressed on what is selected it can be dragged away; a plain click drops it.
    Press(PlaceOf("many"));
    Wait(300ms);
    input.HandleMouseMove(control, PlaceOf("a"));
    EXPECT_THAT(control.dragged, HasSubstr("Second"));
    Release(PlaceOf("a"));
    Click("many");
    EXPECT_EQ(SelectedText(), "");
}

TEST_F(ContainerTest, SelectedTextKeepsItsLooksAndNothingBreaksOutOfIt) {
    Show(
        "<style>.hot { color: red }</style><p title='&quot;&gt;&lt;b'>One <i class='hot'>two</i> "
        "&lt;three</p><p>no</p>");
    Drag(PlaceOf("One") - RPoint{15, 0}, PlaceOf("<three") + RPoint{60, 0});
    EXPECT_THAT(
        page.Selection()->GetSelectedHtml(),
        HasSubstr("<p title=\"&quot;&gt;&lt;b\" style=\"margin-top: 0; "
                  "margin-bottom: 0;\"><!--StartFragment-->One <i style=\"color: red;\">two</i> &lt;three"
                  "<!--EndFragment--></p>"));
    EXPECT_THAT(page.Selection()->GetSelectedHtml(), testing::Not(HasSubstr("no</p>")));
    EXPECT_THAT(page.GetHtml(HtmlGenerationStyle::None), HasSubstr("<i class=\"hot\">two</i>"));
}

TEST_F(ContainerTest, CopiedWordsStayApart) {
    Show("<table><caption>Rides</caption><tr><td><b>Big</b> <i>wheel</i></td></tr></table>");
    input.HandleKeyDown(control, {true, true, true});
    EXPECT_EQ(adapter.clipboard->plainText, "Rides\nBig wheel");
    EXPECT_THAT(adapter.clipboard->html, HasSubstr("</b> <i"));
}

TEST_F(ContainerTest, HtmlThatAPageGivesOutLooksLikeThePage) {
    const auto marks = [this] {
        Tests::PageRecorder painted;
        page.PerformLayout(surface);
        page.PerformPaint(painted);
        std::vector<std::tuple<std::string, RRect, RColor>> all;
        for (const auto& mark : painted.marks) all.emplace_back(painted.TextOf(mark), mark.area, mark.color);
        return all;
    };
    const auto linked = page.events.stylesheetLoad.Subscribe([](HtmlStylesheetLoadEventArgs& sheet) {
        sheet.setStyleSheet = "ul li { height: 70px } u { color: </style><b>out } s { color: green }";
    });
    Show(
        "<link rel=stylesheet href=x><style>p > b { color: red } .a { margin-left: 9px } i.a { color: blue }"
        "#q { height: 30px } p i { padding: 3px } p { margin: 0 } .usual { margin: 1.12em 0 }"
        "td { background-color: green } ul { margin-top: 0 }</style><p class='A b'>1 <b>2</b> "
        "<i class=a>3</i> <s>4</s></p><div id=Q>5 &lt;b</div><p class=usual>6</p><ul><li>7</ul>"
        "<table><tr><td bgcolor=yellow>8</table><u>9</u>");
    const auto looks = marks();
    const std::string plain = page.GetHtml(HtmlGenerationStyle::None),
                      inHeader = page.GetHtml(HtmlGenerationStyle::InHeader),
                      inElements = page.GetHtml(HtmlGenerationStyle::Inline);
    page.SetHtml(plain);
    EXPECT_EQ(marks(), looks);
    page.events.stylesheetLoad.Unsubscribe(linked);
    for (const std::string& html : {inHeader, inElements}) {
        page.SetHtml(html);
        EXPECT_EQ(marks(), looks) << html;
    }
}

TEST_F(ContainerTest, TheMenuOffersWhatIsThere) {
    const auto offered = [this](RPoint place) {
        control.mouse = place;
        control.menu = {};
        control.right = true;
        input.HandleMouseDown(control, place);
        control.right = false;
        std::vector<std::string> texts;
        for (const RContextMenu::Item& item : control.menu.items) {
            texts.push_back((item.beginsGroup ? "-" : "") + item.text + (item.enabled ? "" : " (off)"));
        }
        return texts;
    };
    Show("<p><a href='x'>Link</a> text</p><img src='data:,' width=50 height=50>");
    EXPECT_THAT(offered({500, 60}), ElementsAre("Select all"));
    EXPECT_THAT(offered(PlaceOf("Link")),
                ElementsAre("Open link", "Copy link address", "-Copy (off)", "Select all"));
    EXPECT_THAT(offered({20, 40}), ElementsAre("Save image as... (off)", "Copy image URL", "Copy image (off)",
                                               "-Copy (off)", "Select all"));
    control.menu.items.back().onClick();
    EXPECT_EQ(SelectedText(), "Link text");
    page.settings.language = "de-AT";
    EXPECT_THAT(offered(PlaceOf("text")), ElementsAre("Kopieren", "Alle auswählen"));

    // A menu may stay open longer than its page.
    const RContextMenu old = control.menu;
    page.Clear();
    for (const RContextMenu::Item& item : old.items) item.onClick();
    EXPECT_THAT(errors, ElementsAre());
}

TEST_F(ContainerTest, ACellHasRoomForWhatStandsInIt) {
    for (const char* cell :
         {"<td id=cell style='text-indent: 30px'><i id=last>Hello</i>",
          "<td id=cell width=1>a <i id=last style='padding: 9px'><img src=x width=50></i>",
          "<td id=cell><img id=last src=x width=50 style='display: block; margin: 9px'>"}) {
        Show("<table><tr>" + std::string(cell) + "<td>b</table>");
        EXPECT_LE(page.GetElementRectangle("last")->Right(), page.GetElementRectangle("cell")->Right())
            << cell;
    }
    Show("<div style='text-indent: 30px'><i id=first>a</i><p>b</p><i id=last>c</i></div>");
    EXPECT_EQ(page.GetElementRectangle("first")->x, 30);
    EXPECT_EQ(page.GetElementRectangle("last")->x, 0) << "only the first line is indented";
    Show("<div style='text-indent: 30px'><p>b</p><i id=last>c</i></div>");
    EXPECT_EQ(page.GetElementRectangle("last")->x, 0);
}

TEST_F(ContainerTest, APictureThatIsABoxTakesAsMuchOfTheLineAsAnyOther) {
    const auto placeBehind = [this](const std::string& picture) {
        Show("<p style='text-indent: 30px'><img src=x " + picture + "'><i id=behind>a</i></p>");
        return page.GetElementRectangle("behind")->x;
    };
    for (const std::string width : {"", "width=50 ", "width=50% "}) {
        const std::string picture = width + "style='max-width: 80px; margin: 9px; border: 1px solid";
        EXPECT_EQ(placeBehind(picture + "; display: inline-block"), placeBehind(picture)) << width;
    }
}

TEST_F(ContainerTest, PagesGetTheFilesBesideThemAndNoOthers) {
    TestFolder folder;
    const std::string png("\x89PNG....\0\0\0\rIHDR\0\0\0\x28\0\0\0\x1E", 24);
    folder.Write("inside/coin.png", png);
    folder.Write("secret.png", png);
    page.settings.folder = folder.path / "inside";
    page.settings.avoidAsyncImagesLoading = true;
    const auto widthOf = [this](const std::string& source) {
        Show("<img id=i src='" + source + "'>");
        return page.GetElementRectangle("i")->width;
    };
    EXPECT_EQ(widthOf("coin.png"), 40);
    constexpr double missing = 20 + 2 * 2;  // with the frame around it
    for (const std::string& source :
         {std::string("../secret.png"), "file://" + (folder.path / "secret.png").string(),
          (folder.path / "secret.png").string(), std::string("/dev/zero"), std::string("none.png"),
          std::string("data:text/html,x")}) {
        errors.clear();
        EXPECT_EQ(widthOf(source), missing) << source;
        EXPECT_EQ(errors.size(), 1) << source;
    }
    EXPECT_EQ(widthOf("data:image/png,%89PNG....%00%00%00%0DIHDR%00%00%00(%00%00%00%1E"), 40);

    // The program may have a better one.
    const auto beside = page.events.imageLoad.Subscribe([&](HtmlImageLoadEventArgs& wanted) {
        wanted.handled = true;
        wanted.callback({nullptr, "coin.png", {0, 0, 10, 10}});
    });
    EXPECT_EQ(widthOf("anything"), 10);
    page.events.imageLoad.Subscribe([&](HtmlImageLoadEventArgs& wanted) {
        wanted.callback({nullptr, (folder.path / "secret.png").string(), {}});
    });
    page.events.imageLoad.Unsubscribe(beside);
    EXPECT_EQ(widthOf("anything"), 40) << "a program may name any file";
}

TEST_F(ContainerTest, WhoFailsToHelpAPageHearsOfIt) {
    const auto fail = [](const auto&) { throw std::runtime_error("no"); };
    page.events.imageLoad.Subscribe(fail);
    page.events.stylesheetLoad.Subscribe(fail);
    page.events.refresh.Subscribe(fail);
    page.settings.avoidAsyncImagesLoading = true;
    Show("<link rel=stylesheet href=x><a href='#x'>Link</a><img src='data:,'>");
    page.RequestRefresh(true);
    for (const char* problem :
         {"Failed stylesheet load event", "Failed image load event", "Failed refresh request"}) {
        EXPECT_THAT(errors, testing::Contains(problem));
    }
    page.events.linkClicked.Subscribe(fail);
    errors.clear();
    EXPECT_THROW(Click("Link"), HtmlLinkClickedException);
    EXPECT_THAT(errors, ElementsAre());
    EXPECT_THAT(PaintedTexts(), testing::Contains("Link"));
}

TEST_F(ContainerTest, WhoeverHearsOfAPageMayShowAnother) {
    bool hasHeard = false;
    const auto showAnother = [&](const auto&) {
        if (!std::exchange(hasHeard, true)) page.SetHtml("Other");
    };
    const auto expectAnother = [&](const std::string& html) {
        hasHeard = false;
        Show(html + "<p>Words</p>");
        page.Selection()->SelectAll(control);
        while (!hasHeard) {
            PaintedTexts();
            runtime.RunFrame();
        }
        page.PerformLayout(surface);
        EXPECT_THAT(PaintedTexts(), ElementsAre("Other")) << html;
    };
    for (const bool isWantedInLayout : {true, false}) {
        page.settings.avoidAsyncImagesLoading = isWantedInLayout;
        const auto expectAnotherFrom = [&](auto& event) {
            const auto subscription = event.Subscribe(showAnother);
            expectAnother("<img src=none.png><img src=none.png>");
            event.Unsubscribe(subscription);
        };
        expectAnotherFrom(page.events.imageLoad);
        expectAnotherFrom(page.events.refresh);
        expectAnotherFrom(page.events.renderError);
    }
    page.events.renderError.Subscribe(showAnother);
    expectAnother("<link rel=stylesheet href=none.css>");
    expectAnother("<link rel=stylesheet href=https://127.0.0.1:1/none.css>");
}

TEST_F(ContainerTest, WhoeverFollowsALinkMayCloseThePage) {
    auto closed = std::make_unique<HtmlContainerInt>(adapter, RSize{600, 900});
    closed->events.linkClicked.Subscribe([&](HtmlLinkClickedEventArgs&) { closed.reset(); });
    closed->maxSize = {600, 0};
    closed->SetHtml("<a href='#x'>Close</a>");
    closed->PerformLayout(surface);
    const RPoint link = closed->GetLinks().at(0).rectangle.Location() + RPoint{1, 1};
    HtmlInput(*closed).HandleMouseDown(control, link);
    HtmlInput(*closed).HandleMouseUp(control, link, {true});
    EXPECT_EQ(closed, nullptr);
}

TEST_F(ContainerTest, LinkedSheetsLieBesideThePageOrComeFromTheProgram) {
    TestFolder folder;
    folder.Write("tall.css", "#i { height: 70px }");
    page.settings.folder = folder.path;
    const auto height = [this] {
        Show("<link rel=stylesheet href=tall.css><div id=i>x</div>");
        return page.GetElementRectangle("i")->height;
    };
    EXPECT_EQ(height(), 70);
    page.events.stylesheetLoad.Subscribe(
        [](HtmlStylesheetLoadEventArgs& sheet) { sheet.setStyleSheet = "div { height: 90px }"; });
    EXPECT_EQ(height(), 90);
    page.Selection()->SelectAll(control);
    EXPECT_THAT(page.Selection()->GetSelectedHtml(), HasSubstr("style=\"height: 90px;\""))
        << "what is copied keeps its looks";
    EXPECT_THAT(errors, ElementsAre());
}

TEST_F(ContainerTest, PicturesThatComeLaterAskForAnotherLook) {
    TestFolder folder;
    folder.Write("coin.png", std::string("\x89PNG....\0\0\0\rIHDR\0\0\0\x28\0\0\0\x1E", 24));
    page.settings.folder = folder.path;
    std::vector<bool> refreshes;
    page.events.refresh.Subscribe(
        [&](const HtmlRefreshEventArgs& refresh) { refreshes.push_back(refresh.layout); });
    page.events.imageLoad.Subscribe([](HtmlImageLoadEventArgs& wanted) {
        if (wanted.src == "own:coin") wanted.callback({nullptr, "coin.png", {}});
    });
    Show("<img src=coin.png><img src=own:coin width=40 height=30>");
    PaintedTexts();
    while (refreshes.size() < 2) runtime.RunFrame();
    EXPECT_THAT(refreshes, testing::UnorderedElementsAre(true, false)) << "one has its size already";
    EXPECT_THAT(errors, ElementsAre());

    // Nobody waits for the pictures of a page that is gone.
    Show("<img src=coin.png>");
    PaintedTexts();
    page.Clear();
}

TEST_F(ContainerTest, APictureThatCameBrokenIsFetchedAgain) {
    std::atomic<int> asked = 0;
    TestServer server(TestServer::Play([&](TestServer::Peer& peer, const std::string&) {
        const std::string body = asked++ == 0
                                     ? "<html>Bad gateway"
                                     : std::string("\x89PNG....\0\0\0\rIHDR\0\0\0\x28\0\0\0\x1E", 24);
        peer.Write("HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Type: image/png\r\nContent-Length: " +
                   std::to_string(body.size()) + "\r\n\r\n" + body);
    }));
    runtime.web.TrustAuthority(server.Certificate());
    bool hasCome = false;
    page.events.refresh.Subscribe([&](const HtmlRefreshEventArgs&) { hasCome = true; });
    constexpr double missing = 20 + 2 * 2;
    for (const double width : {missing, 40.0, 40.0}) {
        hasCome = false;
        Show("<img id=i src='" + server.Address() + "/coin.png'>");
        PaintedTexts();
        while (!hasCome) runtime.RunFrame();
        page.PerformLayout(surface);
        EXPECT_EQ(page.GetElementRectangle("i")->width, width);
    }
    EXPECT_EQ(asked, 2) << "a sound one is kept";
}

TEST_F(ContainerTest, APageIsAsWideAsItsLongestLineUnlessToldOtherwise) {
    page.maxSize = {};
    Show("<p>four words stand here</p><p style='width: 50%'>x</p>");
    const double width = page.ActualSize().width;
    EXPECT_GT(width, 180);
    EXPECT_LT(width, 200);
    page.maxSize = {100, 0};
    page.PerformLayout(surface);
    EXPECT_EQ(page.ActualSize().width, 100);
    EXPECT_GE(page.ActualSize().height, 3 * 21);
}

// An old price isn't taken for a new one, and a picture that leads somewhere has no line below it.
TEST_F(ContainerTest, LettersAreUnderlinedAndStruckOutWhereverTheyStandAndPicturesArent) {
    const struct {
        std::string_view text;
        int lines;
    } cases[] = {{"<s>9.99</s> 4.99", 1},
                 {"<span style='display: inline-block; text-decoration: line-through'>9.99</span> 4.99", 1},
                 {"<a href=x><img width=48 height=48></a>", 0},
                 {"<a href=x style='display: inline-block'><img width=48 height=48></a>", 0},
                 {"<a href=x><img width=48 height=48> <img width=48 height=48></a>", 0},
                 {"<a href=x><b><img width=48 height=48></b></a>", 0},
                 {"<s style='display: inline-block'><b style='display: inline-block'>9.99</b></s>", 1},
                 {"<a href=x><img width=48 height=48 hspace=6><br>Buy</a>", 1}};
    for (const auto& [text, lines] : cases) {
        Show(text);
        Tests::PageRecorder painted;
        page.PerformPaint(painted);
        const auto isLine = [](const auto& mark) { return mark.kind == Tests::PageRecorder::Kind::Line; };
        EXPECT_EQ(std::ranges::count_if(painted.marks, isLine), lines) << text;
    }
}

TEST_F(ContainerTest, WhatIsOutOfSightIsNotPainted) {
    std::string lines;
    for (int i = 0; i < 100; ++i) lines += "<p>line" + std::to_string(i) + "</p>";
    Show(lines + "<div style='position: fixed; top: 5px'>still</div>");
    page.SetPageSize({600, 42});
    page.scrollOffset = {0, -21 * 50};
    EXPECT_THAT(PaintedTexts(), ElementsAre("line50", "line51", "still"));
    page.SetPageSize({});
    EXPECT_THAT(PaintedTexts(), ElementsAre());
}

TEST_F(ContainerTest, WhatHasAFixedPlaceStandsAtOnceAsItWillLater) {
    Show("<div id=sign style='position: fixed; padding: 5%'>Come and see</div>");
    const auto first = page.GetElementRectangle("sign");
    page.PerformLayout(surface);
    EXPECT_EQ(page.GetElementRectangle("sign"), first);
}

TEST_F(ContainerTest, AProgramMakesRoomForAPage) {
    const auto measure = [this](RSize smallest, RSize largest) {
        page.maxSize = {};
        Show("<p>four words stand here</p>");
        return MeasureHtmlByRestrictions(surface, page, smallest, largest);
    };
    const RSize free = measure({}, {});
    EXPECT_NEAR(free.width, 190, 10);
    EXPECT_EQ(measure({300, 50}, {}), (RSize{300, 50}));
    const RSize narrow = measure({}, {100, 0});
    EXPECT_EQ(narrow.width, 100);
    EXPECT_EQ(narrow.height, 2 * 21);
    EXPECT_EQ(measure({}, {100, 30}), (RSize{100, 30}));

    const auto layout = [this](AutoSize which) {
        return Layout(surface, page, {100, 10}, {150, 0}, {180, 0}, which);
    };
    EXPECT_EQ(layout(AutoSize::None), (RSize{100, 10}));
    EXPECT_EQ(layout(AutoSize::Height), (RSize{100, narrow.height}));
    EXPECT_LE(layout(AutoSize::Both).width, 180);
}

TEST_F(ContainerTest, APageOnPaperHasRulesOfItsOwn) {
    auto base = std::make_shared<CssData>();
    CssParser::ParseStyleSheet(*base, "div { display: block; height: 30px }");
    page.events.stylesheetLoad.Subscribe(
        [&](HtmlStylesheetLoadEventArgs& sheet) { sheet.setStyleSheetData = base; });
    const auto height = [this](std::string_view html, std::shared_ptr<const CssData> usual = {}) {
        page.SetHtml(std::string(html) + "<div id=i>x</div>", std::move(usual));
        page.PerformLayout(surface);
        return page.GetElementRectangle("i")->height;
    };
    constexpr auto paper = "<style>@media print { div { height: 70px } }</style>";
    constexpr auto linked = "<link rel=stylesheet media=print href=paper.css>";
    EXPECT_EQ(height("", base), 30);
    EXPECT_LT(height(paper), 30);
    EXPECT_LT(height(linked), 30);
    page.settings.isPaged = true;
    EXPECT_EQ(height(paper), 70);
    EXPECT_EQ(height(linked), 30);
}

TEST_F(ContainerTest, SheetsFromTheWebComeLaterWithPicturesBesideThem) {
    TestServer server(TestServer::Play([](TestServer::Peer& peer, const std::string& request) {
        const bool isThere = request.find("/looks/page.css") != std::string::npos;
        const std::string body = isThere ? "div { height: 70px }" : "div { height: 90px }";
        peer.Write("HTTP/1.1 " + std::string(isThere ? "200 OK" : "404 Not Found") +
                   "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" +
                   body);
    }));
    runtime.web.TrustAuthority(server.Certificate());
    bool isThere = false;
    page.events.refresh.Subscribe([&](const HtmlRefreshEventArgs& refresh) { isThere = refresh.layout; });
    const auto link = [&](const std::string& name) {
        return "<link rel=stylesheet href='" + server.Address() + name + "'>";
    };
    int loads = 0;
    page.events.loadComplete.Subscribe([&] { ++loads; });
    constexpr auto frame = "https://www.youtube.com/nothing";
    Show(link("/looks/page.css") + link("/missing.css") + "<div id=i>x</div><iframe src=" + frame + ">");
    EXPECT_LT(page.GetElementRectangle("i")->height, 70);
    EXPECT_EQ(loads, 0);
    while (!isThere) runtime.RunFrame();
    for (int i = 0; i < 2; ++i) page.PerformLayout(surface);
    EXPECT_EQ(page.GetElementRectangle("i")->height, 70);
    EXPECT_EQ(loads, 1) << "its boxes are there to stay";
    EXPECT_THAT(errors, ElementsAre("Exception in handling stylesheet source",
                                    "Failed to get youtube video data: " + std::string(frame)));

    const struct {
        const char *address, *absolute;
    } cases[] = {{"a.png", "https://park.example/looks/a.png"},
                 {"'../a.png'", "https://park.example/a.png"},
                 {"../../../a.png", "https://park.example/a.png"},
                 {"/a.png", "https://park.example/a.png"},
                 {"//other.example/a.png", "https://other.example/a.png"},
                 {"https://other.example/a.png", "https://other.example/a.png"},
                 {"data:image/png;base64,AA/A", "data:image/png;base64,AA/A"}};
    for (const auto& [address, absolute] : cases) {
        EXPECT_EQ(CorrectRelativeUrls("b { c: URL(" + std::string(address) + ") } d {}",
                                      "https://park.example/looks/page.css?v=/1"),
                  "b { c: URL(" + std::string(absolute) + ") } d {}");
    }
    EXPECT_EQ(CorrectRelativeUrls("url(a", "https://park.example"), "url(a");
    EXPECT_EQ(CorrectRelativeUrls("url(a)", "https://park.example"), "url(https://park.example/a)");
}

TEST_F(ContainerTest, AProgramMovesTheBoxesOfAPage) {
    Show(
        "<div id=a><p id=1>1</p><p id=2>2</p><p id=3>3</p></div><div id=b style='color: red; height: "
        "70px'><p id=4>4</p></div>");
    const auto box = [this](std::string_view id) -> CssBox& {
        return *DomUtils::GetBoxById(*page.Root(), id);
    };
    const auto texts = [&] {
        page.PerformLayout(surface);
        return PaintedTexts();
    };
    box("3").SetBeforeBox(box("1"));
    EXPECT_THAT(texts(), ElementsAre("3", "1", "2", "4"));
    box("3").SetBeforeBox(box("2"));
    EXPECT_THAT(texts(), ElementsAre("1", "3", "2", "4"));
    box("1").SetParentBox(box("b"));
    EXPECT_THAT(texts(), ElementsAre("3", "2", "4", "1"));
    EXPECT_THROW(box("1").SetBeforeBox(box("2")), std::invalid_argument);
    EXPECT_THROW(box("b").SetParentBox(box("1")), std::invalid_argument);
    EXPECT_THROW(box("1").SetAllBoxes(box("b")), std::invalid_argument);
    EXPECT_THROW(page.Root()->SetParentBox(box("1")), std::invalid_argument);
    box("b").SetAllBoxes(box("a"));
    EXPECT_THAT(texts(), ElementsAre("4", "1", "3", "2"));

    box("a").InheritStyle(box("b"), true);
    page.PerformLayout(surface);
    EXPECT_EQ(page.GetElementRectangle("a")->height, 70);
}

TEST_F(ContainerTest, AnOutlineTellsHowAPageIsUnderstood) {
    page.SetHtml("<p>two words<br></p>");
    EXPECT_EQ(GenerateBoxTree(*page.Root()),
              "<block>\r\n"
              "  <block element=\"p\">\r\n"
              "    <inline words=\"2\"/>\r\n"
              "    <inline element=\"br\"/>\r\n"
              "  </block>\r\n"
              "</block>\r\n");
}

TEST_F(ContainerTest, OnPaperNoLineIsCutInTwo) {
    page.settings.isPaged = true;
    page.SetPageSize({600, 50});
    Show("<p>1</p><p>2</p><p id=third>3</p>");
    EXPECT_EQ(page.GetElementRectangle("third")->Bottom(), 50 + 1 + 21);
}

}  // namespace
