#include "engine/sound/sound.h"

#include <gtest/gtest.h>
#include <SDL_mixer.h>

#include <atomic>
#include <filesystem>
#include <semaphore>
#include <thread>

#include "engine/dev/stage.h"
#include "engine/loop/loop.h"
#include "engine/sound/tones.h"
#include "engine/store/files.h"
#include "engine/store/keptWork.h"
#include "engine/store/table.h"

using namespace engine;

namespace {
/// A fresh sound engine, with a device that swallows everything or, as `GetParam()` says, without one.
class Sound : public testing::TestWithParam<const char*> {
protected:
    Sound() {
        setenv("SDL_AUDIODRIVER", GetParam(), 1);
        restartSound();
    }
    ~Sound() override {
        restartSound();
        setenv("SDL_AUDIODRIVER", "dummy", 1);
    }
    void loaded() { stage.steps(2); }
    int ended(int id) {
        int& count = ends_[id];
        onSoundEnd(id, stage.root().id(), [&count] { ++count; });
        return id;
    }
    Stage stage;
    std::map<int, int> ends_;
};
}  // namespace
INSTANTIATE_TEST_SUITE_P(Device, Sound, testing::Values("dummy", "absent"), [](const auto& info) { return std::string(info.param); });

TEST_P(Sound, EveryEndComesOnceHoweverItEnds) {
    const int finished = ended(*playSound("city_click")), stopped = ended(*playSound("click_failure")),
              loop = ended(*playSound("Waterfall"));
    ended(-1);
    EXPECT_EQ(ends_[-1], 0) << "inside the call that asked for it";
    stopSound(stopped);
    stage.steps(2);
    EXPECT_EQ(ends_[stopped], 1);
    EXPECT_EQ(ends_[-1], 1);
    EXPECT_EQ(ends_[finished], 0);
    loaded();
    stage.steps(1200);
    EXPECT_EQ(ends_[finished], 1);
    EXPECT_EQ(ends_[loop], 0);
    stopSounds(SoundGroup::Effects);
    stage.steps(2);
    EXPECT_EQ(ends_, (std::map<int, int>{{-1, 1}, {finished, 1}, {stopped, 1}, {loop, 1}}));
    EXPECT_EQ(countSounds(SoundGroup::Effects), 0);
}

TEST_P(Sound, APausedGroupEndsLater) {
    const int id = ended(*playSound("city_click"));
    pauseSounds(SoundGroup::Effects, true);
    EXPECT_EQ(playSound("click_failure"), -1);
    stage.steps(100);
    EXPECT_EQ(ends_[id], 0);
    pauseSounds(SoundGroup::Effects, false);
    stage.steps(100);
    EXPECT_EQ(ends_[id], 1);
}

TEST_P(Sound, WhileNobodyLooksAllIsHeldAndWhatWasPausedStaysSo) {
    const int id = ended(*playSound("city_click"));
    pauseSounds(SoundGroup::Voice, true);
    holdSounds(true);
    stage.steps(100);
    EXPECT_EQ(ends_[id], 0);
    holdSounds(false);
    EXPECT_TRUE(isPaused(SoundGroup::Voice));
    stage.steps(100);
    EXPECT_EQ(ends_[id], 1);
}

TEST_P(Sound, MusicWaitsForItsVolumeAndTheLastOneAskedForPlays) {
    playMusic("mainCity");
    playMusic("worldMap");
    EXPECT_EQ(countSounds(SoundGroup::Music), 0) << "before its volume was ever set";
    setVolume(SoundGroup::Music, 0.5f);
    EXPECT_EQ(countSounds(SoundGroup::Music, "worldMap"), 1);
    playMusic("mainCity");
    EXPECT_EQ(countSounds(SoundGroup::Music, "worldMap"), 0);
    EXPECT_EQ(countSounds(SoundGroup::Music), 1);
    playSound("city_click");
    stage.steps(3);
    const int loudness = Mix_Volume(-1, -1);
    setVolume(SoundGroup::Music, 0);
    EXPECT_EQ(countSounds(SoundGroup::Music), 0);
    EXPECT_EQ(Mix_Volume(-1, -1), loudness) << "an effect isn't music";
    restartSound();
    EXPECT_EQ(countSounds(SoundGroup::Music), 0);
    setVolume(SoundGroup::Music, 1);
    EXPECT_EQ(countSounds(SoundGroup::Music, "mainCity"), 1);
}

TEST_P(Sound, TheMusicBeforeIsHeardUntilTheNextHasBeenMade) {
    setVolume(SoundGroup::Music, 1);
    const std::string before = playerFolder();
    setPlayerFolder(testing::TempDir());
    for (const bool isKept : {false, true}) {  // in memory; in a file that is read while it plays
        keepWork(isKept);
        playMusic("mainCity");
        stage.steps(30);
        playMusic("worldMap");
        EXPECT_EQ(Mix_PlayingMusic() != 0, std::string_view(GetParam()) == "dummy") << isKept;
        stopSounds(SoundGroup::Music);
        EXPECT_FALSE(Mix_PlayingMusic());
    }
    keepWork(false);
    removeFiles("pictures");
    setPlayerFolder(before);
}

