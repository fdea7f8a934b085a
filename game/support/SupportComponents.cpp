/*
 * Enters the help's components, and the page that shows its HTML, in the engine's registry of
 * component types.
 */
#include "game/support/SupportComponents.h"

#include "engine/scene/Templates.h"
#include "game/support/HelpDesk.h"

namespace Rivoze::Support {

void RegisterSupportComponents(Engine::ComponentTypes& types) {
    types.AddAll<HelpCenter, HelpDesk, HelpRow, TicketQuestion, TicketScreen>();
    types.Add<VUV::Liveops::DynamicRenderer::HtmlParser::HtmlPage>();
}

}  // namespace Rivoze::Support
