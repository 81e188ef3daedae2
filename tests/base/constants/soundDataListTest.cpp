/*
 * Checks that the engine has the cues which the sound tables name, so a misspelt one is found.
 */
#include "base/constants/soundDataList.h"

#include <gtest/gtest.h>

#include "engine/sound/sound.h"

TEST(DefinitionsOfSounds, NameCuesThatCanBeHeard) {
    // Preloading may list an empty cue; the groups below get no such allowance.
    for (const std::string_view cue : gSoundPreload()) EXPECT_TRUE(cue.empty() || engine::hasSound(cue)) << cue;
    for (const char* group :
         {"uicontrol", "warGem", "pyramidBattle", "epicControl", "checkedSoldier", "trainsoilder", "huntSound", "innercontrol"})
        for (int64_t index = 1; index < 1000; ++index)
            if (const auto cue = gSoundDataList(group, index)) EXPECT_TRUE(engine::hasSound(*cue)) << group << ' ' << index << ": " << *cue;
}
