#pragma once
#include "ui/phone/userSDKManager.h"

namespace userSDKManager {
/// The next login view lets this account in, and asks for no other.
void goOnAs(Account account);
}  // namespace userSDKManager
