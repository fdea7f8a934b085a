#pragma once

#include "platform/accounts/PlayerAccount.h"
#include "platform/accounts/SecretFile.h"

namespace Vuderaz::Platform::Account {

// Where the device remembers the account that it was given.
using AccountFile = SecretFile<PlayerAccount, &PlayerAccount::securityToken>;

}  // namespace Vuderaz::Platform::Account
