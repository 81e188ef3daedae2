/*
 * Computes sounds and music from a description instead of loading recordings. makeTone() seeds a
 * Dice with the name, perform() picks the instrument and lays its sounds into a Track of mono
 * floats, and makeTone() then adds echoes, limits the level and gives stereo 16-bit samples.
 * Instruments add to what the track already holds, so sounds may overlap. One Dice serves the
 * whole performance, so a draw that is added, dropped or moved changes what comes after it.
 * keptMusic() passes the same samples through toFile() at half the rate and hands them to
 * keptFile().
 */
#include "engine/sound/tones.h"

#include <fmt/format.h>

#include <complex>
#include <cstring>
#include <numbers>

#include "engine/object/types.h"
#include "engine/store/keptWork.h"

namespace engine {
namespace {
constexpr float turn = 2 * std::numbers::pi_v<float>;
constexpr float lowestDrum = 155;  // hertz; lower ones are lost on a phone

/// Small and the same everywhere, unlike the library's distributions.
struct Dice {
    uint32_t state;
    explicit Dice(std::string_view name) : state(2166136261u) {
        // FNV-1a over the bytes of the name, so the name alone decides the sequence.
        for (const char c : name) state = (state ^ uint8_t(c)) * 16777619u;
    }
    // An xorshift generator: the new state is also the result, so each call depends on all calls
    // before it.
    uint32_t next() {
        state ^= state << 13, state ^= state >> 17, state ^= state << 5;
        return state;
    }
    int below(int limit) { return int(next() % uint32_t(limit)); }
    // Keeps the upper 24 bits, which a float holds exactly: 0 to 16777215 over 8388608 is 0 to
    // just below 2, and less one it is -1 to just below 1.
    float signedUnit() { return float(next() >> 8) / float(1 << 23) - 1; }
};

/// Steps of the hijaz mode on D, the city's own; 7 is the octave.
float frequency(int step) {
    static constexpr int semitones[] = {0, 1, 4, 5, 7, 8, 10};
    // Division cuts toward zero, so negative steps are moved down by 6 first: step -1 gives -7 / 7
    // = -1 and index 6, ten semitones above the lower D. A plain -1 / 7 would give octave 0 and
    // index -1.
    const int octave = step >= 0 ? step / 7 : (step - 6) / 7;
    return 293.66f * std::exp2(float(octave) + float(semitones[step - octave * 7]) / 12);
}

/// What is written beyond the end goes on at the start of a loop, else it is lost.
class Track {
public:
    // At least one sample, or the remainder in add() would divide by zero.
    Track(float seconds, bool loop) : samples_(std::max(1, int(seconds * soundRate))), loop_(loop) {}
    void add(int at, float value) {
        if (at >= int(samples_.size()) && loop_) at %= int(samples_.size());
        if (at < int(samples_.size())) samples_[at] += value;
    }
    // Echoes ask for places before the start: a loop answers from its end, a single tone with
    // silence.
    float at(int i) const { return i >= 0 ? samples_[i] : loop_ ? samples_[i + int(samples_.size())] : 0; }
    int length() const { return int(samples_.size()); }
    bool loops() const { return loop_; }

private:
    std::vector<float> samples_;
    bool loop_;
};

/// Sine partials that fade, higher ones faster.
void ring(Track& track, int from, float hertz, float fade, std::span<const Vec2> partials, float loudness, float attack = 0.002f) {
    // Six times the fade: the partial at the pitch itself is down to exp(-6), about 0.0025 of its
    // start, where the sound is cut.
    const int length = int(fade * 6 * soundRate);
    for (const Vec2 partial : partials) {
        // Partials above 16000 Hz are left out, well before the 24000 Hz at which they would fold
        // back as wrong, lower tones.
        if (hertz * partial.x > soundRate / 3.f) continue;
        // The loss for one sample. After `fade` seconds a partial at 1 has fallen to 1/e; one at 4
        // gets there in half the time, as the root of 4 is 2.
        const float decay = std::exp(-std::sqrt(partial.x) / (fade * soundRate));
        // A pointer that turns a little and shrinks a little with each sample.
        const std::complex<float> step = std::polar(decay, turn * hertz * partial.x / soundRate);
        // Starts on the real axis, so the imaginary part that is heard begins at zero, without a
        // click.
        std::complex<float> pointer(loudness * partial.y, 0);
        const int rising = std::max(1, int(attack * soundRate));
        for (int i = 0; i < length; ++i) {
            // Stops once the amplitude is below 0.0001 (its square below 1e-8). Looking only at
            // each 64th sample keeps the test cheap.
            if (i % 64 == 0 && std::norm(pointer) < 1e-8f) break;
            track.add(from + i, i < rising ? pointer.imag() * float(i) / float(rising) : pointer.imag());
            // The complex product written out, without the checks for NaN that operator* may make.
            // Both parts are computed from the old pointer before it is replaced.
            pointer = {pointer.real() * step.real() - pointer.imag() * step.imag(),
                       pointer.real() * step.imag() + pointer.imag() * step.real()};
        }
    }
}

/// A string: noise that runs round and loses its edges.
void pluck(Track& track, int from, float hertz, float fade, float loudness, Dice& dice) {
    // One round of the string is one period: 48000 / 293.66 gives 163 samples. The length is cut
    // to whole samples, so high notes are a little sharp, and `hertz` must not exceed the sample
    // rate.
    std::vector<float> wave(size_t(soundRate / hertz));
    float last = 0;
    // Each value keeps 0.4 of the one before, which takes the harshest edge off the noise.
    for (float& value : wave) value = last = last * 0.4f + dice.signedUnit() * 0.6f;
    // A sample is scaled once per round, and there are fade * 2.5 * hertz rounds, so this root
    // brings the string to a thousandth at the end.
    const float keep = std::pow(0.001f, 1 / (fade * 2.5f * hertz));
    size_t at = 0;
    for (int i = 0, length = int(fade * 2.5f * soundRate); i < length; ++i) {
        const size_t next = at + 1 == wave.size() ? 0 : at + 1;
        track.add(from + i, loudness * 1.6f * wave[at]);
        // The mean with the neighbour wears down high tones faster than low ones, so a bright
        // start turns mellow. `wave[next]` still holds the previous round, except at the wrap,
        // where the start is already new.
        wave[at] = keep * (wave[at] * 0.5f + wave[next] * 0.5f);
        at = next;
    }
}

// A sine that drops in pitch, with a short burst of softened noise for the stroke. The noise is
// gone within some hundredths of a second, while the sine lasts as `fade` says.
void drum(Track& track, int from, float hertz, float fade, float loudness, Dice& dice) {
    float phase = 0, smooth = 0;
    for (int i = 0, length = int(fade * 6 * soundRate); i < length; ++i) {
        const float t = float(i) / soundRate, level = std::exp(-t / fade);
        // The pitch starts at 2.5 times `hertz` and sinks to it, so 155 starts near 388. The phase
        // is summed up because the pitch changes; sin(turn * hertz * t) with a moving `hertz`
        // would jump ahead.
        phase += turn * hertz * (1 + 1.5f * std::exp(-t * 60)) / soundRate;
        smooth += 0.3f * (dice.signedUnit() - smooth);
        track.add(from + i, loudness * (level * std::sin(phase) + 0.5f * std::exp(-t * 140) * smooth));
    }
}

/// Noise through a band that wanders: `low` to `high` hertz and back in each `period`.
void blow(Track& track, float low, float high, float period, float loudness, Dice& dice) {
    // A loop is made a quarter longer than the track, and Track::add() lays that extra part over
    // the start.
    const int length = track.length(), join = track.loops() ? length / 4 : 0;
    float band = 0, deep = 0;
    for (int i = 0; i < length + join; ++i) {
        // The number of waves is rounded to a whole one, so the band is at `low` again where a
        // loop joins: 12 s with a period of 5 gives round(2.4) = 2 waves.
        const float t = float(i) / float(length),
                    wave = 0.5f - 0.5f * std::cos(turn * t * std::max(1.f, std::round(float(length) / soundRate / period)));
        // A state variable filter: `cut` sets the middle of the band, `deep` holds what lies below
        // it, and the 0.7 is the damping that sets how wide it is. 2400 Hz gives a `cut` of about
        // 0.31.
        const float cut = 2 * std::sin(turn / 2 * (low + (high - low) * wave) / soundRate);
        const float top = dice.signedUnit() - deep - band * 0.7f;
        band += cut * top;
        deep += cut * band;
        // A loop's end fades into its start; a single gust swells and dies.
        float level = track.loops() ? 1 : std::sin(turn / 2 * t);
        // Roots, because the two parts are unrelated noise and add by power: halfway both are at
        // 0.707, and the squares sum to 1. Straight lines would leave a dip in loudness at the
        // join.
        if (join && i < join) level = std::sqrt(float(i) / float(join));
        if (join && i >= length) level = std::sqrt(1 - float(i - length) / float(join));
        track.add(i, loudness * level * (0.6f + 0.4f * wave) * band);
    }
}

// In these tables x multiplies the pitch and y is the partial's share of the loudness. The shares
// of one table add up to about 1, so that instruments are about equally loud.
constexpr Vec2 bell[] = {{1, 0.5f}, {2.01f, 0.28f}, {2.76f, 0.2f}, {5.4f, 0.1f}};
constexpr Vec2 metal[] = {{1, 0.25f}, {1.47f, 0.25f}, {2.09f, 0.2f}, {2.56f, 0.2f}, {3.9f, 0.15f}};
constexpr Vec2 wood[] = {{1, 0.7f}, {2.4f, 0.3f}};
constexpr Vec2 brass[] = {{1, 0.35f}, {2, 0.3f}, {3, 0.2f}, {4, 0.12f}, {5, 0.08f}};
constexpr Vec2 breath[] = {{0.5f, 0.4f}, {1, 0.4f}, {1.5f, 0.12f}};

// Reads whole numbers until the first thing that is none: "0 2 4" gives three steps, "0 2 x 4"
// only two. The result is never empty, which perform() and tune() count on when they divide by its
// size or take its first note.
std::vector<int> readNotes(const std::string& notes, Dice& dice) {
    std::vector<int> steps;
    for (const char* at = notes.c_str(); *at;) {
        char* end = nullptr;
        const long step = std::strtol(at, &end, 10);
        if (end == at) break;
        // Three octaves down to four up. strtol() gives its greatest or least value for a number
        // too long for it, and this bounds that too.
        steps.push_back(int(std::clamp(step, -21l, 28l)));
        at = end;
    }
    // Values in braces are evaluated from left to right, so the first draw is always the first
    // note.
    if (steps.empty()) steps = {dice.below(8), dice.below(8) + 2};
    return steps;
}

/// Strings over a low tone and a hand drum, in bars of eight: a tune that walks near its last note and comes home.
void tune(Track& track, const std::vector<int>& home, float loudness, Dice& dice) {
    // An even number of bars of about 2.2 s, since the phrase is two bars long. 30 s gives
    // round(13.6) = 14, and 15 would become 14.
    const int bars = std::max(2, int(std::round(float(track.length()) / soundRate / 2.2f)) / 2 * 2);
    // The beat is stretched to fill the track exactly, so a loop comes round in time. Positions
    // are multiplied out from it, not summed, so cutting to whole samples never adds up.
    const float beat = float(track.length()) / float(bars * 8);
    static constexpr float rhythm[8] = {1, 0, 0.35f, 0.5f, 0.9f, 0, 0.5f, 0.3f};
    // Chances in ten that a string sounds on each beat; the first and fifth are the surest.
    static constexpr int likely[8] = {9, 3, 6, 4, 8, 3, 6, 4};
    int phrase[16], step = home[0] + 7;
    // Each note moves at most two steps from the last and stays within home[0] + 2 to home[0] +
    // 12. The 16 notes are drawn once and come back in each pair of bars.
    for (int& note : phrase) note = step = std::clamp(step + dice.below(5) - 2, home[0] + 2, home[0] + 12);
    for (int bar = 0; bar < bars; ++bar) {
        // The low tone moves to the next home note after two bars, and round again at the end of
        // the list.
        const int root = home[size_t(bar / 2) % home.size()], start = int(float(bar * 8) * beat);
        ring(track, start, frequency(root - 14), 1.3f, breath, loudness * 0.5f, 0.5f);
        ring(track, start, frequency(root - 10), 1.1f, breath, loudness * 0.22f, 0.7f);
        for (int i = 0; i < 8; ++i) {
            const int at = int(float(bar * 8 + i) * beat);
            if (rhythm[i] > 0) drum(track, at, i % 4 == 0 ? lowestDrum : 240, 0.06f, loudness * 0.28f * rhythm[i], dice);
            // The draw comes first in the condition, so it is made on each beat, whether or not
            // the pause applies. After the fifth beat of each fourth bar the strings are silent.
            if (dice.below(10) >= likely[i] || (bar % 4 == 3 && i > 4)) continue;
            // The fifth beat of each fourth bar is home; elsewhere the phrase is lifted by half
            // the root's distance from home, so a root 4 steps up lifts it by 2. pluck() then gets
            // it an octave lower.
            const int note = bar % 4 == 3 && i == 4 ? home[0] + 7 : phrase[(bar % 2) * 8 + i] + (root - home[0]) / 2;
            pluck(track, at, frequency(note - 7), 0.5f, loudness * (i % 4 == 0 ? 0.5f : 0.34f), dice);
        }
    }
}

// Instruments that fill the whole track return early; the rest play their notes one after another
// at the end. The notes are read before the choice, so empty ones cost two draws even for an
// instrument without notes, such as wind.
void perform(Track& track, const Tone& tone, Dice& dice) {
    const std::vector<int> notes = readNotes(tone.notes, dice);
    const float loud = tone.loudness;
    if (tone.instrument == "tune") return tune(track, notes, loud, dice);
    if (tone.instrument == "wind") return blow(track, 180, 700, 5, loud * 0.5f, dice);
    if (tone.instrument == "gust") return blow(track, 300, 2400, tone.seconds, loud, dice);
    if (tone.instrument == "water") {
        blow(track, 700, 1100, 3, loud * 0.35f, dice);
        // Nine drops a second at random places. In a loop, one near the end rings on at the start.
        for (int i = 0; i < int(tone.seconds * 9); ++i)
            ring(track, dice.below(track.length()), 500 + float(dice.below(900)), 0.03f, wood, loud * 0.1f, 0.01f);
        return;
    }
    if (tone.instrument == "drums") {
        constexpr float beat = 0.21f;  // s
        // Stops two beats before the end so that the last stroke can fade: 2 s gives 8 strokes.
        // Dividing by frequency(0) puts step 0 at `lowestDrum`.
        for (int i = 0; float(i + 2) * beat < tone.seconds; ++i)
            drum(track, int(float(i) * beat * soundRate), frequency(notes[size_t(i) % notes.size()]) * lowestDrum / frequency(0), 0.09f,
                 loud * (i % 4 == 0 ? 1 : 0.6f), dice);
        return;
    }
    if (tone.instrument == "birds") {
        blow(track, 200, 400, 4, loud * 0.12f, dice);
        // Each call is two to five chirps, a ninth of a second apart, that alternate between
        // `high` and 400 Hz above it.
        for (int call = 0; call < int(tone.seconds * 0.8f); ++call)
            for (int i = 0, at = dice.below(track.length()), high = 2200 + dice.below(1500), times = 2 + dice.below(4); i < times; ++i)
                ring(track, at + i * soundRate / 9, float(high + i % 2 * 400), 0.025f, wood, loud * 0.16f, 0.015f);
        return;
    }
    // Starts are at most 0.09 s apart and take up no more than 0.6 of the time; what is left after
    // the last start is five fades. Three notes in 0.3 s: gap 0.06, fade (0.3 - 0.12) / 5 = 0.036.
    const float gap = std::min(0.09f, tone.seconds * 0.6f / float(notes.size())),
                fade = std::max(0.02f, (tone.seconds - gap * float(notes.size() - 1)) / 5);
    for (size_t i = 0; i < notes.size(); ++i) {
        const int at = int(float(i) * gap * soundRate);
        const float hertz = frequency(notes[i]);
        if (tone.instrument == "bell") ring(track, at, hertz * 2, fade, bell, loud * 0.7f);
        else if (tone.instrument == "metal") ring(track, at, hertz * 2.5f, fade, metal, loud * 0.7f);
        else if (tone.instrument == "wood") ring(track, at, hertz, fade * 0.5f, wood, loud);
        else if (tone.instrument == "horn") ring(track, at, hertz / 2, fade * 1.6f, brass, loud, 0.05f);
        else if (tone.instrument == "drum") drum(track, at, hertz * lowestDrum / frequency(0), fade, loud, dice);
        else pluck(track, at, hertz, fade, loud, dice);
    }
}
}  // namespace

static bool tonesAreSkipped = false;
void skipTones() { tonesAreSkipped = true; }
bool areTonesSkipped() { return tonesAreSkipped; }

std::vector<int16_t> makeTone(const Tone& tone, std::string_view name) {
    // Must count samples as Track does, times two ears, so that the silence lasts as long as the
    // tone.
    if (tonesAreSkipped) return std::vector<int16_t>(size_t(std::max(1, int(tone.seconds * soundRate))) * 2);
    Dice dice(name);
    Track track(tone.seconds, tone.loop);
    perform(track, tone, dice);
    // Each ear hears the walls of a room a little later than the other.
    static constexpr int left[] = {1423, 3571}, right[] = {1759, 3119};
    // A single tone fades over its last 960 samples (20 ms), or over all of them if it has fewer,
    // so that cut echoes do not click. A loop must not fade, and with `fade` 0 the division by it
    // below is never reached.
    const int length = track.length(), fade = tone.loop ? 0 : std::min(length, soundRate / 50);
    std::vector<int16_t> samples(size_t(length) * 2);
    for (int i = 0; i < length; ++i) {
        const float dry = track.at(i), end = i < length - fade ? 1 : float(length - i) / float(fade);
        const float l = dry + 0.22f * track.at(i - left[0]) + 0.12f * track.at(i - left[1]);
        const float r = dry + 0.22f * track.at(i - right[0]) + 0.12f * track.at(i - right[1]);
        // tanh() stays within -1 and 1 however many sounds pile up, so the result fits 16 bits.
        // Quiet sounds pass nearly unchanged: 0.1 becomes 0.0997.
        samples[size_t(i) * 2] = int16_t(std::tanh(l * end) * 30000);
        samples[size_t(i) * 2 + 1] = int16_t(std::tanh(r * end) * 30000);
    }
    return samples;
}

constexpr size_t fileHead = 44;  // bytes

std::vector<int16_t> toFile(const std::vector<int16_t>& samples) {
    constexpr uint32_t rate = soundRate / 2, frame = 4;  // bytes of both ears
    // Four samples, two moments of both ears, become one frame of 4 bytes. What is left over is
    // dropped, here and in the loop below alike, or the head would give a wrong length.
    const uint32_t bytes = uint32_t(samples.size() / 4 * frame);
    const struct {
        char riff[4] = {'R', 'I', 'F', 'F'};
        uint32_t rest;
        char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
        uint32_t about = 16;
        uint16_t plain = 1, ears = 2;
        uint32_t perSecond = rate, bytesPerSecond = rate * frame;
        uint16_t frameBytes = frame, bits = 16;
        char data[4] = {'d', 'a', 't', 'a'};
        uint32_t length;
    } head{.rest = bytes + 36, .length = bytes};
    // The head is copied as it lies in memory, so padding between its fields would spoil the file.
    // `rest` counts what follows the first 8 bytes: 44 - 8 = 36, and the sound.
    static_assert(sizeof head == fileHead);
    std::vector<int16_t> file(sizeof head / 2);
    std::memcpy(file.data(), &head, sizeof head);
    file.reserve(file.size() + bytes / 2);
    for (size_t i = 0; i + 3 < samples.size(); i += 4)
        for (size_t ear = 0; ear < 2; ++ear) file.push_back(int16_t((samples[i + ear] + samples[i + ear + 2]) / 2));
    return file;
}

std::string keptMusic(const Tone& tone, std::string_view name) {
    // All that shapes the music goes into this text, and the fingerprint sees nothing else. A
    // change to how tones are made leaves it the same unless the words change too.
    std::string about =
        fmt::format("music with drums {} {} {} {} {} {}", name, tone.instrument, tone.notes, tone.seconds, tone.loudness, tone.loop);
    // Filled up with zero bytes to a multiple of four: 61 characters become 64.
    about.resize((about.size() + 3) / 4 * 4);
    Fingerprint fingerprint;
    fingerprint.mix(about.data(), about.size());
    // Must agree with what toFile() gives: 14401 moments make 7200 frames, so 28800 bytes and the
    // head.
    const size_t bytes = fileHead + size_t(std::max(1, int(tone.seconds * soundRate))) / 2 * 4;
    return keptFile(fingerprint, bytes, [&] {
        const std::vector<int16_t> made = toFile(makeTone(tone, name));
        const auto* first = reinterpret_cast<const uint8_t*>(made.data());
        return std::vector<uint8_t>(first, first + made.size() * 2);
    });
}
}  // namespace engine
