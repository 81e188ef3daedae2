#include "engine/loop/loop.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <unistd.h>

#include <clocale>
#include <condition_variable>
#include <csignal>
#include <memory>
#include <mutex>
#include <thread>

#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/loop/crew.h"
#include "engine/loop/pace.h"
#include "engine/loop/window.h"
#include "engine/loop/windowPlace.h"
#include "engine/phone/phone.h"
#include "engine/render/target.h"
#include "engine/store/settings.h"
#include "engine/text/language.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr float width = 640;
constexpr int stepsForSlowFrame = 4;
constexpr double restBehind = 0.25;  // seconds between two looks while the program is in the background
constexpr double edgesRest = 0.15;   // seconds without another size or place: nobody drags it

SDL_Window* window = nullptr;
Size screen{width, 960}, pixels{960, 1440};
uint64_t stepsDone = 0;
std::optional<int> ended;
std::optional<double> draggedAt;
Fn<float> fitScene;
Pace pace;
bool windowLostPicture = false;  // it was covered, or has another size
bool awaitsBackground = false;
volatile std::sig_atomic_t toldToEnd = 0;

/// One queue of work for a few threads, and one of results for the loop.
class Background {
public:
    Background() {
        for (int i = worksAlone() ? 0 : 3; i > 0; --i) std::thread([this] { work(); }).detach();
        letCopiesWorkAlone();
    }
    void add(std::function<void()> job, bool isNext) {
        if (worksAlone()) return job();
        const std::lock_guard lock(mutex_);
        jobs_.insert(isNext ? jobs_.begin() : jobs_.end(), std::move(job));
        ++open_;
        wake_.notify_one();
    }
    void post(std::function<void()> result) {
        const std::lock_guard lock(mutex_);
        results_.push_back(std::move(result));
    }
    void deliver() {
        std::vector<std::function<void()>> ready;
        {
            const std::lock_guard lock(mutex_);
            ready.swap(results_);
        }
        for (const auto& result : ready) result();
    }
    void end() {
        {
            const std::lock_guard lock(mutex_);
            open_ -= int(jobs_.size());
            jobs_.clear();
        }
        finish();
    }
    void finish() {
        std::unique_lock lock(mutex_);
        idle_.wait(lock, [this] { return open_ == 0; });
    }

private:
    void work() {
        std::unique_lock lock(mutex_);
        while (true) {
            wake_.wait(lock, [this] { return !jobs_.empty(); });
            const auto job = std::move(jobs_.front());
            jobs_.pop_front();
            lock.unlock();
            job();
            lock.lock();
            if (--open_ == 0) idle_.notify_all();
        }
    }
    std::mutex mutex_;
    std::condition_variable wake_, idle_;
    std::deque<std::function<void()>> jobs_;
    std::vector<std::function<void()>> results_;
    int open_ = 0;
};
Background& background() {
    static Background& made = *new Background;  // its threads run to the end of the process
    return made;
}

