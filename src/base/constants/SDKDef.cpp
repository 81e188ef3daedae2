/*
 * Puts together event ids, picks help sections by sales channel and numbers the languages. The
 * event ids are a fixed beginning with the entrance or step added as it is, without a separator.
 */
#include "base/constants/SDKDef.h"

#include <algorithm>
#include <iterator>

namespace gSDKDef {

std::string openRechargeGiftEvent(std::string_view entrance, bool byPage) {
    return std::string(byPage ? TDonEvent::open_rechargegift_bypage : TDonEvent::open_rechargegift).append(entrance);
}

std::string readyBuyEvent(std::string_view entrance, bool byPage) {
    return std::string(byPage ? TDonEvent::ready_buy_bypage : TDonEvent::ready_buy).append(entrance);
}

std::string guideStepEvent(int step) { return TDonEvent::guideStep + std::to_string(step); }

bool isPurchaseProof(std::string_view field) {
    // Compares the exact spelling, capitals included.
    return field == "receipt" || field == "base64" || field == "signature" || field == "originalJson";
}

TextValue HelpSection::forChannel(std::string_view channel) const {
    const bool english = channel == "en", korean = channel.starts_with("ko_");
    // WIB goes before EN and KO, so a section that has it never shows those two on these channels.
    // BUILD_MASTERY has none and gives 302 for "en".
    if ((english || korean) && WIB) return WIB;
    if (english && EN) return EN;
    if (korean && KO) return KO;
    return all;
}

std::optional<int> ClientLanguage(std::string_view code) {
    // The order is the numbering: "ar" is 1 and "ko" 18, so an insertion shifts all that follow.
    static constexpr std::string_view numberedFromOne[] = {
        "ar", "en", "fa", "es", "tr", "de", "fr",    "it",    "pt",
        "ru", "ro", "ja", "pl", "id", "vi", "zh-CN", "zh-TW", "ko",
    };
    const auto found = std::ranges::find(numberedFromOne, code);
    if (found == std::end(numberedFromOne)) return {};
    return static_cast<int>(found - std::begin(numberedFromOne)) + 1;
}

}
