#pragma once

#include <string>

#include "engine/basics/value.h"
#include "framework/ui/pages/page_data.h"

// The record that the page is opened with, from the values of `open ID [JSON-ARRAY]`.
Pellam::PageData MakePageInput(const std::string& page, const Engine::ValueList& values);
