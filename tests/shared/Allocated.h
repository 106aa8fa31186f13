#pragma once

#include <atomic>
#include <cstddef>

// An operation of the sanitizer that the tests are built with; not every compiler brings the header.
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*taken)(const volatile void*, size_t),
                                                         void (*given)(const volatile void*));

namespace pelta {

// The bytes that `work` asks for: what is copied again and again shows in them on every machine alike,
// however busy it is.
template <class F> size_t AllocatedBy(F work) {
    static std::atomic<size_t> bytes;
    [[maybe_unused]] static const int hooked = __sanitizer_install_malloc_and_free_hooks(
        [](const volatile void*, size_t size) { bytes += size; }, [](const volatile void*) {});
    const size_t before = bytes;
    work();
    return bytes - before;
}

} // namespace pelta
