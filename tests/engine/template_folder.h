/*
 * Points the resource folder at a temporary one through an environment variable, so templates that
 * a test writes can be created by name.
 */
#pragma once

#include <cstdlib>
#include <fstream>

#include "engine/scene/templates.h"
#include "tests/platform/temporary_folder.h"

// Resources that a test writes for itself.
struct TemplateFolder {
    const TemporaryFolder folder;

    TemplateFolder() { setenv("SOLITAIRE_RESOURCES", (folder / "").c_str(), 1); }
    void Write(const std::string& name, const std::string& json) const { WriteFile("Prefabs/" + name, json); }
    void WriteFile(const std::string& name, const std::string& json) const {
        const auto file = folder / (name + ".json").c_str();
        // Names may contain folders, as "Prefabs/Label" does, and a file stream doesn't create
        // them.
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << json;
    }
};
