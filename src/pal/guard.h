// The module's border: no exception leaves an export, a COM method, a dialog procedure or another callback of the
// system. Each of them names the result with which it fails.
#pragma once

template <typename Result, typename Work>
Result Guarded(Result failure, Work work) noexcept {
    try {
        return work();
    } catch (...) {
        return failure;
    }
}
