#include <gtest/gtest.h>

#include "app/testClient.h"
#include "state/descriptions/shieldedWordsltCtrl.h"

TEST(ShieldedWords, CountWhereTheyStandAsWordsOfTheirOwn) {
    TestClient client;
    const std::pair<std::string, std::string> cases[] = {
        {"You idiot!", "You *****!"},
        {"IDIOT", "*****"},
        {"Two idiots, 1idiot_2", "Two ******, 1*****_2"},
        {"the game's admin", "the game's *****"},
        {"Shut   up, filthy pig.", "****   **, ****** ***."},
        {"idiotغبي", "********"},
        {"أنت غبي", "أنت ***"},
        {"أنتِ غَبِيّة", "أنتِ *******"},
        {"يا احمق والغبي", "يا **** ******"},
        {"أغبيان أنتما؟", "****** أنتما؟"},
        {"ويا كلب، تبا لكم", "*** ***، *** ***"},
        // Others in which they hide.
        {"Badminton tonight?", "Badminton tonight?"},
        {"Write to our administrators.", "Write to our administrators."},
        {"Shut the gate, up there", "Shut the gate, up there"},
        {"هل ترغبين بالانضمام؟", "هل ترغبين بالانضمام؟"},
        {"قابله عند القلعة", "قابله عند القلعة"},
        {"كتبا لك رسالة", "كتبا لك رسالة"},
        {"", ""},
    };
    for (const auto& [text, shown] : cases) {
        EXPECT_EQ(shieldedWordsltCtrl::replaceShieldedWords(text), shown);
        EXPECT_EQ(shieldedWordsltCtrl::hasShieldedWord(text), text != shown) << text;
    }
}
