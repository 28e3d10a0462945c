// The module's border: no exception leaves it. Each export names the result with which it fails.
#pragma once

template <typename Result, typename Work>
Result Guarded(Result failure, Work work) noexcept {
    try {
        return work();
    } catch (...) {
        return failure;
    }
}
