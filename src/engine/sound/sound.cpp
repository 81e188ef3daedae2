#include "engine/sound/sound.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include "engine/dev/log.h"
#include "engine/loop/loop.h"
#include "engine/sound/tones.h"
#include "engine/store/files.h"
#include "engine/store/table.h"
#include "engine/text/language.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr int voices = 32;
constexpr float longTone = 0.2f;  // seconds; longer ones are made in the background
constexpr float defaultGuard = 0.1f;
constexpr size_t mostSamples = 4 << 20;  // bytes: 20 seconds
constexpr float loopsWait = 0.1f;        // so that a new scene is drawn before its music and its wind are made
constexpr float together = 0.05f;        // seconds within which equal effects are heard as one: they would add up, and clip

struct Cue {
    std::string name;
    SoundGroup group = SoundGroup::Effects;
    Tone tone;
    void read(const Cells& cells) {
        std::string kind = "effects";
        cells("group", kind);
        cells(NAMED(name, tone.instrument, tone.notes, tone.seconds, tone.loudness, tone.loop));
        group = kind == "music" ? SoundGroup::Music : kind == "voice" ? SoundGroup::Voice : SoundGroup::Effects;
    }
};

/// Cues whose names begin alike are heard together, so the first one brings the others.
struct Sheet {
    std::string begins, name;
    void read(const Cells& cells) { cells("begins", begins), cells("sheet", name); }
};
const Table<Sheet> sheets("cueSheets");
const Sheet* sheetOf(std::string_view cue) {
    const auto found = std::ranges::find_if(sheets.rows(), [&](const Sheet& sheet) { return cue.starts_with(sheet.begins); });
    return found == sheets.rows().end() ? nullptr : &*found;
}

/// The sound library's own complaints, a page of them where there is no device. SDL_GetError() says enough.
void hear(const char*, int, const char*, int, const char*, ...) {}
void hushComplaints() {
    static void* const library = SDL_LoadObject("libasound.so.2");  // stays loaded, or would forget it
    void* const setter = library ? SDL_LoadFunction(library, "snd_lib_error_set_handler") : nullptr;
    if (setter) reinterpret_cast<int (*)(decltype(&hear))>(setter)(hear);
}

/// The samples of one cue, which come a little later when they are read from a file or take long to make. Music is read while it plays.
struct Clip {
    std::vector<int16_t> samples;  // of music that couldn't be kept: a whole sound file
    std::unique_ptr<Mix_Chunk, void (*)(Mix_Chunk*)> chunk{nullptr, Mix_FreeChunk};
    std::unique_ptr<Mix_Music, void (*)(Mix_Music*)> music{nullptr, Mix_FreeMusic};
    float seconds = 0;
    bool isMusic = false, ready = false;
    uint64_t askedAt = 0;  // step
};

/// One sound from its start to its end. Its length is counted in steps, so it ends without a device too.
struct Playing : Object {
    int number = 0, channel = -1;  // of music none
    SoundGroup group = SoundGroup::Effects;
    std::string cue;
    bool loop = false, begun = false;
    uint64_t begunAt = 0;  // step
    std::shared_ptr<Clip> clip;
    std::vector<TimerId> ends;
};

struct Group {
    std::optional<float> volume;
    bool paused = false;
};

std::string stemOf(std::string_view path) {
    path.remove_prefix(path.rfind('/') + 1);
    return std::string(path.substr(0, path.rfind('.')));
}

class Mixer {
public:
    Group& group(SoundGroup which) { return groups_[int(which)]; }

    float loudness(SoundGroup which) { return group(which).volume.value_or(which == SoundGroup::Music ? 0.f : 0.8f); }

    const Cue* cue(std::string_view name) {
        readCues();
        const auto found = cues_.find(stemOf(name));
        return found == cues_.end() ? nullptr : &found->second;
    }

    int start(const Cue& cue, bool loop) {
        const Ref<Playing> sound = create<Playing>();
        sound->number = ++lastNumber_;
        sound->group = cue.group;
        sound->cue = cue.name;
        sound->loop = loop;
        sound->clip = clip(cue);
        if (cue.group == SoundGroup::Music)  // the one before is not kept, also when it is still being made
            std::erase_if(clips_, [&](const auto& each) { return each.second->isMusic && each.second != sound->clip; });
        playing_.push_back(sound);
        if (sound->clip->ready) begin(*sound);
        if (const Sheet* sheet = sheetOf(cue.name)) load(sheet->name);
        return sound->number;
    }

