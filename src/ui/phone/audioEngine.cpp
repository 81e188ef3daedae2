#include "ui/phone/audioEngine.h"

#include <fmt/format.h>

#include "base/constants/criwareAdxDef.h"
#include "base/constants/gameDefines.h"
#include "base/lists.h"
#include "base/settings.h"
#include "engine/dev/log.h"
#include "engine/store/table.h"
#include "engine/text/language.h"

using engine::SoundGroup;

// --- By kind, and in sheets

namespace criAdxAux {
namespace {
constexpr SoundGroup allTypes[] = {SoundGroup::Music, SoundGroup::Effects, SoundGroup::Voice};
std::array<Sheets, 4> allLists() {
    using namespace gCriwareAdxDef;
    return {Sheets(CommonAcb), Sheets(MainAcb), Sheets(BattleAcb), Sheets(LanguageAcb)};
}

struct SelectorLabel {
    std::string sheet, selector, label, cue;
    COLUMNS(sheet, selector, label, cue)
};
const engine::Table<SelectorLabel> selectors("soundSelectors");

/// Forgotten at each new start.
struct {
    std::map<std::string, std::optional<int>> selectorInfo;  // what each selector played last
    std::string curLanguage;                                 // folder of the voices that are loaded
} musicRecord;

std::set<std::string, std::less<>> configuredSheets() {
    std::set<std::string, std::less<>> sheets;
    engine::readTable("cueSheets", [&](const engine::Cells& cells, std::string_view) {
        std::string sheet;
        cells("sheet", sheet);
        sheets.insert(sheet);
    });
    return sheets;
}
}  // namespace

void init() {
    engine::restartSound();
    musicRecord = {};
    for (const std::string& sheet : checkAcbConfig())
        engine::log(engine::LogLevel::Warning, "sound", fmt::format("sheet {} has no cues, or stands in no list", sheet));
    loadAcbList(gCriwareAdxDef::CommonAcb);
    loadLanguageAcb();
}
void loadLanguageAcb() {
    const std::string_view folder = gCriwareAdxDef::LanguagePath(engine::language());
    if (folder == musicRecord.curLanguage) return;
    if (!musicRecord.curLanguage.empty()) unloadAcbList(gCriwareAdxDef::LanguageAcb);
    musicRecord.curLanguage = folder;
    loadAcbList(gCriwareAdxDef::LanguageAcb);
}
void loadAcbList(Sheets sheets) { std::ranges::for_each(sheets, preloadAcb); }
void unloadAcbList(Sheets sheets) { std::ranges::for_each(sheets, engine::freeSheet); }
void preloadAcb(std::string_view sheet) {
    if (isLoadedAcb(sheet)) return;
    if (configuredSheets().contains(sheet)) engine::loadSheet(sheet);
    else engine::log(engine::LogLevel::Warning, "sound", fmt::format("there is no sheet {}", sheet));
}
void preloadName(std::string_view cue) {
    if (const std::string_view sheet = engine::sheetOfSound(cue); !sheet.empty()) preloadAcb(sheet);
}
bool isLoadedAcb(std::string_view sheet) { return engine::isSheetLoaded(sheet); }
void initBatle() {
    unloadAcbList(gCriwareAdxDef::MainAcb);
    loadAcbList(gCriwareAdxDef::BattleAcb);
}
void quitBattle() {
    stopAll();
    unloadAcbList(gCriwareAdxDef::BattleAcb);
    loadAcbList(gCriwareAdxDef::MainAcb);
}
void freeAudio() { std::ranges::for_each(allLists(), unloadAcbList); }
std::vector<std::string> checkAcbConfig() {
    std::set<std::string, std::less<>> listed;
    for (const Sheets sheets : allLists()) listed.insert(sheets.begin(), sheets.end());
    std::vector<std::string> strays;
    std::ranges::set_symmetric_difference(listed, configuredSheets(), std::back_inserter(strays));
    return strays;
}

std::optional<int> switchSelector(std::string_view sheet, std::string_view selector, std::string_view label) {
    const auto* wanted = findIf(selectors.rows(), [&](const SelectorLabel& each) {
        return each.sheet == sheet && each.selector == selector && each.label == label;
    });
    if (!wanted) {
        engine::log(engine::LogLevel::Warning, "sound", fmt::format("selector {}/{} has no {}", sheet, selector, label));
        return {};
    }
    const bool isMusic = engine::groupOfSound(wanted->cue) == SoundGroup::Music;
    if (isMusic && getMusicPlayingCount(wanted->cue)) return {};
    std::optional<int>& last = musicRecord.selectorInfo[wanted->selector];
    if (last) engine::stopSound(*last);
    return last = isMusic ? AudioEngine::playMusic(wanted->cue) : AudioEngine::playEffect(wanted->cue);
}

int getPlayerStatus(MusicType type) {
    return engine::countSounds(type) ? gCriwareAdxDef::PlayerStatus::PLAYING : gCriwareAdxDef::PlayerStatus::STOP;
}
int getMusicPlayingCount(std::string_view cue) {
    int count = 0;
    for (const SoundGroup type : allTypes) count += engine::countSounds(type, cue);
    return count;
}
bool isPause(MusicType type) { return engine::isPaused(type); }
void stopLastMusic(MusicType type) {
    if (const auto newest = engine::newestSound(type)) engine::stopSound(*newest);
}
void pauseMusicType(MusicType type) { engine::pauseSounds(type, true); }
void restoreMusicType(MusicType type) { engine::pauseSounds(type, false); }
void stopMusicType(MusicType type) { engine::stopSounds(type); }

double parseVolumePercent(MusicType type, double percent) {
    const auto& control = gCriwareAdxDef::VolumeInfo[int(type)];
    return control.lowest + (control.highest - control.lowest) * percent / 100;
}
double parseVolumeValue(MusicType type, double value) {
    const auto& control = gCriwareAdxDef::VolumeInfo[int(type)];
    return (value - control.lowest) / (control.highest - control.lowest) * 100;
}
void setVolumePercentMusicType(MusicType type, double percent) { engine::setVolume(type, float(parseVolumePercent(type, percent))); }
int getVolumePercentMusicType(MusicType type) { return int(std::lround(parseVolumeValue(type, engine::volume(type)))); }
void resetVolumeMusicType(MusicType type) {
    setVolumePercentMusicType(type, parseVolumeValue(type, gCriwareAdxDef::VolumeInfo[int(type)].defaultValue));
}

void pauseAll() { std::ranges::for_each(allTypes, pauseMusicType); }
void restoreAll() { std::ranges::for_each(allTypes, restoreMusicType); }
void stopAll() { std::ranges::for_each(allTypes, stopMusicType); }
void setAllVolumePercent(double percent) {
    for (const SoundGroup type : allTypes) setVolumePercentMusicType(type, percent);
}
}  // namespace criAdxAux

