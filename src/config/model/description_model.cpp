#include "config/model/description_model.h"

#include <algorithm>

ModelText TextArena::keep(WideView text) {
    constexpr size_t kBlockSize = 16384;
    const size_t size = text.size() + 1;
    if (_blocks.empty() || _blocks.back().capacity() - _blocks.back().size() < size)
        _blocks.emplace_back().reserve(std::max(size, kBlockSize));
    WideText& block = _blocks.back();
    const size_t start = block.size();
    block.append(text).push_back(0);
    return block.data() + start;
}