bool isOffscreen() { return std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen"; }

Size windowArea() {
    int w = 1, h = 1;
    SDL_GL_GetDrawableSize(window, &w, &h);
    return {float(w), float(h)};
}

float heightFor(Size area) { return std::clamp(width * area.h / std::max(area.w, 1.f), lowestScreen, highestScreen); }

/// From the window's points to the screen's: beyond the tallest and widest screens there are bars.
Vec2 onScreen(int x, int y) {
    int w = 1, h = 1;
    SDL_GetWindowSize(window, &w, &h);
    const float scale = std::min(w / screen.w, h / screen.h);
    return {(x - (w - screen.w * scale) / 2) / scale, screen.h - (y - (h - screen.h * scale) / 2) / scale};
}

std::optional<input::Key> editingKey(const SDL_KeyboardEvent& key) {
    switch (key.keysym.sym) {
        case SDLK_BACKSPACE:
            return input::Key::Backspace;
        case SDLK_DELETE:
            return input::Key::Delete;
        case SDLK_LEFT:
            return input::Key::Left;
        case SDLK_RIGHT:
            return input::Key::Right;
        case SDLK_HOME:
            return input::Key::Home;
        case SDLK_END:
            return input::Key::End;
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            return input::Key::Return;
        default:
            return {};
    }
}

/// On an Arabic keyboard, whose letters have other names, by its place.
bool isPaste(const SDL_Keysym& key) {
    const bool isV = key.sym == SDLK_v || (key.sym > 127 && key.scancode == SDL_SCANCODE_V);
    return isV && key.mod & KMOD_CTRL;
}
void paste() {
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    if (text) input::type(text.get());
}

bool comesFromHand(const SDL_Event& event) {
    return event.type == SDL_MOUSEBUTTONDOWN || event.type == SDL_MOUSEBUTTONUP || event.type == SDL_MOUSEWHEEL ||
           event.type == SDL_KEYDOWN || event.type == SDL_TEXTINPUT;
}

void readEvents() {
    if (SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK) pace.handled(stepsDone);
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (comesFromHand(event)) pace.handled(stepsDone);
        if (comesFromHand(event) || event.type == SDL_MOUSEMOTION) input::notePresence();
        switch (event.type) {
            case SDL_QUIT:
                quit();
                break;
            case SDL_WINDOWEVENT:
                windowLostPicture |= event.window.event == SDL_WINDOWEVENT_EXPOSED || event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED;
                if (windowLostPicture) pace.handled(stepsDone);
                if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED || event.window.event == SDL_WINDOWEVENT_MOVED)
                    draggedAt = steadySeconds();
                if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) input::letGo(), setInFront(false);
                if (event.window.event == SDL_WINDOWEVENT_RESTORED) setInFront(true);
                break;
            case SDL_MOUSEBUTTONDOWN:
                if (event.button.button == SDL_BUTTON_LEFT) input::press(onScreen(event.button.x, event.button.y));
                break;
            case SDL_MOUSEMOTION:
                if (event.motion.state & SDL_BUTTON_LMASK) input::move(onScreen(event.motion.x, event.motion.y));
                break;
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT) input::lift(onScreen(event.button.x, event.button.y));
                break;
            case SDL_MOUSEWHEEL: {
                int x = 0, y = 0;
                SDL_GetMouseState(&x, &y);
                input::wheel(onScreen(x, y), {event.wheel.preciseX, event.wheel.preciseY});
                break;
            }
            case SDL_TEXTINPUT:
                input::type(event.text.text);
                break;
            case SDL_KEYDOWN:
                if (event.key.keysym.sym == SDLK_ESCAPE) {
                    if (!event.key.repeat) input::back();  // held, it would close one screen after the other
                } else if (isPaste(event.key.keysym)) paste();
                else if (const auto key = editingKey(event.key)) input::key(*key);
                break;
            default:
                break;
        }
    }
    if (draggedAt && steadySeconds() > *draggedAt + edgesRest) {
        draggedAt.reset();
        resizeWindow(windowArea());
        if (!isOffscreen()) keepWindowPlace(window);  // once maximised it doesn't know it any more
    }
}

/// Gives what was wrong, if anything.
std::optional<std::string> openWindow(const Start& options) {
    if (!options.window) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // they would wait for readEvents()
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_APP_NAME, options.title.c_str());
    // Else the system's list of programs has the file's name.
    for (const char* name : {"SDL_VIDEO_X11_WMCLASS", "SDL_VIDEO_WAYLAND_WMCLASS"}) setenv(name, options.title.c_str(), false);
    const bool works = SDL_Init(SDL_INIT_VIDEO) == 0, chosen = std::getenv("SDL_VIDEODRIVER");
    // Where there is no display, a driver that shows nothing would take its place.
    if (!works || (options.window && !chosen && isOffscreen())) return std::string("there is no display for a window. ") + SDL_GetError();
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    SDL_DisplayMode display{};
    if (options.window) SDL_GetDesktopDisplayMode(0, &display);
    const int room = isOffscreen() ? int(highestScreen) : display.h * 9 / 10;
    const float height = options.height > 0 ? options.height : Start().height;
    const int high = options.window ? std::min(int(height), room) : 64;
    const int wide = options.window ? int(high * width / height) : 64;
    WindowPlace place{{SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, wide, high}};
    if (options.window && options.height <= 0) place = leftWindowPlace().value_or(place);
    window = SDL_CreateWindow(options.title.c_str(), place.area.x, place.area.y, place.area.w, place.area.h,
                              SDL_WINDOW_OPENGL | (options.window ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : SDL_WINDOW_HIDDEN) |
                                  (place.isMaximized ? SDL_WINDOW_MAXIMIZED : 0));
    if (!window || !SDL_GL_CreateContext(window)) return std::string("no OpenGL ES 3: ") + SDL_GetError();
    if (options.window) SDL_SetWindowMinimumSize(window, leastWindow.x, leastWindow.y);
    return {};
}
}  // namespace

void start(const Start& options) {
    setLanguage(options.language);
    if (!window) {
        std::thread reading([&options] {
            uselocale(newlocale(LC_ALL_MASK, "C", {}));  // while the window opens, the process has the player's, maybe with a decimal comma
            if (options.readAhead) options.readAhead();
        });
        const auto fault = openWindow(options);
        reading.join();  // it uses what ends with the process
        if (fault) {
            log(LogLevel::Error, "window", *fault);
            std::exit(1);
        }
    }
    if (options.window) {
        pixels = windowArea();
        screen.h = heightFor(pixels);
    } else {
        screen.h = std::clamp(options.height, lowestScreen, highestScreen);
        pixels = {std::round(screen.w * options.pixelsPerPoint), std::round(screen.h * options.pixelsPerPoint)};
    }
    ended.reset();
    showScene(create<Node>());
    scene().setSize(screen);
    destroyUnreferenced();
}

