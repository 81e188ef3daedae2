/*
 * Keeps named cooldowns as a begin time and a length, and works out what is left from the server's
 * clock whenever it is asked. Nothing ticks or expires by itself: an entry stays in the map until
 * it is reset, replaced, or found to be over by inCD(). Components built on one map share all of
 * this, removals included.
 */
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "base/records/serverTime.h"

/// Cooldowns by name, on the server's clock.
class CDComponent {
public:
    struct Cooldown {
        int64_t beginTime = 0, seconds = 0;
    };
    using Cooldowns = std::map<std::string, Cooldown>;
    /// Two that are made with the same map see each other's.
    explicit CDComponent(std::shared_ptr<Cooldowns> running = std::make_shared<Cooldowns>()) : running_(std::move(running)) {}

    void setCD(std::string key, int64_t beginTime, int64_t seconds) {
        running_->insert_or_assign(std::move(key), Cooldown{beginTime, seconds});
    }
    void resetCD(const std::string& key) { running_->erase(key); }
    /// Forgets one that is over.
    bool inCD(const std::string& key) {
        // Begun at 100 for 30 seconds, it has 20 left at 110 and is over at exactly 130.
        if (getCDRemainTime(key) > 0) return true;
        running_->erase(key);
        return false;
    }
    // Still gives the length of a cooldown that is over, as long as no inCD() has dropped it.
    int64_t getCD(const std::string& key) const { return of(key).seconds; }
    std::optional<int64_t> getCDBeginTime(const std::string& key) const {
        return running_->contains(key) ? std::optional(of(key).beginTime) : std::nullopt;
    }
    int64_t getCDRemainTime(const std::string& key) const {
        const Cooldown cooldown = of(key);
        return std::max<int64_t>(0, cooldown.beginTime + cooldown.seconds - serverTime());
    }

private:
    // A name without an entry reads as begin 0 and length 0, so its remaining time comes out as 0.
    Cooldown of(const std::string& key) const {
        const auto found = running_->find(key);
        return found == running_->end() ? Cooldown{} : found->second;
    }
    // Must not be null: each method goes through it unchecked.
    std::shared_ptr<Cooldowns> running_;
};
