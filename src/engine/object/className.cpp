/*
 * Gives the readable name of an object's dynamic type, demangled at the first request and then
 * kept in a map that is never freed.
 */
#include "engine/object/className.h"

#include <cxxabi.h>

#include <typeinfo>

namespace engine {
const std::string& className(const Object& object) {
    static std::unordered_map<std::type_index, std::string>& names = *new std::unordered_map<std::type_index, std::string>;
    std::string& name = names[typeid(object)];
    if (name.empty()) {
        char* readable = abi::__cxa_demangle(typeid(object).name(), nullptr, nullptr, nullptr);
        name = readable ? readable : "?";
        // The demangler allocates with malloc, so this must be free and not delete.
        std::free(readable);
    }
    return name;
}
}  // namespace engine
