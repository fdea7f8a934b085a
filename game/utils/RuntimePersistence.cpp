/*
 * Keeps named switches in one shared map and tells one listener of writes.
 */
#include "game/utils/RuntimePersistence.h"

namespace Rivoze::Persistence {

bool RuntimePersistence::GetBool(const std::string& key, bool defaultValue) {
    const auto found = switches.find(key);
    return found == switches.end() ? defaultValue : found->second;
}

void RuntimePersistence::SetBool(const std::string& key, bool value) {
    switches[key] = value;
    // Comes after the write, so the listener reads the new value.
    if (PropertyChanged) PropertyChanged();
}

}  // namespace Rivoze::Persistence
