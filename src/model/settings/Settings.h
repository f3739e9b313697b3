#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "math/measurements/Distance3.h"
#include "math/vectors/Angle.h"
#include "math/vectors/Colors.h"
#include "model/settings/ReportOptions.h"
#include "utility/Guid.h"

namespace tessor {

// The global settings and defaults of the application. Code reads them where it needs them and keeps no copy, so a
// change takes effect on the next use. Only the main thread may access them.
struct Settings {
  enum class Units { Metric = 0, Imperial = 1 };

  // Texts, identity and units
  inline static int NetworkTimeout = 10;  // seconds
  inline static std::string Language = "English";
  inline static std::string PriceCurrencySymbol = "€";
  inline static std::string GridSnappingName = "Grid snapping";
  inline static std::string ToolTipPermanentStorageSectionName = "HELP_TOOLTIPS";
  inline static std::string SettingsPermanentStorageSectionName = "SETTINGS";
  inline static std::string DefaultEnvironmentIdentificationName = "Default";
  inline static std::string SanitaryMirrorMaterialPresetName = "MIRROR_SANI";
  inline static Units OutputUnits = Units::Metric;
  inline static std::string CoreVersion = "2.19";
  inline static Guid DocumentFormatId = Guid::Parse("e53d0bf8-e0c5-47f0-8a33-939cd3136fe2");  // of files written now
  inline static bool IsHandHeldDevice = false;

  // Keys shared with other programs and services. Data made with an old key can't be read once the key is changed.
  inline static std::string ProjectCipherKey = "Tq7wNe3RbZk9Xp2MdU6sHj4VcL8yFa1G";
  inline static std::string ProjectCipherVector = "Mw2Rt8Kd5Jn3Hz7B";
  // The key table with which catalogue pictures are decrypted.
  inline static std::array<std::int32_t, 10> ImageExchangeTable{};
  inline static std::string EmailAuthenticationKey;  // of the service that delivers e-mails; empty: none

  // Limits of the caches of downloads
  static constexpr int TextureIdentifierResourceLimit = 100;
  static constexpr int PreviewIdentifierResourceLimit = 200;
  static constexpr int GeometryIdentifierResourceLimit = 30;
  static constexpr int DynamicSidebrowserLoadingElementCountThreshold = 200;

  // How far a flattened curve may deviate from the true curve, on plans and in 3D
  static constexpr float DefaultAreaFlatness = 5;
  static constexpr float Default3DAreaFlatness = 1;

  // Screen density, and the sizes of texts in pixels that follow it: written by SetDpi
  inline static float ScreenPixelsPerInch = 96;
  inline static float ScreenPixelsPerCm = 96 / 2.54f;
  inline static Distance ScreenPixelSize = Distance::FromMM(10) / (96 / 2.54f);
  inline static float TextScale = 1;
  inline static int DimensionsTextSize = 15;
  inline static int AreaDimensionTextSize = 15;
  inline static int CoordinateSpaceAxisTextSize = 15;
  inline static int TilingRegionOffsetKeyPointPriorityTextSize = 12;  // the same at every density

  // Defaults of new elements
  inline static Distance DefaultWallHeight = Distance::FromCM(250);
  inline static Distance DefaultWallThickness = Distance::FromCM(15);
  inline static Distance DefaultApertureThickness = Distance::FromCM(15);
  inline static Distance DefaultApertureMountingDepth;  // Not used by the planner.
  inline static Distance DefaultWindowApertureMountingHeight = Distance::FromCM(100);
  inline static Distance DefaultDoorApertureMountingHeight;
  inline static Distance DefaultApertureMountingHeightTopOffset = Distance::FromCM(10);
  inline static Distance DefaultApertureGlassThickness = Distance::FromMM(3);  // Not used by the planner.
  inline static Distance3 DefaultBlockSize = Distance3::FromCM(100, 20, 120);
  inline static Distance3 DefaultDividerSize = Distance3::FromCM(20, 100, 200);
  inline static Distance3 DefaultCornerMuralSize = Distance3::FromCM(45, 45, 100);
  inline static Distance DefaultFreeMuralHeight = Distance::FromCM(20);
  inline static Angle RoofBevelDefaultAngle = Angle::FromDegrees(45);
  inline static float RoofBevelDefaultMountingHeightMultiplier = 0.5f;
  inline static Distance DefaultTilingOutsideDistance = Distance::FromMM(1.59f);
  inline static Distance DefaultTilingInsideDistance = Distance::FromMM(3.18f);  // Not used by the planner.

