#include "engine/loop/crew.h"

#include <pthread.h>
#include <semaphore.h>

#include <condition_variable>
#include <mutex>
#include <thread>

namespace engine {
namespace {
constexpr int crewSize = 8;  // with the loop itself
const std::thread::id loopThread = std::this_thread::get_id();
thread_local bool isInCrew = false;
bool isAlone = false;

class Crew {
public:
    Crew() {
        sem_init(&wake_, 0, 0);
        letCopiesWorkAlone();
        for (int i = std::clamp(int(std::thread::hardware_concurrency()), 2, crewSize) - 1; i > 0; --i)
            std::thread([this] {
                isInCrew = true;
                std::unique_lock lock(mutex_);
                while (true) {
                    workOff(lock);
                    ++asleep_;
                    lock.unlock();
                    while (sem_wait(&wake_) != 0) {  // a signal came between
                    }
                    lock.lock();
                }
            }).detach();
    }
    /// By a semaphore: a condition variable makes the frame wait until those woken before have left their sleep, often for milliseconds.
    void add(std::function<void()> work) {
        {
            const std::lock_guard lock(mutex_);
            waiting_.push_back(std::move(work));
            ++open_;
            if (asleep_ == 0) return;
            --asleep_;
        }
        sem_post(&wake_);
    }
    void finish() {
        std::unique_lock lock(mutex_);
        workOff(lock);
        done_.wait(lock, [this] { return open_ == 0; });
    }
    void end() {
        {
            const std::lock_guard lock(mutex_);
            open_ -= int(waiting_.size());
            waiting_.clear();
        }
        finish();
    }

private:
    void workOff(std::unique_lock<std::mutex>& lock) {
        while (!waiting_.empty()) {
            {
                const auto work = std::move(waiting_.front());  // gone, with all that it holds, before it counts as done
                waiting_.pop_front();
                lock.unlock();
                work();
            }
            lock.lock();
            if (--open_ == 0) done_.notify_all();
        }
    }
    std::mutex mutex_;
    std::condition_variable done_;
    sem_t wake_;
    std::deque<std::function<void()>> waiting_;
    int open_ = 0, asleep_ = 0;
};
Crew& crew() {
    static Crew& only = *new Crew;  // its threads run to the end of the process
    return only;
}

/// Whoever has time takes the next one. Who comes too late finds none left.
struct Calls {
    const std::function<void(int)>* each;
    const int count;
    std::atomic<int> next = 0, done = 0;
    void takePart() {
        for (int call; (call = next++) < count;) {
            (*each)(call);
            if (++done == count) done.notify_all();
        }
    }
    void finish() {
        for (int sofar; (sofar = done) < count;) done.wait(sofar);
    }
};
}  // namespace

void workAlone() {
    isAlone = true;
    setenv("LP_NUM_THREADS", "0", true);  // the software renderer
    setenv("SDL_AUDIODRIVER", "none", true);
}
bool worksAlone() { return isAlone; }
void letCopiesWorkAlone() {
    pthread_atfork(nullptr, nullptr, [] { isAlone = true; });
}
bool isOnLoop() { return std::this_thread::get_id() == loopThread; }

void shareCalls(int count, const std::function<void(int)>& each) {
    const auto calls = std::make_shared<Calls>(&each, count);
    if (isInCrew || isOnLoop())
        for (int i = 1; i < std::min(count, crewSize); ++i) shareWork([calls] { calls->takePart(); });
    calls->takePart();
    calls->finish();
}

void shareWork(std::function<void()> work) { isAlone ? work() : crew().add(std::move(work)); }
void finishSharedWork() {
    if (!isAlone) crew().finish();
}
void endSharedWork() {
    if (!isAlone) crew().end();
}
}  // namespace engine
