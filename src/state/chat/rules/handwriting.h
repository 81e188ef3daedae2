#pragma once
#include "state/chat/rules/smallTalk.h"

/// The words as that lord writes them, always in his own way: in haste or with care, as one speaks in his country, and friends by their
/// first names. res/tables/handwriting.csv has the habits.
std::string writtenBy(const Realm& realm, Uid lord, KnownWords words);
/// What friends call him: "Kerem" for Kerem Paşa, but "Old Yusuf".
std::string firstNameOf(const std::string& name);
