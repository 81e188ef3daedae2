#include "engine/loop/crew.h"

#include <condition_variable>
#include <mutex>
#include <thread>

namespace engine {
namespace {
class Crew {
public:
    Crew() {
        constexpr int most = 7;  // and the loop itself
        for (int i = std::clamp(int(std::thread::hardware_concurrency()) - 1, 1, most); i > 0; --i)
            std::thread([this] {
                std::unique_lock lock(mutex_);
                while (true) {
                    wake_.wait(lock, [this] { return !waiting_.empty(); });
                    workOff(lock);
                }
            }).detach();
    }
    void add(std::function<void()> work) {
        {
            const std::lock_guard lock(mutex_);
            waiting_.push_back(std::move(work));
            ++open_;
        }
        wake_.notify_one();
    }
    void finish() {
        std::unique_lock lock(mutex_);
        workOff(lock);
        done_.wait(lock, [this] { return open_ == 0; });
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
    std::condition_variable wake_, done_;
    std::deque<std::function<void()>> waiting_;
    int open_ = 0;
};
Crew& crew() {
    static Crew& only = *new Crew;  // its threads run to the end of the process
    return only;
}
}  // namespace

void shareWork(std::function<void()> work) { crew().add(std::move(work)); }
void finishSharedWork() { crew().finish(); }
}  // namespace engine
