/*
 * Lists the members of the channel settings with the names and descriptions by which a FieldTable
 * knows them. Each table is built at the first call of Fields and shared by later ones. A new
 * member needs its own Add here to be in the table.
 */
#include "framework/shell/device/ChannelSettings.h"

namespace Qel {

const FieldTable& ChannelInfo::Fields()
{
    using S = ChannelInfo;
    // The id given here is a fallback: ChannelManager replaces it when the device reports one that
    // is not empty.
    static const FieldTable table =
        FieldTable::Of<S>("ChannelInfo")
            .Add("channel", &S::channel, "Its name")
            .Add("id", &S::id, "The id that the device reports")
            .Add("suffix", &S::suffix, "What its package names end in")
            .Add("needReal", &S::needReal, "Players must prove their age")
            .Add("isChina", &S::isChina, "Platforms use their services for China")
            .Add("single", &S::single, "The offline edition")
            .Add("needPrivacy", &S::needPrivacy, "Players must accept the agreements before they sign in")
            .Add("needPrivacyDialog", &S::needPrivacyDialog,
                 "The agreements are shown in a dialog at the start")
            .Add("social", &S::social, "Platforms to sign in with; an empty list allows none")
            .Add("ad", &S::ad, "Networks that may show ads; none for all");
    return table;
}

const FieldTable& ChannelSettings::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ChannelSettings>("ChannelSettings")
            .Add("channels", &ChannelSettings::channels, "All channels")
            .Add("privacy", &ChannelSettings::privacy, "The program does not read it");
    return table;
}

}
