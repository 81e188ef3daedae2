#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "base/text/i18n.h"
#include "base/text/keptText.h"
#include "state/realm/realm.h"

/// Tells a player in a line that floats past what a rule has done for him or to him: a text's key and what it needs. It waits until he has
/// read it, however long he is away, or only `until` it is over, as the battle to which it calls him. Lines that differ in nothing but
/// their {names} are one, with the names of all, and `count` of each. He may read another language by then, so what each language calls in
/// its own way comes as a keptText().
void tellInPassing(Realm& realm, Uid lord, std::string_view key, const std::vector<TextParameter>& parameters = {}, int64_t count = 1,
                   int64_t until = 0);
/// What has been undone before he read of it he needn't read. False if he has: then that is news, too.
bool takeBackNews(Realm& realm, Uid lord, std::string_view key, const std::string& name);

/// "Lion's Den, Gate of Sands ×2": what is named, and how often. Of many only the first few.
std::string listOfNames(const std::map<std::string, int64_t>& counts);