  // Minimum sizes in a room, and the distances within which things count as touching
  inline static Angle MinimumWallAngle = Angle::FromDegrees(5);
  inline static Distance MinimumWallLength = Distance::FromCM(10);
  inline static Distance MinimumBlockSize = Distance::FromCM(1);
  inline static Distance MinimumDimensionSize = Distance::FromCM(1);
  inline static Distance MinimumRegionSize = Distance::FromCM(5);
  inline static Distance DistanceMaximumValue = Distance::FromM(100);  // the longest length that can be typed
  inline static Distance WallKnotAttachEpsilon = Distance::FromMM(20);
  inline static Distance SocketAttachEpsilon = Distance::FromMM(2);
  inline static Distance BlockAutoBindScreenDistance = Distance::FromMM(5);
  inline static Distance ProximityIndicatorDistance = Distance::FromMM(100);
  inline static float OverlapIndicatorEpsilon = 0.001f;
  inline static float AdjointIndicatorEpsilon = 0.001f;

  // How far beside an element a pointer still hits it. These tolerances are 0 for a mouse; SetHandledTolerance widens
  // them for fingers.
  inline static Distance RoofBevelPickTolerance, WallPickTolerance, WallKnotPickTolerance, BlockPickTolerance,
      AperturePickTolerance, SaniPickTolerance, SizeGizmoPickTolerance, RotateGizmoPickTolerance,
      OffsetGizmoPickTolerance, RegionPickTolerance;
  inline static Distance NavigationViewCameraMarkersPickTolerance, NavigationViewRoofBevelPickTolerance,
      NavigationViewRegionPickTolerance, NavigationViewWallPickTolerance, NavigationViewBlockPickTolerance,
      NavigationViewAperturePickTolerance, NavigationViewRoomObjectPickTolerance;

  // Sizes of gizmos, markers and strokes, as measured on the screen
  inline static Distance GizmoSideLength = Distance::FromMM(3);
  inline static Distance RotationGizmoOffset = Distance::FromMM(4.5f);
  inline static Distance WallKnotSideSize = Distance::FromMM(1.5f);
  inline static Distance RegionOffsetGizmoRadius = Distance::FromMM(2);
  inline static float RegionOffsetPenWidth = 1.5f;
  inline static Distance RegionOffsetKeyPointRadius = Distance::FromMM(0.8f);
  inline static Distance SocketGizmoRadius = Distance::FromMM(30);
  inline static Distance RulerMarkerSideLength = Distance::FromMM(2);
  inline static Distance RulerMarkerRadius = Distance::FromMM(1.5f);
  inline static Distance RulerConnectionPathLength = Distance::FromMM(12);
  inline static Distance RegionDrawingBehaviorCrosshairSideSize = Distance::FromMM(2);
  inline static Distance CoordinateSpaceArrowHandleLenght = Distance::FromMM(10);
  inline static Distance CoordinateSpaceArrowLength = Distance::FromMM(3);
  inline static Angle CoordinateSpaceArrowAngle = Angle::FromDegrees(4);
  inline static Distance NavigationViewDefaultCameraLocationMarkerRadius = Distance::FromMM(2);
  inline static Distance NavigationViewDefaultFOVIndicatorSize = Distance::FromMM(15);
  inline static float AdditionalDimensionHitboxScale = 1;
  inline static float WallKnotGizmoStrokeThickness = 0;
  inline static float PossibleWallStartingPointGizmoStrokeThickness = 0;
  inline static float ConstructionSnappingStrokeWidth = 2;
  inline static float ApertureArcStrokeThickness = 1;
  inline static float ApertureLineStrokeThickness = 1;
  inline static Distance WallStrokeThickness = Distance::FromMM(0.5f);
  inline static Float4 ManipulatorArrowSize{80, 80, 800, 1};