// --- As the screens use it

namespace AudioEngine {
/// Whole per cent, so that what is read is what was set.
static double wholePercent(float volume) { return std::floor(double(std::clamp(volume, 0.f, 1.f)) * 100 + 1e-3); }

void init() {
    criAdxAux::init();
    useChosenVolumes();
}
void useChosenVolumes() {
    setMusicVolume(VeskDConfigGet(Config::GameOptionsView_musicVolume).value_or(1));
    setEffectsVolume(VeskDConfigGet(Config::GameOptionsView_soundVolume).value_or(1));
}
void preloadMusic(std::string_view name) { criAdxAux::preloadName(name); }
void preloadEffect(std::string_view name) { criAdxAux::preloadName(name); }
std::optional<int> playMusic(std::string_view name, bool isLoop) {
    engine::playMusic(name, isLoop);
    return engine::newestSound(SoundGroup::Music);
}
void stopMusic() { criAdxAux::stopMusicType(SoundGroup::Music); }
void pauseMusic() { criAdxAux::pauseMusicType(SoundGroup::Music); }
void resumeMusic() { criAdxAux::restoreMusicType(SoundGroup::Music); }
bool isMusicPlaying() { return engine::countSounds(SoundGroup::Music) > 0 && !criAdxAux::isPause(SoundGroup::Music); }
void setMusicVolume(float volume) { criAdxAux::setVolumePercentMusicType(SoundGroup::Music, wholePercent(volume)); }
int getMusicVolume() { return criAdxAux::getVolumePercentMusicType(SoundGroup::Music); }

std::optional<int> playEffect(std::string_view name, std::optional<float> delay, std::optional<int> tag3D) {
    if (gIsGameSoundEffectMuted) return -1;
    if (tag3D && engine::hasSound(name)) return 0;
    return engine::playSound(name, delay);
}
void stopEffect(int id) { engine::stopSound(id); }
void pauseAllEffects() {
    for (const SoundGroup type : {SoundGroup::Effects, SoundGroup::Voice}) criAdxAux::pauseMusicType(type);
}
void resumeAllEffects() {
    for (const SoundGroup type : {SoundGroup::Effects, SoundGroup::Voice}) criAdxAux::restoreMusicType(type);
}
void stopAllEffects() {
    for (const SoundGroup type : {SoundGroup::Effects, SoundGroup::Voice}) criAdxAux::stopMusicType(type);
}
void setEffectsVolume(float volume) {
    gIsGameSoundEffectMuted = volume <= 0;
    criAdxAux::setVolumePercentMusicType(SoundGroup::Effects, wholePercent(volume));
}
int getEffectsVolume() { return criAdxAux::getVolumePercentMusicType(SoundGroup::Effects); }
bool checkEffectFileExist(std::string_view name) { return engine::hasSound(name); }
}  // namespace AudioEngine
