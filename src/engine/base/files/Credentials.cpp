#include "engine/base/files/Credentials.h"

#include "engine/base/LateLibrary.h"
#include "engine/base/files/Files.h"

#include <algorithm>
#include <condition_variable>
#include <cstdlib>
#include <functional>
#include <libsecret/secret.h>
#include <memory>
#include <mutex>
#include <thread>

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
    LATE_FUNCTION(library, g_, cancellable_cancel);
    LATE_FUNCTION(library, g_, cancellable_new);
    LATE_FUNCTION(library, g_, dbus_connection_call_sync);
    LATE_FUNCTION(library, g_, dbus_connection_set_exit_on_close);
    LATE_FUNCTION(library, g_, dbus_error_quark);
    LATE_FUNCTION(library, g_, io_error_quark);
    LATE_FUNCTION(library, g_, object_unref);
};

// Ends the calls that take it once the desktop has been silent for some seconds, or nobody can wait any more.
class KeyringLimit
{
public:
    explicit KeyringLimit(const std::stop_token& hurry) : hurried(hurry, cancel) {}

    operator GCancellable*() const { return cancellable.get(); }

private:
    const std::shared_ptr<GCancellable> cancellable{Secrets::Get().cancellable_new(),
                                                    Secrets::Get().object_unref};
    const std::function<void()> cancel = [this] { Secrets::Get().cancellable_cancel(*this); };
    const std::stop_callback<std::function<void()>> hurried;
    const std::jthread timer{[this](const std::stop_token& end) {
        constexpr std::chrono::seconds longest(4);
        std::mutex mutex;
        std::unique_lock lock(mutex);
        const auto isOver = [&end] { return end.stop_requested(); };
        if (!std::condition_variable_any().wait_for(lock, end, longest, isOver))
            cancel();
    }};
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

const Error keyringSilent{"The keyring does not answer"};

// It exists, but does not answer now. Takes the error.
bool IsSilent(GError* failure)
{
    constexpr int silence[] = {G_DBUS_ERROR_NO_REPLY, G_DBUS_ERROR_TIMEOUT, G_DBUS_ERROR_TIMED_OUT};
    const std::unique_ptr<GError, decltype(&g_error_free)> error(failure, g_error_free);
    return error &&
           ((error->domain == Secrets::Get().io_error_quark() && error->code == G_IO_ERROR_CANCELLED) ||
            (error->domain == Secrets::Get().dbus_error_quark() && std::ranges::count(silence, error->code)));
}

// Null when there is no service, or its answer is of another type.
Result<Answer> Ask(GDBusConnection* bus, const char* path, const char* interface, const char* method,
                   GVariant* arguments, const char* type, const KeyringLimit& limit)
{
    GError* failure = nullptr;
    Answer answer(Secrets::Get().dbus_connection_call_sync(bus, "org.freedesktop.secrets", path, interface,
                                                           method, arguments, nullptr, G_DBUS_CALL_FLAGS_NONE,
                                                           -1, limit, &failure),
                  g_variant_unref);
    if (IsSilent(failure))
        return keyringSilent;
    if (answer && !g_variant_is_of_type(answer.get(), G_VARIANT_TYPE(type)))
        answer.reset();
    return answer;
}

// Without an address the library would start a bus of its own.
bool HasSessionBus()
{
    const char* runtime = std::getenv("XDG_RUNTIME_DIR");
    return std::getenv("DBUS_SESSION_BUS_ADDRESS") ||
           (runtime && Files::Exists(std::string(runtime) + "/bus"));
}

// Null when nobody is at its address.
Result<GDBusConnection*> SessionBus(const KeyringLimit& limit)
{
    GError* failure = nullptr;
    // One connection serves all. It is never given back: a fresh one would end the program with the session.
    GDBusConnection* bus = Secrets::Get().bus_get_sync(G_BUS_TYPE_SESSION, limit, &failure);
    if (IsSilent(failure))
        return keyringSilent;
    if (bus)
        Secrets::Get().dbus_connection_set_exit_on_close(bus, false);
    return bus;
}

// Whether secrets can be had without a question to the user, which would hold up the program until it is
// answered.
Result<bool> IsServiceOpen(const KeyringLimit& limit)
{
    const auto bus = SessionBus(limit);
    if (!bus)
        return Error{bus.ErrorText()};
    if (!*bus)
        return false;
    const auto alias = Ask(*bus, "/org/freedesktop/secrets", "org.freedesktop.Secret.Service", "ReadAlias",
                           g_variant_new("(s)", "default"), "(o)", limit);
    if (!alias)
        return Error{alias.ErrorText()};
    if (!*alias)
        return false;
    const char* collection = nullptr;
    g_variant_get(alias->get(), "(&o)", &collection);
    const auto locked =
        Ask(*bus, collection, "org.freedesktop.DBus.Properties", "Get",
            g_variant_new("(ss)", "org.freedesktop.Secret.Collection", "Locked"), "(v)", limit);
    if (!locked)
        return Error{locked.ErrorText()};
    if (!*locked)
        return false;
    GVariant* value = nullptr;
    g_variant_get(locked->get(), "(v)", &value);
    const Answer isLocked(value, g_variant_unref);
    return g_variant_is_of_type(value, G_VARIANT_TYPE_BOOLEAN) && !g_variant_get_boolean(value);
}

Result<bool> IsLockedAway(const std::string& name, const KeyringLimit& limit)
{
    const auto bus = SessionBus(limit);
    if (!bus)
        return Error{bus.ErrorText()};
    if (!*bus)
        return false;
    GVariantBuilder attributes;
    g_variant_builder_init(&attributes, G_VARIANT_TYPE("a{ss}"));
    g_variant_builder_add(&attributes, "{ss}", "name", name.c_str());
    g_variant_builder_add(&attributes, "{ss}", "data", Folders::Data().c_str());
    const auto found = Ask(*bus, "/org/freedesktop/secrets", "org.freedesktop.Secret.Service", "SearchItems",
                           g_variant_new("(a{ss})", &attributes), "(aoao)", limit);
    if (!found)
        return Error{found.ErrorText()};
    if (!*found)
        return false;
    const Answer locked(g_variant_get_child_value(found->get(), 1), g_variant_unref);
    return g_variant_n_children(locked.get()) > 0;
}

bool StoreInService(const std::string& name, const std::string& text, const KeyringLimit& limit)
{
    return Secrets::Get().password_store_sync(Schema(), SECRET_COLLECTION_DEFAULT,
                                              ("Six Borders: " + name).c_str(), text.c_str(), limit, nullptr,
                                              "name", name.c_str(), "data", Folders::Data().c_str(), nullptr);
}

Result<std::string> ReadFromService(const std::string& name, const KeyringLimit& limit)
{
    const Secrets& secrets = Secrets::Get();
    GError* failure = nullptr;
    const std::unique_ptr<char, decltype(&secret_password_free)> text(
        secrets.password_lookup_sync(Schema(), limit, &failure, "name", name.c_str(), "data",
                                     Folders::Data().c_str(), nullptr),
        secrets.password_free);
    const std::unique_ptr<GError, decltype(&g_error_free)> error(failure, g_error_free);
    if (error)
        return Error{error->message};
    return std::string(text ? text.get() : "");
}

std::string PathOf(std::string_view name)
{
    return Folders::Data() + "/credentials/" + Files::SafeName(name);
}

// Lies there while the keyring has the text. Without it, a keyring that is away looks like an empty one.
std::string MarkOf(std::string_view name)
{
    return PathOf(name) + ".keyring";
}

// After the keyring has taken or given the text. That counts also when there is no room for the mark.
void Mark(std::string_view name, std::string_view text)
{
    std::ignore = text.empty() ? Files::Delete(MarkOf(name)) : Files::Append(MarkOf(name), "");
}

// "" also when none is there.
Result<std::string> ReadFromKeyring(std::string_view name, const std::stop_token& hurry)
{
    if (!HasSessionBus())
        return std::string();
    const KeyringLimit limit(hurry);
    const Result<bool> isOpen = IsServiceOpen(limit);
    if (isOpen && *isOpen)
        return ReadFromService(std::string(name), limit);
    const Result<bool> isLockedAway = isOpen ? IsLockedAway(std::string(name), limit) : isOpen;
    if (!isLockedAway)
        return Error{isLockedAway.ErrorText()};
    if (*isLockedAway)
        return Error{"The keyring is locked"};
    return std::string();
}

}

