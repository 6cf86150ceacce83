#pragma once
#include "game/core/Hold.h"
