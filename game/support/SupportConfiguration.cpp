/*
 * Puts the help desk's settings together from two files: the configuration itself and the forms
 * that players choose from. Load throws when either file is absent, while settings that are there
 * but empty pass through it. Faults finds those afterwards, so whoever needs a complete
 * configuration has to ask it after Load.
 */
#include "game/support/SupportConfiguration.h"

#include "engine/data/ReadData.h"
#include "engine/storage/FileUtils.h"

namespace Rivoze::Support {
namespace {

// Turns an absent file into a DataError that names it, so Load never goes on with half a
// configuration.
Engine::Json Read(const char* name) {
    std::optional<Engine::Json> file = Engine::FileUtils::LoadJsonFile<Engine::Json>(name);
    if (!file) throw Engine::DataError("the game came without it", name);
    return *std::move(file);
}

}  // namespace

SupportConfiguration SupportConfiguration::Load() {
    auto configuration =
        Engine::ReadAs<SupportConfiguration>(Read("configuration/CustomerSupportConfiguration"));
    // The forms aren't among the configuration's Fields and have to be filled in separately. The
    // reports' key isn't either, so it is still empty after Load.
    configuration.forms = ReadTicketForms(Read("help/forms"));
    return configuration;
}

std::string SupportConfiguration::Url() const {
    return subdomain.empty() ? "" : "https://" + subdomain + ".loopride.example";
}

// Gathers whatever is lacking instead of stopping at the first, so an empty list means that
// nothing checked here is missing. The reports' key isn't checked.
std::vector<std::string> SupportConfiguration::Faults() const {
    std::vector<std::string> faults;
    if (forms.empty()) faults.emplace_back("Form configuration is not set.");
    if (windows.empty()) faults.emplace_back("The windows' template is not set.");
    // The first pair is written out so that the compiler can tell the type of the list; the others
    // follow it. Pointers spare copies of the texts.
    for (const auto& [name, value] :
         {std::pair{"appId", &appId}, {"clientId", &clientId}, {"subdomain", &subdomain}}) {
        if (value->empty())
            faults.push_back(std::string("The ") + name + " field is empty. Please request your " + name +
                             " from the player support team.");
    }
    return faults;
}

}  // namespace Rivoze::Support
