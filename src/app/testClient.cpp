#include "app/testClient.h"

#include "engine/text/language.h"

void TestClient::drag(std::string_view path, float share) {
    const engine::Node* node = play::find(path);
    if (!node) throw std::runtime_error("nothing is called " + std::string(path));
    const engine::Size size = node->size();
    const auto at = [&](float part) {
        if (size.h > size.w) return node->toWorld({size.w / 2, size.h * (1 - part)});
        return node->toWorld({size.w * (engine::readsRightToLeft() ? 1 - part : part), size.h / 2});
    };
    check(play::drag(at(0.5f), at(share)));
}
