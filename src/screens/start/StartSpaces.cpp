/*
 * Builds the root pages of the scenes before the hub: StartSpace::InitBefore asks the subclass for
 * its page, then registers it with its first state.
 */
#include "screens/start/StartSpaces.h"

#include "game/session/CenterManager.h"
#include "screens/start/LoginPage.h"
#include "screens/start/ReadyPage.h"

// The base makes the page current right after this, so the map session learns of it.
void StartSpace::InitBefore()
{
    ::Global::Init();
    rootPage = MakeRootPage();
    Page()->RegisterRootPage(rootPage, rootPage->InitState());
}

// Names MobileGameUISpace as the base, since StartSpace between them has no field table.
const FieldTable& ReadySpace::Fields()
{
    static const FieldTable table = FieldTable::Of<ReadySpace>("ReadySpace").Base<Qel::MobileGameUISpace>();
    return table;
}

std::shared_ptr<Qel::NodePage> ReadySpace::MakeRootPage()
{
    // The root page keeps a reference to this page, so the page must outlive it.
    return std::make_shared<ReadyPage>(*Page());
}

const FieldTable& LoginSpace::Fields()
{
    static const FieldTable table = FieldTable::Of<LoginSpace>("LoginSpace").Base<Qel::MobileGameUISpace>();
    return table;
}

std::shared_ptr<Qel::NodePage> LoginSpace::MakeRootPage()
{
    return std::make_shared<LoginPage>(*Page());
}

const FieldTable& ServerUISpace::Fields()
{
    static const FieldTable table = FieldTable::Of<ServerUISpace>("ServerUISpace").Base<Qel::BaseUISpace>();
    return table;
}
