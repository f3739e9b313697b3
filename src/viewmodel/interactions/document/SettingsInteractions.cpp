#include "viewmodel/interactions/document/SettingsInteractions.h"

#include <algorithm>

#include "model/room/Room.h"
#include "model/services/OrvLogger.h"
#include "model/settings/PersistentConfiguration.h"
#include "model/text/Localization.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/document/RoomInteractions.h"
#include "viewmodel/interactions/sidebrowser/FixedSidebrowserItems.h"
#include "viewmodel/interactions/sidebrowser/TabInteractions.h"
#include "viewmodel/interactions/views/ViewInteractions.h"

namespace tessor {

namespace {

constexpr const char* Metric = "Metric";
constexpr const char* Imperial = "Imperial";
constexpr Distance SmallestLength = Distance::FromMM(1);

// Reads and writes the user's settings in the persistent configuration.
class Store {
 public:
  explicit Store(const UiCommandContext& context) : _provider(*context.UiState.PersistentConfigurationProvider) {}

  // Leaves `value` unchanged if the key is missing or its stored value is damaged.
  template <class T>
  void Read(const char* key, T& value) const {
    try {
      if (const auto stored = _provider.TryGetValue<T>(_section, key)) value = *stored;
    } catch (const FormatError& error) {
      OrvLogger::Warn(error.what());
    }
  }
  void Read(const char* key, Distance& value, Distance smallest = SmallestLength) const {
    float length = value.ToMM();
    Read(key, length);
    if (length >= smallest.ToMM() && length <= Settings::DistanceMaximumValue.ToMM()) value = Distance::FromMM(length);
  }

  void Write(const char* key, const std::string& value) { _provider.SetStringValue(_section, key, value); }
  void Write(const char* key, bool value) { _provider.SetBooleanValue(_section, key, value); }
  void Write(const char* key, int value) { _provider.SetIntegerValue(_section, key, value); }
  void Write(const char* key, Distance value) { _provider.SetFloatValue(_section, key, value.ToMM()); }

  std::string ReadOrStore(const char* key, const std::string& otherwise) {
    return _provider.GetValueOrSetDefault(_section, key, otherwise);
  }
  bool Has(const char* key) const { return _provider.ContainsValue(_section, key); }

 private:
  IPersistentConfigurationProvider& _provider;
  const std::string _section = Settings::SettingsPermanentStorageSectionName;
};

// If the user has not chosen units yet, the country decides between metric and imperial.
void LoadUnits(Store& store, const std::string& countryCode) {
  const bool isImperialCountry = countryCode == "US" || countryCode == "LR" || countryCode == "MM";
  if (!store.Has("UNITS") && countryCode.empty()) return;
  if (store.ReadOrStore("UNITS", isImperialCountry ? Imperial : Metric) == Imperial) Settings::SetImperialSystem();
}

void Apply(MiscStates& misc, const ChangableSettings& settings) {
  Settings::Language = settings.Language;
  Localization::SetLanguage(settings.Language);  // the captions change at once, and with them the products' names
  // Other units come before the sizes, since they bring sizes of their own.
  if (settings.Units != Settings::OutputUnits)
    settings.Units == Settings::Units::Imperial ? Settings::SetImperialSystem() : Settings::SetMetricSystem();
  Settings::SmallGridLineStep = std::clamp(settings.GridStepping, SmallestLength, Distance::FromCM(1000));
  Settings::DefaultWallHeight = settings.RoomHeight;
  Settings::DefaultWallThickness = settings.WallThickness;
  Settings::DefaultWindowApertureMountingHeight = settings.WindowMountingHeight;

  misc.GridState = settings.GridState;
  misc.View3DGridState = settings.View3DGridState;
  misc.SnappingState = settings.SnappingState;
  misc.Active3DEnvironment = settings.Environment;
  misc.ShowHelpTips = settings.HelpTipsState;
}

void WriteAll(Store store, const ChangableSettings& settings) {
  store.Write("LANGUAGE", settings.Language);
  store.Write("UNITS", std::string(settings.Units == Settings::Units::Imperial ? Imperial : Metric));
  store.Write("GRID_STEP", Settings::SmallGridLineStep);
  store.Write("QUALITY", settings.QualityLevel);
  store.Write("ENVIRONMENT", settings.Environment);
  store.Write("GRID_STATE", settings.GridState);
  store.Write("3D_VIEW_GRID_STATE", settings.View3DGridState);
  store.Write("SNAPPING_STATE", settings.SnappingState);
  store.Write("ENABLE_HELP_TIPS", settings.HelpTipsState);
  store.Write("ROOM_HEIGHT", Settings::DefaultWallHeight);
  store.Write("WALL_THICKNESS", Settings::DefaultWallThickness);
  store.Write("WINDOW_MOUNTING_HEIGHT", Settings::DefaultWindowApertureMountingHeight);
}

}  // namespace

void SettingsInteractions::Load(UiCommandContext& context, const std::string& countryCode,
                                const std::string& defaultLanguage) {
  Store store(context);
  Settings::Language = store.ReadOrStore("LANGUAGE", defaultLanguage.empty() ? Settings::Language : defaultLanguage);
  LoadUnits(store, countryCode);

  // The sizes are read after LoadUnits, so that the user's stored values override the defaults of the units.
  MiscStates& misc = context.UiState.Misc;
  store.Read("GRID_STEP", Settings::SmallGridLineStep);
  store.Read("ENVIRONMENT", misc.Active3DEnvironment);
  store.Read("ENABLE_HELP_TIPS", misc.ShowHelpTips);
  store.Read("3D_VIEW_GRID_STATE", misc.View3DGridState);
  store.Read("ROOM_HEIGHT", Settings::DefaultWallHeight);
  store.Read("WALL_THICKNESS", Settings::DefaultWallThickness);
  store.Read("WINDOW_MOUNTING_HEIGHT", Settings::DefaultWindowApertureMountingHeight, Distance::Zero);
}

void SettingsInteractions::Save(UiCommandContext& context, const ChangableSettings& settings) {
  RoomInteractions::ClearCaches(context);  // the cached catalogue lists hold texts in the old language
  Apply(context.UiState.Misc, settings);
  WriteAll(Store(context), settings);
  Room& room = UHelper::FinishRoom(context);
  if (room.Walls.empty()) room.WallHeight = Settings::DefaultWallHeight;  // so the room that is drawn next has it

  // The view, the tab and the side browser are rebuilt, so that they show the new language and units.
  UHelper::ResetGenericStates(context);
  ViewInteractions::SetFloorPlan(context);
  TabInteractions::OpenWallMural(context, false);
  context.Framework.SelectionManager->QueueForDeselect();
  auto& shownHeight = context.UiState.RightPanel.WallTab.WallHeight;
  shownHeight.Set(Distance::Zero);  // forces a change event for the same height, to show it in the new units
  shownHeight.Set(context.Framework.Room().WallHeight);
  FixedSidebrowserItems::GetSidebrowserItems(context, UiTab::WallMural);
}

void SettingsInteractions::ResetHelpTips(UiCommandContext& context) {
  context.UiState.PersistentConfigurationProvider->RemoveSection(Settings::ToolTipPermanentStorageSectionName);
  MiscStates& misc = context.UiState.Misc;
  misc.ShowHelpTips = true;
  Store(context).Write("ENABLE_HELP_TIPS", true);
  if (!misc.HelpTip.empty()) misc.ShowHelpTip(misc.HelpTip);
}

}  // namespace tessor
