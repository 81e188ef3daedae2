#include "engine/phone/voice.h"

#include <SDL.h>

#include "engine/loop/loop.h"
#include "engine/phone/phone.h"
#include "engine/sound/sound.h"
#include "engine/sound/tones.h"
#include "engine/store/files.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr int rate = 16000;  // samples in a second, one channel of 16 bits
constexpr float longest = 60, tick = 0.1f;
constexpr size_t headerSize = 44;

const OwnerId recorder = ownerKey("voice recorder"), player = ownerKey("voice player");

/// Names come from other players too: nothing but letters, digits and "-" gets into a path.
std::optional<std::string> fileOf(const std::string& clip) {
    const bool sound = !clip.empty() && clip.size() <= 64 &&
                       std::all_of(clip.begin(), clip.end(), [](unsigned char c) { return (c < 128 && std::isalnum(c)) || c == '-'; });
    if (!sound) return {};
    return "voice/" + clip + ".wav";
}

std::string toWave(const std::vector<int16_t>& samples) {
    std::string bytes;
    const auto number = [&](uint32_t value, int size) {
        for (int i = 0; i < size; ++i) bytes += char(value >> (8 * i));
    };
    const auto length = uint32_t(samples.size() * 2);
    bytes += "RIFF", number(length + headerSize - 8, 4), bytes += "WAVEfmt ";
    number(16, 4), number(1, 2), number(1, 2), number(rate, 4), number(rate * 2, 4), number(2, 2), number(16, 2);
    bytes += "data", number(length, 4);
    for (const int16_t sample : samples) number(uint16_t(sample), 2);
    return bytes;
}

float lengthOf(const std::string& clip) {
    const auto file = fileOf(clip);
    const auto bytes = file ? readFile(*file) : std::nullopt;
    return bytes && bytes->size() > headerSize ? float(bytes->size() - headerSize) / 2 / rate : 0;
}

/// Stands in where there is no microphone, or for what another player said.
std::vector<int16_t> madeVoice(const std::string& name, float seconds) {
    const std::vector<int16_t> stereo = makeTone({.instrument = "pluck", .seconds = seconds}, name);
    std::vector<int16_t> voice(size_t(seconds * rate));
    for (size_t i = 0; i < voice.size() && i * 6 < stereo.size(); ++i) voice[i] = stereo[i * 6];
    return voice;
}
static_assert(soundRate == rate * 3);

double decibels(std::span<const int16_t> samples) {
    double sum = 1;
    for (const int16_t sample : samples) sum += double(sample) * sample;
    return samples.empty() ? 0 : std::max(0.0, 10 * std::log10(sum / double(samples.size())));
}

/// In a later step, as from a phone.
void report(const char* name, const Value& record) {
    postToLoop([name, record] { callFromPhone(name, record.text() ? *record.text() : record.json()); });
}
}  // namespace

std::optional<Value> VoiceClips::answer(std::string_view method, const Value& arguments) {
    const std::string clip = arguments.value("clip", "");
    if (method == "record") return record();
    if (method == "length") return double(lengthOf(clip));
    if (method == "loseNext") isNextLost_ = true;
    else if (method == "stop" || method == "cancel") endRecording(method == "stop");
    else if ((method == "upload" || method == "fetch") && std::exchange(isNextLost_, false)) return true;
    else if (method == "upload") upload(clip);
    else if (method == "fetch") fetch(clip);
    else if (method == "play") play(clip);
    else if (method == "stopPlay") endPlaying();
    else return {};
    return true;
}

bool VoiceClips::record() {
    if (recording_) return false;
    recording_ = true;
    recorded_ = 0;
    samples_.clear();
    const SDL_AudioSpec wanted{.freq = rate, .format = AUDIO_S16SYS, .channels = 1, .samples = 1024};
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) microphone_ = SDL_OpenAudioDevice(nullptr, 1, &wanted, nullptr, 0);
    if (microphone_) SDL_PauseAudioDevice(microphone_, 0);
    scheduler().every(recorder, tick, [this](float seconds) { listen(seconds); });
    return true;
}

void VoiceClips::listen(float seconds) {
    recorded_ += seconds;
    const size_t before = samples_.size();
    if (microphone_) {
        samples_.resize(before + SDL_GetQueuedAudioSize(microphone_) / 2);
        SDL_DequeueAudio(microphone_, samples_.data() + before, uint32_t(samples_.size() - before) * 2);
    }
    callFromPhone("voiceCapture", Value{{"decibel", decibels(std::span(samples_).subspan(before))}, {"seconds", double(recorded_)}}.json());
    if (recorded_ >= longest) endRecording(true);
}

void VoiceClips::endRecording(bool keep) {
    if (!recording_) {
        if (keep) report("voiceRecorded", "");
        return;
    }
    recording_ = false;
    scheduler().cancelAll(recorder);
    if (microphone_) SDL_CloseAudioDevice(std::exchange(microphone_, 0));
    report("voiceCapture", {{"decibel", -1}, {"seconds", double(recorded_)}});
    if (!keep) return;
    const float seconds = std::min(recorded_, longest);
    const std::string clip = std::to_string(int64_t(wallSeconds() * 1000));
    const bool silent = std::all_of(samples_.begin(), samples_.end(), [](int16_t sample) { return sample == 0; });
    if (silent) samples_ = madeVoice(clip, seconds);
    samples_.resize(std::min(samples_.size(), size_t(longest * rate)));
    const bool kept = seconds > 0 && writeFile(*fileOf(clip), toWave(samples_));
    report("voiceRecorded", kept ? clip : "");
}

/// There is no server for clips here: what was sent lies beside the others, under the name that everybody is told.
void VoiceClips::upload(const std::string& clip) {
    const auto file = fileOf(clip);
    const auto bytes = file ? readFile(*file) : std::nullopt;
    const std::string remote = bytes ? "r" + md5(*bytes) : "";
    const bool done = bytes && writeFile(*fileOf(remote), *bytes);
    report("voiceUploaded", {{"done", done}, {"clip", clip}, {"remote", done ? remote : ""}});
}

void VoiceClips::fetch(const std::string& remote) {
    const auto file = fileOf(remote);
    const float madeSeconds = 2 + float(remote.size() % 4);
    const bool done = file && (!findFile(*file).empty() || writeFile(*file, toWave(madeVoice(remote, madeSeconds))));
    report("voiceFetched", {{"done", done}, {"clip", done ? remote : ""}, {"remote", remote}});
}

void VoiceClips::play(const std::string& clip) {
    const bool again = playing_ == clip;
    endPlaying();
    const auto file = fileOf(clip);
    if (again || !file) return;
    playing_ = clip;
    played_ = 0;
    if (findFile(*file).empty()) return endPlaying();
    sound_ = playVoiceFile(*file);
    scheduler().every(player, tick, [this, clip](float seconds) {
        played_ += seconds;
        callFromPhone("voicePlaying", Value{{"clip", clip}, {"decibel", 40}, {"seconds", double(played_)}}.json());
    });
    onSoundEnd(sound_, ownerKey("voice"), [this, sound = sound_] {
        if (sound == sound_) endPlaying();
    });
}

void VoiceClips::endPlaying() {
    if (playing_.empty()) return;
    scheduler().cancelAll(player);
    report("voicePlaying", {{"clip", std::exchange(playing_, "")}, {"decibel", -1}, {"seconds", double(played_)}});
    stopSound(std::exchange(sound_, 0));
}
}  // namespace engine