namespace Credentials {

Result<std::string> Read(std::string_view name, const std::stop_token& hurry)
{
    // The file is newer: it goes whenever the service takes a text.
    auto text = Files::Read(PathOf(name));
    if (text || Files::Exists(PathOf(name)))
        return text;
    text = ReadFromKeyring(name, hurry);
    if (text && !text->empty())
        Mark(name, *text);
    else if (text && Files::Exists(MarkOf(name)))
        return Error{"The keyring does not have it now"};
    return text;
}

std::string Get(std::string_view name)
{
    const Result<std::string> text = Read(name);
    return text ? *text : "";
}

Result<void> Set(std::string_view name, std::string_view text, const std::stop_token& hurry)
{
    // One that cannot be read may be the only key to an account.
    if (const auto kept = Files::Read(PathOf(name)); !kept && Files::Exists(PathOf(name)))
        return Error{kept.ErrorText()};
    if (HasSessionBus())
    {
        const KeyringLimit limit(hurry);
        const Result<bool> isOpen = IsServiceOpen(limit);
        if (isOpen && *isOpen && StoreInService(std::string(name), std::string(text), limit))
        {
            Mark(name, text);
            return Files::Delete(PathOf(name));
        }
    }
    return Files::WritePrivate(PathOf(name), text);
}

}