    int startFile(const std::string& path) {
        readCues();
        files_[path] = {path};
        const int number = start(Cue{.name = path, .group = SoundGroup::Voice}, false);
        clips_.erase(path);  // megabytes that are seldom heard again
        return number;
    }

    /// Without a cut the device goes on: it is a little behind, and music is heard until the next begins.
    void end(int id, bool isCut = true) {
        const auto found = std::find_if(playing_.begin(), playing_.end(), [&](const auto& sound) { return sound->number == id; });
        if (found == playing_.end()) return;
        const Ref<Playing> sound = *found;
        playing_.erase(found);
        scheduler().cancelAll(sound->id());
        if (isCut && sound->channel >= 0) Mix_HaltChannel(sound->channel);
        if (isCut && isStream(*sound)) Mix_HaltMusic(), streamed_.reset();
        for (const TimerId waiting : sound->ends) scheduler().ready(waiting);
    }

    void pause(SoundGroup which, bool paused) {
        group(which).paused = paused;
        for (const auto& sound : playing_)
            if (sound->group == which) pause(*sound, isHeld(which));
    }

    void hold(bool all) {
        holdsAll_ = all;
        for (const auto& sound : playing_) pause(*sound, isHeld(sound->group));
    }

    void setVolume(SoundGroup which, float volume) {
        group(which).volume = volume;
        for (const auto& sound : playing_)
            if (sound->group == which && sound->channel >= 0) Mix_Volume(sound->channel, int(volume * MIX_MAX_VOLUME));
        if (which == SoundGroup::Music && device_ == Device::Open) Mix_VolumeMusic(int(volume * MIX_MAX_VOLUME));
    }

    std::vector<Ref<Playing>> playing(SoundGroup which) const {
        std::vector<Ref<Playing>> found;
        std::copy_if(playing_.begin(), playing_.end(), std::back_inserter(found), [&](const auto& sound) { return sound->group == which; });
        return found;
    }
    Playing* playing(int id) const {
        for (const auto& sound : playing_)
            if (sound->number == id) return sound.get();
        return nullptr;
    }

    /// All but music and other loops, which are long and come when they are played.
    void load(std::string_view sheet) {
        readCues();
        if (!loaded_.insert(std::string(sheet)).second) return;
        for (const auto& [name, cue] : cues_)
            if (isOn(name, sheet) && !cue.tone.loop && cue.group != SoundGroup::Music) clip(cue);
    }
    void unload(std::string_view sheet) {
        if (const auto known = loaded_.find(sheet); known != loaded_.end()) loaded_.erase(known);
        for (const auto& [name, cue] : cues_)
            if (isOn(name, sheet)) clips_.erase(clipOf(name));
    }
    bool isLoaded(std::string_view sheet) const { return loaded_.contains(sheet); }

    void restart() {
        while (!playing_.empty()) end(playing_.back()->number);
        streamed_.reset();
        clips_.clear();
        loaded_.clear();
        groups_ = {};
        read_ = -1;
        if (device_ == Device::Open) Mix_CloseAudio(), SDL_QuitSubSystem(SDL_INIT_AUDIO);
        device_ = Device::Unknown;
    }

    std::string music;  // the last one asked for
    bool musicLoops = true;
    std::string guarded;
    uint64_t guardedAt = 0;  // step

private:
    enum class Device { Unknown, Open, None };

    /// Again when tables were changed. What plays keeps its clip.
    void readCues() {
        if (std::exchange(read_, tableGeneration()) == tableGeneration()) return;
        cues_.clear(), files_.clear(), clips_.clear();
        for (const std::string ending : {".ogg", ".wav", ".mp3"})
            for (std::string& path : resourceFiles("sounds", ending)) files_[stemOf(path)].push_back(std::move(path));
        for (const auto& [name, paths] : files_) cues_[name].name = name;
        static const Table<Cue> table("sounds");
        for (const Cue& cue : table.rows()) cues_[cue.name] = cue;
    }