TEST_P(Sound, MusicWhoseFileIsDamagedPlaysAllTheSameAndIsKeptAnew) {
    const std::string before = playerFolder();
    const std::string folder = testing::TempDir() + "damagedMusic" + GetParam();
    std::filesystem::create_directories(folder);
    setPlayerFolder(folder);
    keepWork(true);
    const auto plays = [&] {
        restartSound();
        setVolume(SoundGroup::Music, 1);
        playMusic("mainCity");
        stage.steps(30);
        return Mix_PlayingMusic() != 0;
    };
    const bool isHeard = plays();
    EXPECT_EQ(listFiles("pictures").size(), isHeard);
    for (const size_t length : {1, 2}) {  // zeros, as after a power cut; cut short
        for (const std::string& file : listFiles("pictures"))
            writeFile("pictures/" + file, std::string(readFile("pictures/" + file)->size() / length, '\0'));
        EXPECT_EQ(plays(), isHeard);
        EXPECT_EQ(plays(), isHeard);
        for (const std::string& file : listFiles("pictures")) EXPECT_TRUE(readFile("pictures/" + file)->starts_with("RIFF"));
    }
    stopSounds(SoundGroup::Music);
    keepWork(false);
    removeFiles("pictures");
    setPlayerFolder(before);
}

TEST_P(Sound, AGuardRefusesTheSameCueOnly) {
    EXPECT_GT(playSound("city_click").value_or(0), 0);
    EXPECT_GT(playSound("city_click").value_or(0), 0) << "no guard was asked for";
    EXPECT_GT(playSound("city_click", 0.05f).value_or(0), 0);
    EXPECT_EQ(playSound("city_click", 0.05f), -1);
    EXPECT_EQ(playSound("city_click"), -1);
    EXPECT_GT(playSound("click_failure", 0.05f).value_or(0), 0);
    stage.steps(4);
    EXPECT_GT(playSound("click_failure", 0.05f).value_or(0), 0);
}

TEST_P(Sound, TheFirstCueOfASheetBringsTheOthers) {
    playSound("gem_success");
    loaded();
    std::counting_semaphore<> goOn{0};
    std::atomic<int> held = 0;
    constexpr int workers = 3;
    for (int i = 0; i < workers; ++i)
        inBackground(
            stage.root().id(), [&] { ++held, goOn.acquire(); }, [] {});
    while (held < workers) std::this_thread::yield();  // from here on nothing more can be loaded
    awaitBackground(false);

    const int together = ended(*playSound("gem_inlay")), ofAnotherSheet = ended(*playSound("hunt_win"));
    stage.steps(120);
    EXPECT_EQ(ends_[together], 1);
    EXPECT_EQ(ends_[ofAnotherSheet], 0);
    goOn.release(workers);
    awaitBackground(true);
    loaded();
    stage.steps(120);
    EXPECT_EQ(ends_[ofAnotherSheet], 1);
}

TEST_P(Sound, MutedAndUnknownDiffer) {
    EXPECT_EQ(playSound("no such cue"), std::nullopt);
    EXPECT_EQ(playSound(""), std::nullopt);
    EXPECT_GT(playSound("city_click.mp3").value_or(0), 0) << "endings of names don't count";
    setVolume(SoundGroup::Effects, 0);
    EXPECT_EQ(playSound("city_click"), -1);
    setVolume(SoundGroup::Effects, 1);
    EXPECT_GT(playSound("city_click").value_or(0), 0);
}

TEST_P(Sound, AChangedTableIsHeard) {
    EXPECT_FALSE(hasSound("new_gong"));
    setPlayerFolder(testing::TempDir());
    writeFile("tables/sounds.csv", "name,group,instrument,notes,seconds,loudness,loop\nnew_gong,effects,metal,,1,0.3,\n");
    reloadTables();
    EXPECT_TRUE(hasSound("new_gong"));
    removeFiles("tables");
    setPlayerFolder("");
    reloadTables();
    EXPECT_FALSE(hasSound("new_gong"));
}

TEST(Tones, AreHeardNeverClippedAndLoopsJoin) {
    for (const char* instrument : {"pluck", "bell", "metal", "wood", "horn", "drum", "drums", "gust", "wind", "water", "birds", "tune"}) {
        for (const bool loop : {false, true}) {
            const auto samples = makeTone({.instrument = instrument, .seconds = 6, .loudness = 1, .loop = loop}, "name");
            int peak = 0, jump = 0;
            for (const int16_t sample : samples) peak = std::max(peak, std::abs(int(sample)));
            for (size_t i = 2; i < samples.size(); ++i) jump = std::max(jump, std::abs(samples[i] - samples[i - 2]));
            EXPECT_GT(peak, 3000) << instrument;
            EXPECT_LE(std::abs(samples.front() - samples[samples.size() - 2]), jump) << instrument;
            EXPECT_EQ(samples, makeTone({.instrument = instrument, .seconds = 6, .loudness = 1, .loop = loop}, "name"));
        }
    }
}
