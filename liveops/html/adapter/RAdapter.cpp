#include "liveops/html/adapter/RAdapter.h"

#include <stdexcept>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

void RAdapter::OpenLink(std::string_view) { throw std::logic_error("there is no browser"); }
void RAdapter::SetToClipboard(std::string_view) { throw std::logic_error("there is no clipboard"); }
void RAdapter::SetToClipboard(const RClipboardData&) { throw std::logic_error("there is no clipboard"); }
void RAdapter::SetToClipboard(const RImagePtr&) { throw std::logic_error("there is no clipboard"); }
void RAdapter::SaveToFile(const RImagePtr&, std::string_view, std::string_view) {
    throw std::logic_error("pictures can't be saved here");
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
