#pragma once
#include <gmock/gmock.h>

#include "cmake/precompiled/Headers.h"
