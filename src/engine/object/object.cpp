#include "engine/object/object.h"

#include <cxxabi.h>

#include <typeinfo>

namespace engine {
struct Life {
    Object* object;
    uint32_t watchers;
};

namespace {
/// Outlives every static object that may still be released while the program ends.
struct World {
    OwnerId nextId = 1;
    std::unordered_set<Object*> living;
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

Object::Object() : id_(world().nextId++) { world().living.insert(this); }

Object::~Object() {
    world().living.erase(this);
    if (life_) life_->object = nullptr;
}

void Object::release() const {
    if (--holder_->references_ == 0) world().unreferenced.push_back(holder_);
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
    while (!waiting.empty()) {
        // Sorted out first: an object may have been let go of, taken up again and let go of once more.
        std::vector<Object*> round = std::exchange(waiting, {});
        std::sort(round.begin(), round.end());
        round.erase(std::unique(round.begin(), round.end()), round.end());
        for (Object* object : round)
            if (!object->alive()) delete object;
    }
}

std::vector<std::pair<std::string, int>> countLivingObjects() {
    std::map<std::string, int> counts;
    for (const Object* object : world().living) {
        char* name = abi::__cxa_demangle(typeid(*object).name(), nullptr, nullptr, nullptr);
        ++counts[name ? name : "?"];
        std::free(name);
    }
    return {counts.begin(), counts.end()};
}
}  // namespace engine
