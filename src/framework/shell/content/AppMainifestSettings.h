/*
 * Holds the content settings as plain members whose initialisers are the defaults: assets come
 * from bundles, and no new content is looked for.
 */
#pragma once

#include "engine/base/fields/FieldTable.h"

#include <string>

namespace Qel {

// Where the program gets its content from.
struct AppMainifestSettings
{
    std::string Manifest = "manifest.json";
    std::string NamespaceManifest = "manifest_namespace.json";
    std::string AppInfoPath;
    bool Namespace = false;
    bool AssetBundle = true;
    bool CStatus = false;
    bool ScriptLocal = false;
    std::string ScriptKey;
    bool EditorTest = false;
    bool Single = false;
    bool Debug = false;
    bool Update = false;
    bool Auto = false;
    std::string ns = "main";

    // The table is static, so the reference stays valid after the call.
    static const FieldTable& Fields();
};

}