  // Zoom, grid and keyboard of the 2D views
  inline static float ScaleMultiplier = 1.2f;
  inline static float MinimumScale = 0.01f;
  inline static float MaximumScale = 5;
  inline static float NavigationViewAdditionalScale = 1.1f;
  inline static float ZoomAnimationTimeMs = 300;
  inline static Distance DefaultZoom = Distance::FromM(7);
  inline static int BigGridLineEvery = 10;
  inline static Distance SmallGridLineStep = Distance::FromCM(10);
  inline static Distance KeyboardSpeedUnitsPerSecond = Distance::FromM(1);
  inline static Angle KeyboardRotationUnitsPerSecond = Angle::FromDegrees(50);

  // The 3D camera
  inline static float MouseScrollNavigationSpeed3D = 200;
  inline static float MouseNavigationSpeed3D = 0.3f;
  inline static float MouseOrbitNavigationSpeed3D = 0.7f;
  inline static float PinchNavigationSpeed3D = 125;
  inline static float DragNavigationSpeed3D = 0.1f;  // Not used by the planner.
  inline static float Drag3FingersNavigationSpeed3D = 5;
  inline static float Drag2FingersNavigationSpeed3D = 2.5f;
  inline static Angle DefaultFieldOfView = Angle::FromDegrees(45);
  inline static Angle MinimumFieldOfView = Angle::FromDegrees(30);
  inline static Angle MaximumFieldOfView = Angle::FromDegrees(130);
  inline static float DefaultNearClipPlane = 1;
  inline static float DefaultFarClipPlane = 20000;
  inline static float MinimumOrbitDistance = 5;
  inline static float MinimumCameraHeight = 2;

  // The PDF report
  inline static Distance PdfViewWallStrokeThickness = Distance::FromMM(5);
  inline static Distance PdfLeftBorder = Distance::FromCM(4);
  inline static Distance PdfRightBorder = Distance::FromCM(4);
  inline static Distance PdfBottomBorder = Distance::FromCM(5);
  inline static Distance PdfTopBorder = Distance::FromCM(5);
  inline static Distance WatermarkSafeZoneOffset = Distance::FromCM(2);
  inline static Distance WatermarkMaxSize = Distance::FromCM(2);
  inline static int PdfTableFontSize = 7;
  inline static int PdfTableHeaderFontSize = 9;
  inline static WatermarkPosition BrandPosition = WatermarkPosition::LeftTop;
  inline static RoomObjectsPartListColumns RoomObjectsPartListAvailableColumns = RoomObjectsPartListColumns::All;
  inline static TilesPartListColumns TilesPartListAvailableColumns = TilesPartListColumns::All;

  // Colours of walls and blocks
  inline static Float4 ConstructionFillColor{0.5f, 0.5f, 0.5f, 0.39f};
  inline static Float4 ConstructionStrokeColor = Colors::Black;
  inline static Float4 ConstructionHighlightColor{0.941f, 0.49f, 0, 0.61f};
  inline static Float4 RectangularObjectHighlightColor{0.941f, 0.49f, 0, 0.61f};
  inline static Float4 ConstructionSnappingColor{0.886f, 0.886f, 0.886f, 0.8f};
  inline static Float4 ConstructionSnappingStrokeColor{0.86f, 0, 1, 0.86f};
  inline static Float4 RectangularObjectSelectionColor{0.247f, 0.305f, 0.384f, 0.5f};
  inline static Float4 HighlightWallStrokeColor = Colors::Blue;
  inline static Float4 WallDrawFillColor = Colors::White;
  inline static Float4 WallSwitchingArrowColor{0.329f, 0.329f, 0.329f, 1};

