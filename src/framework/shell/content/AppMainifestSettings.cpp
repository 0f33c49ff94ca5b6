/*
 * Describes the settings as a table of names, member pointers and texts, so that code which knows
 * just FieldTable can reach the members. The defaults are not here but in the struct. A new
 * setting needs a member there and an entry here, and the name in quotes is independent of the
 * member's, so renaming one leaves the other as it was.
 */
#include "framework/shell/content/AppMainifestSettings.h"

namespace Qel {

const FieldTable& AppMainifestSettings::Fields()
{
    using S = AppMainifestSettings;
    // Built in the first call and shared by all later ones. The language makes sure that it is
    // built once, even when several threads come first together.
    static const FieldTable table =
        FieldTable::Of<S>("AppMainifestSettings")
            .Add("Manifest", &S::Manifest, "File name of the app manifest")
            .Add("NamespaceManifest", &S::NamespaceManifest, "File name of a namespace's manifest")
            .Add("AppInfoPath", &S::AppInfoPath, "Address of the app information; empty for no app updates")
            .Add("Namespace", &S::Namespace, "Each namespace has a folder of its own")
            .Add("AssetBundle", &S::AssetBundle, "Assets come from bundles, not from the packaged resources")
            .Add("CStatus", &S::CStatus, "Stay with the content at hand: no updates, bundles or downloads")
            .Add("ScriptLocal", &S::ScriptLocal, "Use the project code of the program, not a downloaded one")
            .Add("ScriptKey", &S::ScriptKey,
                 "The Ed25519 public key, in base64, that has signed the script package")
            .Add("EditorTest", &S::EditorTest, "For tests of authors; the program does not read it")
            .Add("Single", &S::Single, "The offline edition, unless the distribution channel says otherwise")
            .Add("Debug", &S::Debug, "The project's debug mode; nothing is counted while it is on")
            .Add("Update", &S::Update, "Look for new content at the start")
            .Add("Auto", &S::Auto, "Load new content without asking")
            .Add("ns", &S::ns, "Name of the main namespace");
    return table;
}

}
