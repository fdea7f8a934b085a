/*
 * Whatever UrlSupportProvider is asked to show ends at this one page, so the section, article,
 * form and tags make no difference.
 */
#include "game/support/SupportProvider.h"

#include "game/ui/WebPage.h"

namespace Rivoze::Support {

void UrlSupportProvider::OpenUrl() const { Game::WebPage::OpenPage("help"); }

}  // namespace Rivoze::Support