void resizeWindow(Size area) {
    pixels = area;
    const float before = std::exchange(screen.h, heightFor(area));
    if (before == screen.h) return;
    scene().setSize(screen);
    fitScene(before);
}
void onResize(Fn<float> fit) { fitScene = std::move(fit); }

bool isPlayerBusy() { return pace.isLively(stepsDone); }
void notePlayer() { pace.handled(stepsDone); }

Size screenSize() { return screen; }
Size windowPixels() { return pixels; }
float pixelsPerPoint() { return std::min(pixels.w / screen.w, pixels.h / screen.h); }
uint64_t stepCount() { return stepsDone; }

static void advance() {
    ++stepsDone;
    if (awaitsBackground) background().finish();
    background().deliver();
    mainClock().step(stepSeconds);
    keepSettings();
    destroyUnreferenced();
}

void step() {
    readEvents();
    advance();
}

void drawFrame() {
    pace.drawn(stepsDone, drawScene(scene()));
    if (SDL_GetWindowFlags(window) & SDL_WINDOW_HIDDEN) return glFinish();  // as showing it would: or the driver piles frames up
    if (copyFrameToWindow(windowArea(), std::exchange(windowLostPicture, false))) SDL_GL_SwapWindow(window);
}

void showIcon(std::string_view frame) {
    constexpr int side = 128;
    const auto icon = create<Sprite>(frame);
    Layer layer;
    layer.resize(side, side);
    drawTree(*icon, {layer.framebuffer(), {0, 0, side, side}, icon->box()}, Vec4(0));
    std::vector<uint8_t> pixels = readPixels(layer.framebuffer(), {0, 0, side, side});
    SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), side, side, 32, side * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

static void sleepUntil(double time) { std::this_thread::sleep_for(std::chrono::duration<double>(time - steadySeconds())); }

/// At most until the window has something to say.
static void restUntil(double time) {
    if (isOffscreen()) return sleepUntil(time);  // it says nothing, and would be asked a thousand times a second
    if (const double rest = time - steadySeconds(); rest > 0) SDL_WaitEventTimeout(nullptr, int(std::ceil(rest * 1000)));
}

// Waking costs more than a step. So the steps up to the next frame are made in one go, and what the player did comes with the last.
int runLoop(Fn<> each) {
    double due = steadySeconds();  // of the next step
    while (!ended && !isToldToEnd()) {
        if (!inFront()) {
            restUntil(steadySeconds() + restBehind);
            readEvents();
            due = steadySeconds();
            continue;
        }
        const int planned = int(std::max(pace.nextFrame(), stepsDone + 1) - stepsDone), most = planned - 1 + stepsForSlowFrame;
        if (planned > 1) restUntil(due + (planned - 1) * double(stepSeconds));
        sleepUntil(due);
        const int behind = 1 + int((steadySeconds() - due) / stepSeconds), steps = std::min(behind, most);
        due += behind * double(stepSeconds);  // more than `most` are dropped
        for (int left = steps; left > 0 && !ended; --left) {
            each();
            if (left > 1) advance();
            else step();
        }
        if (inFront() && stepsDone >= pace.nextFrame()) drawFrame();
    }
    if (!isOffscreen()) keepWindowPlace(window);
    writeSettings();
    return ended.value_or(0);
}

void quit(int status) { ended = status; }

void endOnSignals() {
    const auto end = [](int) {
        constexpr unsigned patience = 10;  // seconds: then the alarm ends what doesn't come to its end
        toldToEnd = 1;
        alarm(patience);
    };
    for (const int signal : {SIGTERM, SIGINT, SIGHUP}) std::signal(signal, end);
    for (const int signal : {SIGPIPE, SIGXFSZ})
        std::signal(signal, [](int) {});  // who writes hears of it; to ignore them would be inherited
}
bool isToldToEnd() { return toldToEnd; }

void inBackground(OwnerId owner, std::function<void()> work, Fn<> done, bool isNext) {
    const TimerId waiting = scheduler().await(owner, std::move(done));
    const auto job = [work = std::move(work), waiting] {
        work();
        postToLoop([waiting] { scheduler().ready(waiting); });
    };
    background().add(job, isNext);
}
void postToLoop(std::function<void()> fn) { background().post(std::move(fn)); }
void finishBackground() { background().finish(); }
void awaitBackground(bool on) { awaitsBackground = on; }
void liveBySteps() {
    awaitBackground(true);
    startHandClock();
    setenv("TZ", "UTC0", true);
    tzset();
}
BackgroundEnd::~BackgroundEnd() {
    background().end();
    endSharedWork();
}
}  // namespace engine
