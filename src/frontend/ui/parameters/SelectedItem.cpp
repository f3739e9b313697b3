/*
 * Builds a page row that shows a selected catalogue object as a framed picture with its name and
 * optional detail lines beside it. Build creates the widgets once and stores them; from then on
 * the right panel's events drive the row. Text and picture come by separate events, and the clear
 * event empties both. OnCreated uses the stored widgets at once, so it has to run after Build has
 * set them.
 */
#include "frontend/ui/parameters/SelectedItem.h"

#include <algorithm>

#include "frontend/drawing/CoreTexture.h"
#include "frontend/ui/kit/Kit.h"
#include "model/products/CatalogMetadata.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

constexpr int PictureSize = 72, LineHeight = 16, TwoLines = 40;

// Details that Build was not asked for have a null label, and their text is dropped here.
void Show(const engine::Alive<engine::Label>& label, const std::string& text) {
  if (label) label->SetText(text);
}

}  // namespace

void SelectedItem::OnCreated() {
  RightPanelEvents& events = Proxy().WeakEvents.RightPanel;
  On(events.ShowSelectedObjectInfoEvent, [this](const Ref<const IPreviewableMetadata>& data) { ShowInfo(*data); });
  On(events.ShowSelectedObjectPreviewEvent, [this](const Ref<ITexture>& picture) {
    // A picture that is not a CoreTexture counts as none: the preview loses its image and is
    // hidden.
    const auto shown = As<CoreTexture>(picture);
    _preview->Texture = shown ? shown->Image : nullptr;
    _preview->Object().SetActive(bool(shown));
  });
  On(events.ClearSelectedObjectInfoEvent, [this] { Clear(); });
  Clear();
}

void SelectedItem::ShowInfo(const IPreviewableMetadata& data) {
  ShowFrame("Solid", Look::Ground);
  _notSelected->SetActive(false);
  _name->SetText(data.Name.ToLocalizedString());
  Show(_maker, data.ManufacturerName);
  Show(_series, data.SeriesName.ToLocalizedString());
  Show(_orderNumber, data.OrderNumber);
}

void SelectedItem::ShowFrame(const std::string& sprite, const Float4& colour) {
  _frame->Name = sprite;
  _frame->Colour = colour;
}

void SelectedItem::Clear() {
  _preview->Object().SetActive(false);
  _preview->Texture = {};
  ShowFrame("NothingSelected", Look::Line);
  _notSelected->SetActive(true);
  for (const auto& label : {_name, _maker, _series, _orderNumber}) Show(label, {});
}

SelectedItem& SelectedItem::Build(Stack& page, ItemDetails details) {
  engine::SceneObject& row = page.Row(PictureSize);
  SelectedItem& item = row.Add<SelectedItem>();
  const Place picture{.Left = 0, .Top = 0, .Width = PictureSize, .Height = PictureSize};
  item._frame = &Kit::Plate(row, "NothingSelected", picture, Look::Line);
  item._preview = &Kit::Add<engine::Picture>(row, "Preview", picture);
  item._preview->KeepAspect = true;

  const int left = PictureSize + Look::Gap + 4;
  item._notSelected =
      &Kit::Text(row, "Not selected", {.Left = left, .Right = 0, .Top = 0, .Bottom = 0}, {.Colour = Look::Muted});
  const int lines = int(details.Maker) + int(details.Series) + int(details.OrderNumber);
  // The name gives up height so that all lines fit beside the picture, and the block is centred on
  // it. One detail leaves 40 for the name and starts at (72 - 40 - 16) / 2 = 8; three leave 72 -
  // 48 = 24 and start at 0.
  const int nameHeight = std::min(TwoLines, PictureSize - lines * LineHeight);
  int top = (PictureSize - nameHeight - lines * LineHeight) / 2;
  item._name = &Kit::Text(row, {}, {.Left = left, .Right = 0, .Top = top, .Height = nameHeight}, {.Strong = true});
  top += nameHeight;
  // An unwanted line takes no height, so the next one moves up into its place.
  const auto addLine = [&](bool wanted) -> engine::Label* {
    if (!wanted) return nullptr;
    const Place place{.Left = left, .Right = 0, .Top = top, .Height = LineHeight};
    top += LineHeight;
    return &Kit::Text(row, {}, place, {.Size = 12, .Colour = Look::Muted});
  };
  item._maker = addLine(details.Maker);
  item._series = addLine(details.Series);
  item._orderNumber = addLine(details.OrderNumber);
  return item;
}

}  // namespace tessor
