#include "state/constantRead.h"

#include "engine/store/table.h"

namespace {
struct Constant {
    int64_t value = 0;
    COLUMNS(value)
};
}  // namespace

int64_t constantRead::getConstValue(std::string_view key, int64_t otherwise) {
    static const engine::Table<Constant> constants("constants");
    const Constant* constant = constants.find(key);
    return constant ? constant->value : otherwise;
}
