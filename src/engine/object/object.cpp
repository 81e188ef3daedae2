#include "engine/object/object.h"

#include "engine/object/className.h"
#include "engine/time/clock.h"

namespace engine {
struct Life {
    Object* object;
    uint32_t watchers;
};

namespace {
/// Outlives every static object that may still be released while the program ends.
struct World {
    OwnerId nextId = 1;
    Object* newest = nullptr;
    std::vector<Object*> unreferenced;
    std::map<std::string, OwnerId, std::less<>> keys;
};
World& world() {
    static World& world = *new World;
    return world;
}
}  // namespace

OwnerId ownerKey(std::string_view name) {
    auto& keys = world().keys;
    if (const auto known = keys.find(name); known != keys.end()) return known->second;
    return keys.emplace(name, world().nextId++).first->second;
}

Object::Object() : id_(world().nextId++), older_(world().newest) {
    if (older_) older_->newer_ = this;
    world().newest = this;
}

Object::~Object() {
    endTimersOf(id_);
    (newer_ ? newer_->older_ : world().newest) = older_;
    if (older_) older_->newer_ = newer_;
    if (life_) life_->object = nullptr;
}

void Object::release() const {
    if (--holder_->references_ > 0 || holder_->queued_) return;
    holder_->queued_ = true;
    world().unreferenced.push_back(holder_);
}

void Object::shareLifeOf(Object& holder) {
    holder.references_ += std::exchange(references_, 0);
    holder_ = &holder;
}

Watch::Watch(Object* watched) {
    if (!watched) return;
    if (!watched->life_) watched->life_ = new Life{watched, 0};
    life_ = watched->life_;
    ++life_->watchers;
}

Watch::Watch(const Watch& other) : life_(other.life_) {
    if (life_) ++life_->watchers;
}

Watch::~Watch() {
    if (!life_ || --life_->watchers > 0) return;
    if (life_->object) life_->object->life_ = nullptr;
    delete life_;
}

Object* Watch::object() const { return life_ && life_->object && life_->object->alive() ? life_->object : nullptr; }

void destroyUnreferenced() {
    auto& waiting = world().unreferenced;
    for (size_t i = 0; i < waiting.size(); ++i) {  // what is destroyed lets go of more
        Object* object = waiting[i];
        object->queued_ = object->dying_ = object->references_ == 0;  // else somebody took it up again
        if (!object->dying_) continue;
        object->dismantle();
        delete object;
    }
    waiting.clear();
}

std::vector<std::pair<std::string, int>> countLivingObjects() {
    std::map<std::string, int> counts;
    for (const Object* object = world().newest; object; object = object->older_) ++counts[className(*object)];
    return {counts.begin(), counts.end()};
}
}  // namespace engine