    /// The file with a cue's name in the language's folder, else the English one, else any.
    std::string file(const std::string& name) const {
        const auto found = files_.find(name);
        if (found == files_.end()) return {};
        for (const std::string& folder : {"/" + language() + "/", std::string("/en/")})
            for (const std::string& path : found->second)
                if (path.find(folder) != path.npos) return path;
        return found->second.front();
    }

    bool open() {
        if (device_ != Device::Unknown) return device_ == Device::Open;
        device_ = Device::None;
        hushComplaints();
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 || Mix_OpenAudioDevice(soundRate, AUDIO_S16SYS, 2, 2048, nullptr, 0) != 0) {
            log(LogLevel::Warning, "sound", std::string("no sound device: ") + SDL_GetError());
            return false;
        }
        Mix_AllocateChannels(voices);
        device_ = Device::Open;
        return true;
    }

    static bool isOn(std::string_view cue, std::string_view sheet) {
        const Sheet* its = sheetOf(cue);
        return its && its->name == sheet;
    }

    std::string clipOf(const std::string& cue) const {
        const std::string path = file(cue);
        return path.empty() ? cue : path;
    }
    bool isHeld(SoundGroup which) { return holdsAll_ || group(which).paused; }

    /// Forgets effects that nobody hears, the longest unasked first, until there is room for new ones. They are made again when asked for.
    void forgetClips() {
        size_t kept = 0;
        std::vector<std::pair<uint64_t, std::string>> idle;
        for (const auto& [name, clip] : clips_) {
            if (clip->isMusic) continue;
            kept += clip->samples.size() * sizeof clip->samples[0];
            if (clip.use_count() == 1) idle.emplace_back(clip->askedAt, name);
        }
        std::ranges::sort(idle);
        for (auto next = idle.begin(); next != idle.end() && kept > mostSamples; ++next) {
            const auto oldest = clips_.find(next->second);
            kept -= oldest->second->samples.size() * sizeof oldest->second->samples[0];
            clips_.erase(oldest);
        }
    }

    std::shared_ptr<Clip> clip(const Cue& cue) {
        const std::string path = file(cue.name), name = clipOf(cue.name);
        if (!clips_.contains(name)) forgetClips();
        std::shared_ptr<Clip>& clip = clips_[name];
        if (clip) return clip->askedAt = stepCount(), clip;
        clip = std::make_shared<Clip>();
        clip->askedAt = stepCount();
        if (path.empty() && cue.tone.seconds <= longTone) {
            clip->samples = makeTone(cue.tone, cue.name);
            clip->seconds = lengthOf(clip->samples);
            clip->ready = true;
            return clip;
        }
        const bool device = open(), isMusic = cue.group == SoundGroup::Music, isFile = device && !path.empty();
        const auto made = std::make_shared<Clip>();
        clip->isMusic = made->isMusic = isMusic;
        const auto make = [=, this, tone = cue.tone, name = cue.name] {
            inBackground(
                ownerKey("sound"),
                [=] {
                    if (isMusic && isFile) return openMusic(*made, path);
                    if (isMusic && device && !areTonesSkipped()) makeMusic(*made, tone, name);
                    if (isMusic) return void(made->seconds = tone.seconds);
                    made->samples = isFile ? readSamples(path) : makeTone(tone, name);
                    made->seconds = lengthOf(made->samples);
                },
                [this, made, clip] {
                    made->askedAt = stepCount(), made->ready = true;
                    *clip = std::move(*made);
                    for (const auto& sound : std::vector(playing_))
                        if (sound->clip == clip && !sound->begun) begin(*sound);
                },
                isMusic);
        };
        if (cue.tone.loop) scheduler().once(ownerKey("sound"), loopsWait, make);
        else make();
        return clip;
    }

    static float lengthOf(const std::vector<int16_t>& samples) { return float(samples.size()) / 2 / soundRate; }

    static void openMusic(Clip& clip, const std::string& path) {
        clip.music.reset(Mix_LoadMUS(findFile(path).c_str()));
        if (clip.music) clip.seconds = std::max(0.f, float(Mix_MusicDuration(clip.music.get())));
        else logOnce(LogLevel::Error, "sound", path + ": " + Mix_GetError());
    }

    /// On another thread. It is read while it plays, too, unless the disk has no room for it.
    static void makeMusic(Clip& clip, const Tone& tone, const std::string& name) {
        if (const std::string kept = keptMusic(tone, name); !kept.empty()) {
            openMusic(clip, kept);
            if (clip.music) return;
            removeFiles(kept);  // damaged: the next start makes it anew
        }
        clip.samples = toFile(makeTone(tone, name));
        clip.music.reset(Mix_LoadMUS_RW(SDL_RWFromConstMem(clip.samples.data(), int(clip.samples.size() * 2)), 1));
    }

    /// On another thread. A file that can't be read is silent for a moment.
    static std::vector<int16_t> readSamples(const std::string& path) {
        Mix_Chunk* chunk = Mix_LoadWAV(findFile(path).c_str());
        std::vector<int16_t> samples(soundRate / 10);
        if (chunk) {
            samples.resize(chunk->alen / 2);
            std::memcpy(samples.data(), chunk->abuf, samples.size() * 2);
            Mix_FreeChunk(chunk);
        } else {
            logOnce(LogLevel::Error, "sound", path + ": " + Mix_GetError());
        }
        return samples;
    }

    /// Another sound of its cue has a voice already.
    bool hasJustBegun(const Playing& sound) const {
        return std::ranges::any_of(playing_, [&](const auto& other) {
            return other->channel >= 0 && other->clip == sound.clip && float(stepCount() - other->begunAt) * stepSeconds < together;
        });
    }

    void begin(Playing& sound) {
        sound.begun = true;
        sound.begunAt = stepCount();
        Clip& clip = *sound.clip;
        if (open() && sound.group == SoundGroup::Music) {
            Mix_VolumeMusic(int(loudness(sound.group) * MIX_MAX_VOLUME));
            if (clip.music) Mix_PlayMusic(clip.music.get(), sound.loop ? -1 : 1);
            else Mix_HaltMusic();
            streamed_ = sound.clip;
        } else if (open()) {
            if (!clip.chunk)
                clip.chunk.reset(Mix_QuickLoad_RAW(reinterpret_cast<Uint8*>(clip.samples.data()), Uint32(clip.samples.size() * 2)));
            sound.channel = hasJustBegun(sound) ? -1 : freeChannel();
            if (sound.channel >= 0) {
                Mix_Volume(sound.channel, int(loudness(sound.group) * MIX_MAX_VOLUME));
                Mix_PlayChannel(sound.channel, clip.chunk.get(), sound.loop ? -1 : 0);
            }
        }
        if (!sound.loop) scheduler().once(sound.id(), clip.seconds, [this, id = sound.number] { end(id, false); });
        if (isHeld(sound.group)) pause(sound, true);
    }

    /// -1: all voices are taken. The device may be done with a sound before its steps are, or after: then another one is better.
    int freeChannel() const {
        std::array<bool, voices> taken{};
        for (const auto& sound : playing_)
            if (sound->channel >= 0) taken[size_t(sound->channel)] = true;
        int free = -1;
        for (int channel = voices - 1; channel >= 0; --channel)
            if (!taken[size_t(channel)] && (free < 0 || Mix_Playing(free) || !Mix_Playing(channel))) free = channel;
        return free;
    }

    bool isStream(const Playing& sound) const { return device_ == Device::Open && sound.group == SoundGroup::Music; }

    void pause(Playing& sound, bool paused) {
        scheduler().pause(sound.id(), paused);
        if (isStream(sound)) paused ? Mix_PauseMusic() : Mix_ResumeMusic();
        if (sound.channel >= 0) paused ? Mix_Pause(sound.channel) : Mix_Resume(sound.channel);
    }

    std::array<Group, 3> groups_;
    std::map<std::string, Cue, std::less<>> cues_;
    std::map<std::string, std::vector<std::string>> files_;
    std::map<std::string, std::shared_ptr<Clip>> clips_;
    std::set<std::string, std::less<>> loaded_;  // sheets
    std::vector<Ref<Playing>> playing_;
    std::shared_ptr<Clip> streamed_;  // the music that the device plays
    Device device_ = Device::Unknown;
    bool holdsAll_ = false;
    int read_ = -1;  // the generation of tables that the cues are from
    int lastNumber_ = 0;
};
Mixer& mixer() {
    static Mixer& mixer = *new Mixer;  // sounds may still end while the program does
    return mixer;
}

