#pragma once

namespace engine {
/// What the map holds for the key, or else an empty value.
template <class Map, class Key = typename Map::key_type>
const typename Map::mapped_type& valueIn(const Map& map, const Key& key) {
    static const typename Map::mapped_type none{};
    const auto found = map.find(key);
    return found == map.end() ? none : found->second;
}
/// The same of a temporary, as a copy.
template <class Map, class Key = typename Map::key_type>
typename Map::mapped_type valueIn(const Map&& map, const Key& key) {
    return valueIn(map, key);
}
/// What the map holds for the key, or else the third.
template <class Map, class Key = typename Map::key_type>
typename Map::mapped_type valueIn(const Map& map, const Key& key, typename Map::mapped_type otherwise) {
    const auto found = map.find(key);
    return found == map.end() ? otherwise : found->second;
}
}  // namespace engine
