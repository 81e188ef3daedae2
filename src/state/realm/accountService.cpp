#include "state/realm/accountService.h"

#include <fmt/format.h>

#include <random>
#include <set>

#include "engine/phone/phone.h"

static std::set<std::pair<std::string, std::string>> authorised;

std::string accountService::secret() {
    std::random_device random;
    std::string text;
    for (int i = 0; i < 4; ++i) text += fmt::format("{:08x}", random());
    return text;
}

std::string accountService::authorise(std::string_view user) {
    std::string authId = secret();
    authorised.emplace(user, authId);
    return authId;
}

std::string accountService::authoriseTyped(std::string_view user) {
    return engine::build() == engine::Build::Developer ? authorise(user) : "";
}

bool accountService::isAuthorised(std::string_view user, std::string_view authId) {
    return !user.empty() && authorised.contains({std::string(user), std::string(authId)});
}
