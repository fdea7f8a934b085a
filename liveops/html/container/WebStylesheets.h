#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/core/Handle.h"
#include "engine/web/WebRequest.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class HtmlContainerInt;

// The style sheets that a page has on the web. It shows without them until all have come or failed.
class WebStylesheets : public Engine::Handled {
public:
    WebStylesheets(HtmlContainerInt& container, std::function<void()> onAllThere)
        : container(container),
          onAllThere(std::move(onAllThere)) {}

    // Nothing as long as it is on its way.
    std::string_view Get(const std::string& url);
    bool AreUnderWay() const { return underWay > 0; }

private:
    void Take(const std::string& url, const Engine::WebAnswer& answer);

    HtmlContainerInt& container;
    const std::function<void()> onAllThere;
    std::map<std::string, std::string> texts;
    int underWay = 0;
};

// Pictures that a sheet names lie beside it, not beside the page.
std::string CorrectRelativeUrls(std::string_view styleSheet, std::string_view baseUrl);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
