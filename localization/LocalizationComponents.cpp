/*
 * Adds LocalizedText to the component types it is given, the only component registered here.
 */
#include "localization/LocalizationComponents.h"

#include "engine/scene/Templates.h"
#include "localization/LocalizedText.h"

namespace Vuderaz::Localization {

void RegisterLocalizationComponents(Engine::ComponentTypes& types) { types.Add<LocalizedText>(); }

}  // namespace Vuderaz::Localization
