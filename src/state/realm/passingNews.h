#pragma once
#include <string_view>
#include <vector>

#include "app/text/i18n.h"
#include "state/realm/realm.h"

/// Tells a lord something in a line that floats past: a text's key and what it needs. After an absence he hears what is still news, and
/// of the lines with one key only the last, which has the {names} of all.
/// False: it is no news any more.
bool tellInPassing(Realm& realm, Uid lord, std::string_view key, const std::vector<TextParameter>& parameters = {});
