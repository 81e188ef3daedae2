#include "engine/store/record.h"

#include "engine/dev/log.h"
#include "engine/store/files.h"

namespace engine {
std::optional<Value> readRecord(const std::string& path) {
    const auto bytes = readFile(path);
    auto record = bytes ? Value::parse(*bytes) : std::nullopt;
    if (!record) logOnce(LogLevel::Error, "record", path + (bytes ? ":" + Value::faultOf(*bytes) : " is missing"));
    return record;
}
}  // namespace engine
