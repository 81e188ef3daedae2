#include "ui/phone/audioEngine.h"

#include <gtest/gtest.h>

#include "app/testClient.h"

using engine::SoundGroup;

TEST(AudioEngine, SheetsComeWithTheirFirstCueAndGoWhenTheyAreFreed) {
    TestClient client;
    criAdxAux::freeAudio();
    EXPECT_FALSE(criAdxAux::isLoadedAcb("Smithy"));
    AudioEngine::setEffectsVolume(1);
    AudioEngine::playEffect("gem_success");
    EXPECT_TRUE(criAdxAux::isLoadedAcb("Smithy"));
    criAdxAux::initBatle();
    EXPECT_FALSE(criAdxAux::isLoadedAcb("Smithy"));
    EXPECT_EQ(criAdxAux::getMusicPlayingCount("gem_success"), 1) << "what sounds goes on";
    criAdxAux::quitBattle();
    EXPECT_TRUE(criAdxAux::isLoadedAcb("Smithy"));
    EXPECT_EQ(criAdxAux::getMusicPlayingCount("gem_success"), 0);
    EXPECT_EQ(criAdxAux::checkAcbConfig(), std::vector<std::string>{});
}

TEST(AudioEngine, ASelectorPlaysOneOfItsLabels) {
    TestClient client;
    AudioEngine::setMusicVolume(1);
    AudioEngine::setEffectsVolume(1);
    const auto music = criAdxAux::switchSelector("BGM", "scene", "hunt");
    EXPECT_TRUE(music);
    EXPECT_FALSE(criAdxAux::switchSelector("BGM", "scene", "hunt")) << "it plays already";
    AudioEngine::stopMusic();
    EXPECT_TRUE(criAdxAux::switchSelector("BGM", "scene", "hunt"));
    EXPECT_FALSE(criAdxAux::switchSelector("BGM", "scene", "moon"));
    for (const char* label : {"beach", "desert"}) EXPECT_TRUE(criAdxAux::switchSelector("AMB", "land", label));
    EXPECT_EQ(criAdxAux::getMusicPlayingCount("Amb_beach"), 0) << "the other label took its place";
    EXPECT_EQ(criAdxAux::getMusicPlayingCount("Amb_desert"), 1);
    criAdxAux::stopLastMusic(SoundGroup::Effects);
    EXPECT_EQ(criAdxAux::getMusicPlayingCount("Amb_desert"), 0);
}

TEST(AudioEngine, MusicWaitsForItsVolume) {
    TestClient client;
    AudioEngine::setMusicVolume(0.555f);
    EXPECT_EQ(AudioEngine::getMusicVolume(), 55);
    AudioEngine::setMusicVolume(0);
    AudioEngine::playMusic("worldMap");
    EXPECT_FALSE(AudioEngine::isMusicPlaying());
    AudioEngine::setMusicVolume(0.5f);
    EXPECT_EQ(criAdxAux::getMusicPlayingCount("worldMap"), 1);
    criAdxAux::pauseAll();
    EXPECT_FALSE(AudioEngine::isMusicPlaying());
    criAdxAux::restoreAll();
    EXPECT_TRUE(AudioEngine::isMusicPlaying());
    criAdxAux::resetVolumeMusicType(SoundGroup::Music);
    EXPECT_EQ(AudioEngine::getMusicVolume(), 80);
}
