/*
 * Parses small HTML pages into objects and compares these as text. Read hands the parsed objects
 * to the Text overloads, which go down the tree and write each object with its components in
 * brackets and its children in braces. An expected view is therefore one short line, in which
 * places and sizes keep their units.
 */
#include <gtest/gtest.h>

#include "engine/core/Format.h"
#include "liveops/view/DynamicViewHTMLParser.h"

namespace VUV::Liveops::DynamicRenderer {
namespace {

std::string Text(const ImageConfig& image) {
    return (image.isGif ? "gif " : "image ") + image.location + (image.keepRatio ? " keeps its shape" : "");
}
std::string Text(const VideoConfig& video) { return "video " + video.url; }
std::string Text(const ButtonConfig& button) {
    return "button " + button.action + "=" + button.event + (button.disabled ? " disabled" : "");
}
std::string Text(const LabelConfig& label) {
    std::string text = "'" + label.text + "' " + label.font.family + " " +
                       Engine::Format("{0}", label.font.size) + " " + label.font.color +
                       (label.font.bold ? " bold " : " ") + label.horizontalAlignment + " " +
                       label.verticalAlignment;
    if (const auto& shadow = label.textShadow) {
        text += Engine::Format(" {0} {1} {2} {3}", shadow->outline ? "outline" : "shadow", shadow->x,
                               shadow->y, shadow->color);
    }
    return text;
}
// The cast picks the overload for labels. Without it the call would mean this function again and
// never end.
std::string Text(const TimerConfig& timer) {
    return "until " + timer.endDateTime + " " + Text(static_cast<const LabelConfig&>(timer));
}

// "div 10% 25% 50%x40%[image card]{...}"
std::string Text(const std::vector<ObjectConfig>& objects) {
    std::string text;
    for (const ObjectConfig& object : objects) {
        // A part that the page leaves out is empty but keeps its blank, so three blanks between
        // "div" and "100%x100%" mean an object without left and top.
        text += object.tagName + " " + object.position.x + " " + object.position.y + " " + object.size.width +
                "x" + object.size.height;
        if (object.rotation != 0) text += Engine::Format(" turned {0}", object.rotation);
        for (const ComponentConfig& component : object.components) {
            text += "[" + std::visit([](const auto& each) { return Text(each); }, component) + "]";
        }
        if (!object.objects.empty()) text += "{" + Text(object.objects) + "}";
        text += ";";
    }
    return text;
}

// "nothing" means that Parse gave no config, while a body without objects reads as an empty
// string. If no canvas is named, the page is read for a screen held upright.
std::string Read(const std::string& page, Viewport canvas = {1080, 1920}) {
    const auto config = DynamicViewHTMLParser(page, canvas).Parse();
    return config ? Text(config->objects) : "nothing";
}

struct TemplateCase {
    const char* page;  // within the body
    const char* view;
};

// What a style leaves open is worked out in percent. A top of 25% leaves a height of 75%, and a
// right of 10% with a width of 50% puts left at 40%. Held at both sides, an element with a size is
// centred: a width of 50% begins at 25%, a height of 48vh at (100 - 48) / 2 = 26%. With all four
// sides at 0, the width of 5% is dropped.
TEST(Templates, BecomeObjects) {
    // A turn changes its sign, so 30deg becomes -30, and an angle in rad is passed over. A picture
    // is found by a key in braces: plain.png gives an empty location. Here a picture with a width
    // doesn't keep its shape, and of the keys a and b the upright canvas takes a.
    const TemplateCase cases[] = {
        // Places: an element without one begins at its parent's corner and is as large as that.
        {"<div>", "div   100%x100%;"},
        {"<div style='position:absolute;left:10%;top:25%;width:50%'>", "div 10% 25% 50%x75%;"},
        {"<div style='position:absolute;right:10%;width:50%'>", "div 40%  50%x100%;"},
        {"<div style='position:absolute;left:0;right:0;width:50%'>", "div 25%  50%x100%;"},
        {"<div style='position:absolute;top:0;bottom:0;height:48vh'>", "div  26% 100%x48vh;"},
        {"<div style='position:absolute;left:0;top:0;right:0;bottom:0;width:5%'>", "div 0% 0% 100%x100%;"},
        {"<div style='left:10px;width:100px'>", "div 10px  100pxx100%;"},
        {"<div style='transform:rotate(30deg)'>", "div   100%x100% turned -30;"},
        {"<div style='transform:rotate(1rad)'>", "div   100%x100%;"},
        // Pictures by their keys, for the way the screen is held.
        {"<div style='background-image:url({Card})'>", "div   100%x100%[image Card keeps its shape];"},
        {"<img src='{banner}.gif' width=50%>", "img   50%x100%[gif banner];"},
        {"<img src='plain.png' width=50%>", "img   50%x100%[image ];"},
        {"<div style='width:9%;background-image-portrait:url({a});background-image-landscape:url({b})'>",
         "div   9%x100%[image a];"},
        {"<div style='background-image-landscape:url({b})'>", "div   100%x100%;"},
        // What can be tapped.
        {"<a href='http://x' data-cta='offer://purchase?product=1'>",
         "a   100%x100%[button event=offer://purchase?product=1];"},
        {"<a href='http://x' disabled>", "a   100%x100%[button url=http://x disabled];"},
        {"<button>", "button   100%x100%[button =];"},
        {"<source type=video/ogg src=https://v.example width=50%><img width=9%></source><img width=50%>",
         "source   50%x100%[video https://v.example]{img   9%x100%[image ];};img   50%x100%[image ];"},
        // Texts, each over the whole of its element.
        {"<p style='font:700 40pt Main;color:#fff;text-align:center;vertical-align:middle'>Well-known  &amp; "
         "loved</p>",
         "p   100%x100%{ 0% 0% 100%x100%['Well-known & loved' main 40 #fff bold center middle];};"},
        {"<p style='text-shadow:1px 2px red'>a",
         "p   100%x100%{ 0% 0% 100%x100%['a' default 11 black left top shadow 1 2 red];};"},
        {"<p>was <s>10</s>  now 5 <b>only</b>",
         "p   100%x100%{ 0% 0% 100%x100%['was 10 now 5 only' default 11 black left top];};"},
        {"<p>one<br>\n two", "p   100%x100%{ 0% 0% 100%x100%['one\ntwo' default 11 black left top];};"},
        {"<b><p>a", "p   100%x100%{ 0% 0% 100%x100%['a' default 11 black bold left top];};"},
        {"text <b>alone</b>", ""},
        {"<span class=timer enddatetime=2035-01-01>",
         "span   100%x100%[until 2035-01-01 ' ' default 11 black left top];"},
        {"<span class=timer><timer enddatetime=2035-01-01>", "span   100%x100%{timer   100%x100%;};"},
        // What lies in an unknown element comes after the object around that, which goes on.
        {"<div><ul><li><p></ul><img src='{a}' width=9%></div>",
         "div   100%x100%{img   9%x100%[image a];};p   100%x100%;"},
        {"<div><body><p></p></body><img></div>", "p   100%x100%;"}};
    // Tags still open at the end of a page count as closed there.
    for (const auto& [page, view] : cases) EXPECT_EQ(Read("<body>" + std::string(page)), view) << page;

    // The same picture was left out on the upright canvas above. Here the width is larger than the
    // height, and so it is taken.
    EXPECT_EQ(Read("<body><div style='background-image-landscape:url({b});height:9%'>", {1920, 1080}),
              "div   100%x9%[image b];");
    EXPECT_EQ(Read("<div>"), "nothing") << "without a body";
    std::string crowd = "<body>";
    // Parse gives up on such a page as a whole, rather than cutting it off after some number of
    // objects.
    for (int i = 0; i < 3000; ++i) crowd += "<div></div>";
    EXPECT_EQ(Read(crowd), "nothing") << "no screen shows so many";
    EXPECT_EQ(Read(""), "nothing");
}

TEST(Templates, NameTheAssetsTheyNeedOnce) {
    const auto config =
        DynamicViewHTMLParser(
            "<html><body><div style='background-image:url({bg})'><a data-cta='offer://buy'>"
            "<p style='font-family:main;color:#fff'>price</p></a><img src='{bg}'><p>x</p></div>",
            {1080, 1920})
            .Parse();
    using Core::AssetLoader::AssetType;
    // Assets come in the order in which they are first needed, and bg, wanted by the div and the
    // img, comes once. The second p names no font and so needs "default".
    const std::vector<Core::AssetLoader::AssetKeyType> expected{
        {"bg", AssetType::Sprite}, {"main", AssetType::Font}, {"default", AssetType::Font}};
    EXPECT_EQ(config->GetRequiredAssets(), expected);
}

}  // namespace
}  // namespace VUV::Liveops::DynamicRenderer