/// The one before is heard until this one has been made.
void startMusic() {
    if (volume(SoundGroup::Music) <= 0 || mixer().music.empty()) return stopSounds(SoundGroup::Music);
    const Cue* cue = mixer().cue(mixer().music);
    for (const auto& sound : mixer().playing(SoundGroup::Music)) mixer().end(sound->number, !cue);
    if (cue) mixer().start(*cue, mixer().musicLoops);
    else logOnce(LogLevel::Warning, "sound", "unknown music " + mixer().music);
}

/// The same cue again so soon? Only a call with a guard of its own starts the time anew; one without ends it.
bool refusedByGuard(std::string_view cue, std::optional<float> guard) {
    const uint64_t now = stepCount();
    if (mixer().guarded == cue && float(now - mixer().guardedAt) * stepSeconds <= guard.value_or(defaultGuard)) return true;
    mixer().guarded = guard ? cue : "";
    mixer().guardedAt = now;
    return false;
}
}  // namespace

std::optional<int> playSound(std::string_view name, std::optional<float> guard) {
    if (name.empty()) return {};
    if (volume(SoundGroup::Effects) <= 0 || refusedByGuard(name, guard)) return -1;
    const Cue* cue = mixer().cue(name);
    if (!cue) {
        logOnce(LogLevel::Warning, "sound", "unknown cue " + std::string(name));
        return {};
    }
    if (volume(cue->group) <= 0 || isPaused(cue->group)) return -1;
    return mixer().start(*cue, cue->tone.loop);
}

