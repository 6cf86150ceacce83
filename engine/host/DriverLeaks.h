#pragma once
#if __has_feature(address_sanitizer)
#include <sanitizer/lsan_interface.h>
#endif

namespace engine {

/// Graphics drivers keep a few kilobytes for ever. What is allocated while one of these lives isn't told as a leak.
#if __has_feature(address_sanitizer)
using DriverLeaks = __lsan::ScopedDisabler;
#else
struct [[maybe_unused]] DriverLeaks {};
#endif

}  // namespace engine
