// Simulated lords in the chats: about once a minute one says something to his kingdom, and one to the player's alliance.
#include "app/constdef/chatClientDef.h"
#include "app/records/chat.h"
#include "state/chat/chatDataModuleAPI.h"
#include "state/chat/rules/posting.h"
#include "state/chat/rules/smallTalk.h"
#include "state/chat/rules/speaking.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/names.h"
#include "state/kingdom/population.h"

namespace {
std::string_view languageOf(const Realm& realm, Uid lord) {
    const SeededLord* seeded = populationOf(realm).lord(lord);
    return seeded && seeded->language == languageOfCode("ar") ? "ar" : "en";
}

const Habit talkToKingdom("talkToKingdom", {.who = Circle::Kingdom, .every = 60s}, [](Realm& realm, Uid lord) {
    speak(realm, lord, gChatChannel::KINGDOM, {.text = pickTalk(realm, "kingdom").in(languageOf(realm, lord))});
});
const Habit talkToAllies("talkToAllies", {.who = Circle::Allies, .every = 60s}, [](Realm& realm, Uid lord) {
    speak(realm, lord, gChatChannel::ALLIANCE, {.text = pickTalk(realm, "alliance").in(languageOf(realm, lord))});
});

/// The newest rows are there before the player asks for them.
const AtLogin chatAtLogin("chatAtLogin", [](Realm& realm) {
    chatDataModuleAPI::answerPage(realm, {.chatChannel = gChatChannel::KINGDOM}, true);
    chatDataModuleAPI::answerPage(realm, {.chatChannel = gChatChannel::ALLIANCE});
});
}  // namespace
