/*
 * Stores call-backs without their types and keeps the list steady while it is being called.
 * Removal empties an entry, and sweep() erases empty ones once no dispatch runs, so the indexes of
 * running dispatches stay valid. Each dispatch has a record on the stack, linked through running_,
 * by which removal and destruction reach it.
 */
#include "engine/object/callList.h"

namespace engine {
/// One running call of the list; nested ones point to the outer.
struct CallListBase::Dispatch {
    size_t at = 0;
    Dispatch* outer;
    std::vector<OwnerId> heard;  // owners whose entry went after its call, so that a renewed one is not called again
    bool listGone = false;
};

CallListBase::~CallListBase() {
    // A handler may destroy the list; each running dispatch must then return without touching a
    // member.
    for (Dispatch* d = running_; d; d = d->outer) d->listGone = true;
    for (const Entry& entry : entries_)
        if (entry.call) drop_(entry.call);
}

void CallListBase::end(size_t index) {
    // A dispatch that has not come this far may still call the owner's renewed entry.
    for (Dispatch* d = running_; d; d = d->outer)
        if (index <= d->at) d->heard.push_back(entries_[index].owner);
    drop_(std::exchange(entries_[index].call, nullptr));
}

void CallListBase::remove(OwnerId owner) {
    for (size_t i = 0; i < entries_.size(); ++i)
        if (entries_[i].call && entries_[i].owner == owner) return end(i), sweep();
}

bool CallListBase::empty() const {
    return std::none_of(entries_.begin(), entries_.end(), [](const Entry& entry) { return entry.call; });
}

void CallListBase::add(OwnerId owner, void* call, Drop drop) {
    drop_ = drop;
    remove(owner);
    entries_.push_back({owner, call});
}

void CallListBase::sweep() {
    if (!running_) std::erase_if(entries_, [](const Entry& entry) { return !entry.call; });
}

void CallListBase::dispatch(void (*run)(void*, void*), void* arguments) {
    Dispatch mine{.outer = running_};
    running_ = &mine;
    for (; mine.at < entries_.size(); ++mine.at) {
        // A copy, because the handler may add entries and so move the vector's storage.
        const Entry entry = entries_[mine.at];
        if (!entry.call || std::find(mine.heard.begin(), mine.heard.end(), entry.owner) != mine.heard.end()) continue;
        run(entry.call, arguments);
        if (mine.listGone) return;
    }
    running_ = mine.outer;
    sweep();
}
}  // namespace engine
