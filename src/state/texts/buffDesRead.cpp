#include "state/texts/buffDesRead.h"

#include "app/common/text/format.h"
#include "app/common/text/i18n.h"

std::optional<std::string> buffDesRead::getTitleBase(int64_t effect) {
    const std::string key = "buff_name_" + std::to_string(effect);
    return hasText(key) ? std::optional(i18n(key)) : std::nullopt;
}

std::string buffDesRead::getTitleValueWithValue(int64_t, int64_t value) {
    return (value < 0 ? "" : "+") + numberText(double(value) / 10) + "%";
}
