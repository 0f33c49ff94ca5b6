/*
 * Ties both addresses to their names in the settings asset, by a table built at the first call.
 */
#include "screens/start/LinkSettings.h"

const FieldTable& LinkSettings::Fields()
{
    static const FieldTable table =
        FieldTable::Of<LinkSettings>("LinkSettings")
            .Add("userAgreement", &LinkSettings::userAgreement, "Address of the user agreement")
            .Add("privacyPolicy", &LinkSettings::privacyPolicy, "Address of the privacy policy");
    return table;
}