int playVoiceFile(const std::string& path) { return mixer().startFile(path); }

void playMusic(std::string_view cue, bool loop) {
    mixer().music = cue;
    mixer().musicLoops = loop;
    startMusic();
}

void stopSound(int id) { mixer().end(id); }
void stopSounds(SoundGroup group) {
    for (const auto& sound : mixer().playing(group)) mixer().end(sound->number);
}
void pauseSounds(SoundGroup group, bool paused) { mixer().pause(group, paused); }
void holdSounds(bool hold) { mixer().hold(hold); }

void setVolume(SoundGroup group, float from0to1) {
    const float before = volume(group), after = from0to1 > 0 ? std::min(from0to1, 1.f) : 0;
    mixer().setVolume(group, after);
    if (group != SoundGroup::Music) return;
    if (after == 0) stopSounds(group);
    else if (before == 0) startMusic();
}
float volume(SoundGroup group) { return mixer().loudness(group); }

bool hasSound(std::string_view cue) { return mixer().cue(cue); }
std::optional<SoundGroup> groupOfSound(std::string_view cue) {
    const Cue* known = mixer().cue(cue);
    return known ? std::optional(known->group) : std::nullopt;
}
std::string_view sheetOfSound(std::string_view cue) {
    const Sheet* sheet = sheetOf(cue);
    return sheet ? std::string_view(sheet->name) : std::string_view();
}
void loadSheet(std::string_view sheet) { mixer().load(sheet); }
void freeSheet(std::string_view sheet) { mixer().unload(sheet); }
bool isSheetLoaded(std::string_view sheet) { return mixer().isLoaded(sheet); }
bool isPaused(SoundGroup group) { return mixer().group(group).paused; }
int countSounds(SoundGroup group, std::string_view cue) {
    const auto playing = mixer().playing(group);
    return int(std::count_if(playing.begin(), playing.end(), [&](const auto& sound) { return cue.empty() || sound->cue == cue; }));
}

std::optional<int> newestSound(SoundGroup group) {
    const auto playing = mixer().playing(group);
    return playing.empty() ? std::nullopt : std::optional(playing.back()->number);
}

void onSoundEnd(int id, OwnerId owner, Fn<> fn) {
    const TimerId waiting = scheduler().await(owner, std::move(fn));
    if (Playing* sound = mixer().playing(id)) sound->ends.push_back(waiting);
    else scheduler().ready(waiting);
}

void restartSound() { mixer().restart(); }
}  // namespace engine
