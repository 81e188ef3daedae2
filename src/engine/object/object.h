#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {
using OwnerId = uint64_t;  // never reused; 0 = nobody

/// An owner that is only a name: the same id at every asking.
OwnerId ownerKey(std::string_view name);

/// What is shared by reference. What nobody refers to any more is destroyed at the end of the step, never earlier.
class Object {
public:
    Object();
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    OwnerId id() const { return id_; }
    bool alive() const { return holder_->references_ > 0 && !holder_->dying_; }
    void retain() const { ++holder_->references_; }
    void release() const;

    /// The virtual part of making: create() calls it once, after the constructors.
    virtual void finishCreation() { onCreate(); }

protected:
    virtual void onCreate() {}
    /// Its end, while it is still whole: the destructors follow.
    virtual void dismantle() {}
    /// References to this object count on `holder` from here on, and `holder` destroys it.
    void shareLifeOf(Object& holder);

private:
    friend class Watch;
    friend void destroyUnreferenced();
    friend std::vector<std::pair<std::string, int>> countLivingObjects();
    OwnerId id_;
    uint32_t references_ = 1;  // the maker's, handed to the first Ref by create()
    mutable bool queued_ = false;
    bool dying_ = false;
    Object* holder_ = this;
    struct Life* life_ = nullptr;
    Object *older_, *newer_ = nullptr;  // all living objects
};

/// Counts as a reference. Converts between related classes.
template <class T>
class Ref {
public:
    Ref(T* shared = nullptr) : to_(shared) {
        if (to_) counted().retain();
    }
    Ref(const Ref& other) : Ref(other.get()) {}
    Ref(Ref&& other) noexcept : to_(std::exchange(other.to_, nullptr)) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(other.get()) {}
    ~Ref() {
        if (to_) counted().release();
    }
    Ref& operator=(Ref other) noexcept {
        std::swap(to_, other.to_);
        return *this;
    }

    T* get() const { return to_; }
    T* operator->() const { return to_; }
    T& operator*() const { return *to_; }
    explicit operator bool() const { return to_; }
    template <class U>
    bool operator==(const Ref<U>& other) const {
        return to_ == other.get();
    }
    bool operator==(const T* other) const { return to_ == other; }

private:
    const Object& counted() const { return *to_; }  // a class may have a retain() or release() of its own
    T* to_;
};

/// The untyped part of WeakRef.
class Watch {
public:
    explicit Watch(Object* watched = nullptr);
    Watch(const Watch& other);
    Watch(Watch&& other) noexcept : life_(std::exchange(other.life_, nullptr)) {}
    Watch& operator=(Watch other) noexcept {
        std::swap(life_, other.life_);
        return *this;
    }
    ~Watch();
    Object* object() const;  // null once nobody refers to it any more

private:
    struct Life* life_ = nullptr;
};

/// Does not keep its object alive; null once that is gone.
template <class T>
class WeakRef {
public:
    WeakRef(T* watched = nullptr) : watch_(watched), to_(watched) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> WeakRef(const Ref<U>& watched) : WeakRef(watched.get()) {}
    T* get() const { return watch_.object() ? to_ : nullptr; }

private:
    Watch watch_;
    T* to_;
};

/// Constructs, then calls onCreate(). Both may make a Ref to the new object.
template <class T, class... A>
Ref<T> create(A&&... args) {
    T* made = new T(std::forward<A>(args)...);
    made->finishCreation();
    Ref<T> first(made);
    static_cast<Object*>(made)->release();  // the maker's reference
    return first;
}

/// Destroys what nobody refers to any more; the loop calls it at the end of each step.
void destroyUnreferenced();

/// How many objects of each class live now: the difference of two countings shows what a screen left behind.
std::vector<std::pair<std::string, int>> countLivingObjects();
}  // namespace engine
