#include "engine/base/files/Credentials.h"

#include "engine/base/LateLibrary.h"
#include "engine/base/files/Files.h"

#include <cstdlib>
#include <libsecret/secret.h>
#include <memory>

namespace {

// Loads ten libraries, which only a sign-in needs.
struct Secrets
{
    static const Secrets& Get()
    {
        static const Secrets functions;
        return functions;
    }

    LateLibrary library{"libsecret-1.so.0"};
    LATE_FUNCTION(library, secret_, password_free);
    LATE_FUNCTION(library, secret_, password_lookup_sync);
    LATE_FUNCTION(library, secret_, password_store_sync);
    LATE_FUNCTION(library, secret_, schema_new);
    LATE_FUNCTION(library, g_, bus_get_sync);
    LATE_FUNCTION(library, g_, dbus_connection_call_sync);
    LATE_FUNCTION(library, g_, dbus_connection_set_exit_on_close);
};

// Each data folder has texts of its own.
const SecretSchema* Schema()
{
    static const SecretSchema* schema = Secrets::Get().schema_new(
        "six-borders.credential", SECRET_SCHEMA_NONE, "name", SECRET_SCHEMA_ATTRIBUTE_STRING, "data",
        SECRET_SCHEMA_ATTRIBUTE_STRING, nullptr);
    return schema;
}

using Answer = std::unique_ptr<GVariant, decltype(&g_variant_unref)>;

Answer Ask(GDBusConnection* bus, const char* path, const char* interface, const char* method,
           GVariant* arguments)
{
    constexpr int limitMs = 2000;
    return {Secrets::Get().dbus_connection_call_sync(bus, "org.freedesktop.secrets", path, interface, method,
                                                     arguments, nullptr, G_DBUS_CALL_FLAGS_NONE, limitMs,
                                                     nullptr, nullptr),
            g_variant_unref};
}

// Whether secrets can be had without a question to the user, which would hold up the program until it is
// answered.
bool IsServiceOpen()
{
    // Without an address the library would start a bus of its own.
    const char* runtime = std::getenv("XDG_RUNTIME_DIR");
    if (!std::getenv("DBUS_SESSION_BUS_ADDRESS") &&
        !(runtime && Files::Exists(std::string(runtime) + "/bus")))
        return false;
    // One connection serves all. It is never given back: a fresh one would end the program with the session.
    GDBusConnection* bus = Secrets::Get().bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr);
    if (!bus)
        return false;
    Secrets::Get().dbus_connection_set_exit_on_close(bus, false);
    const Answer alias = Ask(bus, "/org/freedesktop/secrets", "org.freedesktop.Secret.Service", "ReadAlias",
                             g_variant_new("(s)", "default"));
    if (!alias || !g_variant_is_of_type(alias.get(), G_VARIANT_TYPE("(o)")))
        return false;
    const char* collection = nullptr;
    g_variant_get(alias.get(), "(&o)", &collection);
    const Answer locked = Ask(bus, collection, "org.freedesktop.DBus.Properties", "Get",
                              g_variant_new("(ss)", "org.freedesktop.Secret.Collection", "Locked"));
    if (!locked || !g_variant_is_of_type(locked.get(), G_VARIANT_TYPE("(v)")))
        return false;
    GVariant* value = nullptr;
    g_variant_get(locked.get(), "(v)", &value);
    const Answer isLocked(value, g_variant_unref);
    return g_variant_is_of_type(value, G_VARIANT_TYPE_BOOLEAN) && !g_variant_get_boolean(value);
}

bool StoreInService(const std::string& name, const std::string& text)
{
    return Secrets::Get().password_store_sync(
        Schema(), SECRET_COLLECTION_DEFAULT, ("Six Borders: " + name).c_str(), text.c_str(), nullptr, nullptr,
        "name", name.c_str(), "data", Folders::Data().c_str(), nullptr);
}

std::string ReadFromService(const std::string& name)
{
    const Secrets& secrets = Secrets::Get();
    const std::unique_ptr<char, decltype(&secret_password_free)> text(
        secrets.password_lookup_sync(Schema(), nullptr, nullptr, "name", name.c_str(), "data",
                                     Folders::Data().c_str(), nullptr),
        secrets.password_free);
    return text ? text.get() : "";
}

std::string PathOf(std::string_view name)
{
    return Folders::Data() + "/credentials/" + Files::SafeName(name);
}

}

namespace Credentials {

std::string Get(std::string_view name)
{
    // The file is newer: it goes whenever the service takes a text.
    if (auto text = Files::Read(PathOf(name)))
        return *std::move(text);
    return IsServiceOpen() ? ReadFromService(std::string(name)) : "";
}

Result<void> Set(std::string_view name, std::string_view text)
{
    // One that cannot be read may be the only key to an account.
    if (const auto kept = Files::Read(PathOf(name)); !kept && Files::Exists(PathOf(name)))
        return Error{kept.ErrorText()};
    if (IsServiceOpen() && StoreInService(std::string(name), std::string(text)))
        return Files::Delete(PathOf(name));
    return Files::WritePrivate(PathOf(name), text);
}

}
