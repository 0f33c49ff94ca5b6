#include "framework/shell/services/OfflineDataSettings.h"

namespace Qel {

const FieldTable& OfflineDataSettings::Fields()
{
    using S = OfflineDataSettings;
    static const FieldTable table =
        FieldTable::Of<S>("OfflineDataSettings")
            .Add("Key", &S::Key, "Cipher key of the requests, at least 8 characters")
            .Add("Url", &S::Url, "Base address; empty for no service")
            .Add("Service", &S::Service, "Its name in the log")
            .Add("Env", &S::Env, "Name of the environment whose maps are asked for");
    return table;
}

}