  // Colours of roof slopes
  inline static Float4 RoofBevelHighlightColor{0.941f, 0.49f, 0, 0.61f};
  inline static Float4 RoofBevelSelectedColor{0.247f, 0.305f, 0.384f, 0.5f};
  inline static Float4 RoofBevelFillColor{0.5f, 0.5f, 0.5f, 0.29f};

  // Colours of regions and tiles
  inline static Float4 RegionHoveredStrokeColor = Colors::Blue;
  inline static Float4 RegionSelectedStrokeColor = Colors::Blue;
  inline static Float4 RegionDrawingPreviewFillColor{0, 1, 0, 0.1f};
  inline static Float4 RegionStrokeColor = Colors::Black;
  inline static Float4 RegionDrawingBehaviorCrosshairColor = Colors::Black;
  inline static Float4 RegionDrawingStrokeColor = Colors::Green;
  inline static Float4 RegionHoveredFillColor{0.38f, 0.466f, 0.584f, 0.2f};
  inline static Float4 RegionSelectedFillColor{0.941f, 0.49f, 0, 0.2f};
  inline static Float4 RegionSelectedHoverFillColor{0.941f, 0.49f, 0, 0.1f};
  inline static Float4 TilePreviewGridColor{0, 0, 1, 0.6f};
  inline static Float4 TileGridColor{0, 0, 0, 0.6f};
  inline static Float4 RegionAssignPreviewColor{0, 1, 0, 0.4f};
  inline static Float4 TexturedRegionFillColor{0.56f, 0.7f, 0.56f, 0.39f};
  inline static Float4 FullTileFillColor{0, 0.25f, 0, 0.412f};
  inline static Float4 HalfTileFillColor{1, 0.549f, 0, 0.412f};
  inline static Float4 LessThenHalfTileFillColor{0.784f, 0, 0, 0.412f};
  inline static Float4 RegionDrawingBehaviorCrosshairBrushColor{1, 1, 1, 0.5f};

  // Colours of doors, windows and furnishing objects
  inline static Float4 ApertureBodyStrokeColor = Colors::Black;
  inline static Float4 WallViewRoomObjectStrokeColor = Colors::Black;
  inline static Float4 RoomObjectPolygonSelectedColor{0.38f, 0.466f, 0.584f, 0.2f};
  inline static Float4 RoomObjectPolygonHighlightColor{0.941f, 0.49f, 0, 0.2f};
  inline static Float4 ApertureBodyFillColor{1, 1, 1, 0.85f};
  inline static Float4 ApertureEllipseStrokeColor{0, 0, 1, 0.81f};
  inline static Float4 ApertureEllipseFillColor{0, 1, 0, 0};
  inline static Float4 ApertureLineStrokeColor{0, 0, 0, 0.81f};
  inline static Float4 FloorViewRoomObjectFillColor{0.788f, 1, 0.8f, 0};
  inline static Float4 WallViewRoomObjectFillColor{0.788f, 1, 0.8f, 0.85f};

  // Colours of gizmos
  inline static Float4 RegionPinOffsetGizmoColor{0.86f, 0, 1, 0.86f};
  inline static Float4 SocketGizmoColor{0.86f, 0, 1, 0.86f};
  inline static Float4 WallKnotGizmoFillColor = Colors::Blue;
  inline static Float4 WallKnotGizmoStrokeColor = Colors::Blue;
  inline static Float4 WallKnotGizmoHighlightStrokeColor = Colors::Blue;
  inline static Float4 GizmoColor{0.96f, 0.96f, 1, 0.3f};
  inline static Float4 RotatorGizmoColor{0, 1, 0, 0.3f};
  inline static Float4 GizmoStrokeColor{0, 0, 0, 0.7f};
  inline static Float4 HighlightGizmoColor{0.475f, 0.475f, 0.86f, 0.61f};
  inline static Float4 HighlightRotatorGizmoColor{0.05f, 0.34f, 0.26f, 0.61f};
  inline static Float4 RegionOffsetGizmoColor = Colors::Red;
  inline static Float4 RegionPinOffsetGizmoHighlightColor{0, 1, 0, 0.86f};
  inline static Float4 PossibleWallStartingPointGizmoStrokeColor{0.5f, 0.5f, 0.5f, 1};
  inline static Float4 PossibleWallStartingPointGizmoFillColor{0.5f, 0.5f, 0.5f, 1};

