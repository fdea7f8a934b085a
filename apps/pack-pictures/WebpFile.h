#pragma once

#include <string>

#include "engine/draw/Picture.h"

std::string AsWebp(const Engine::Picture& picture, bool isExact);
