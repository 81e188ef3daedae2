#pragma once
#include <string>
#include <string_view>
#include <unordered_set>

#include "state/realm/dice.h"

/// The gLanguage of "ar", "en", "ko"...; English for one that this edition lacks.
int languageOfCode(std::string_view code);

/// Makes up names from the words of res/tables/names.csv, none twice.
class NameGiver {
public:
    struct Name {
        std::string text, language;
        int64_t head = 1;  // that goes with it
    };
    explicit NameGiver(Dice dice) : dice_(dice) {}

    void reserve(std::string_view name) { take(name); }
    // From any language when none is given.
    Name lord(std::string_view language = {}) { return make("lord", language); }
    Name alliance() { return make("alliance", {}); }
    Name legion() { return make("legion", {}); }
    std::string abbreviation();

private:
    Name make(std::string_view of, std::string_view language);
    bool take(std::string_view name);

    Dice dice_;
    std::unordered_set<std::string> taken_;
};