  // Colours of the grid, snapping and zoom
  inline static Float4 PointSnappingOutlineColor{0.86f, 0, 1, 0.86f};
  inline static Float4 GridSnappingStrokeColor{0.86f, 0, 1, 0.86f};
  inline static Float4 LargeGridColor{0.66f, 0.66f, 0.66f, 1};
  inline static Float4 SmallGridColor{0.83f, 0.83f, 0.83f, 1};
  inline static Float4 LargeGridColorRegionView{0.8f, 0.8f, 0.8f, 1};
  inline static Float4 SmallGridColorRegionView{0.9f, 0.9f, 0.9f, 1};
  inline static Float4 MountingHeightSnappingStrokeColor{0, 1, 0, 0.8f};
  inline static Float4 ZoomToSelectionFillColor{0, 0, 1, 0.15f};
  inline static Float4 ZoomToSelectionStrokeColor{0, 0, 1, 0.88f};

  // Colours of dimensions, rulers and axes
  inline static Float4 DimensionsColor = Colors::Blue;
  inline static Float4 ThreeDManipulatorZArrowColor = Colors::Blue;
  inline static Float4 DimensionsPlanViewColor = Colors::Black;
  inline static Float4 DimensionsPlanViewAreaBackgroundPenColor = Colors::Black;
  inline static Float4 RulerMarkerPenColor = Colors::Black;
  inline static Float4 ThreeDManipulatorYArrowColor = Colors::Green;
  inline static Float4 RulerMarkerBrushColor{1, 1, 1, 0.5f};
  inline static Float4 DimensionsPlanViewAreaBackgroundBrushColor = Colors::White;
  inline static Float4 CoordinateSpaceXCoordinateSpaceAxisColor = Colors::Red;
  inline static Float4 ThreeDManipulatorXArrowColor = Colors::Red;
  inline static Float4 CoordinateSpaceYCoordinateSpaceAxisColor{0, 0.5f, 0, 1};
  inline static Float4 ThreeDManipulatorHighlightedArrowColor = Colors::Yellow;

  // Sets the screen density and the pixel and text sizes that follow from it. To draw at another density for a while,
  // use a TemporaryDpi.
  static void SetDpi(float dpi);
  // Sets only the text sizes, to `scale` times their size at 96 dpi.
  static void ScaleTexts(float scale);

  // These set OutputUnits, and default sizes that are round numbers in those units. The imperial defaults are therefore
  // not conversions of the metric ones.
  static void SetMetricSystem();
  static void SetImperialSystem();

  // These enlarge gizmos and pick tolerances for a touch screen.
  static void SetHandheld();
  static void SetHandledTolerance();
};

// Sets another screen density for the lifetime of this object: previews and prints have their own.
class TemporaryDpi {
 public:
  explicit TemporaryDpi(float dpi) : _previous(Settings::ScreenPixelsPerInch), _previousTextScale(Settings::TextScale) {
    Settings::SetDpi(dpi);
  }
  ~TemporaryDpi() {
    Settings::SetDpi(_previous);
    Settings::ScaleTexts(_previousTextScale);
  }
  TemporaryDpi(const TemporaryDpi&) = delete;
  TemporaryDpi& operator=(const TemporaryDpi&) = delete;

 private:
  float _previous, _previousTextScale;
};

}  // namespace tessor
