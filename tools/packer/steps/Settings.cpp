#include "engine/host/Device.h"
#include "framework/core/LogSettings.h"
#include "tools/packer/Steps.h"

#include <algorithm>

namespace {

struct SettingsClass
{
    const FieldTable& (*fields)();
    void (*check)(const Json& settings, FieldContext& context);
};

template <class T>
constexpr SettingsClass Describe = {&T::Fields, [](const Json& settings, FieldContext& context) {
                                        T record;
                                        T::Fields().Read(&record, settings, context);
                                    }};

// All that there are: a file is named after its class.
constexpr SettingsClass classes[] = {
    Describe<DeviceSettings>,
    Describe<Qel::LogSettings>,
};

class FileContext : public FieldContext
{
public:
    FileContext(const SourceFile& file, const JsonPlaces& places) : file(file), places(places) {}
    void Report(const std::string& text) override { file.Mistake(text); }
    int LineOf(const Json& holder, size_t index) override { return places.LineOf(holder, index); }

private:
    const SourceFile& file;
    const JsonPlaces& places;
};

}

void PackSettings(SourceFile& file)
{
    const auto nameOf = [](const SettingsClass& known) { return known.fields().ClassName(); };
    const auto found = std::ranges::find(classes, file.Name(), nameOf);
    if (found == std::end(classes))
    {
        std::vector<std::string_view> valid;
        std::ranges::transform(classes, std::back_inserter(valid), nameOf);
        return file.MistakenName(file.Name(), "is no class of settings", valid);
    }
    JsonPlaces places;
    const Json settings = file.ReadJson(&places);
    if (settings.IsMissing())
        return;
    FileContext context(file, places);
    found->check(settings, context);
    file.Add(AssetKind::Settings, file.Bytes());
}
