#pragma once
#include "model/elements/IPickableItem.h"
#include "viewmodel/interactions/Interaction.h"

namespace tessor {

struct ClipboardData {
  Ref<IPickableItem> ClipboardObject;  // a clone of the copied element or region
  bool IsContentCopy = false;          // true for the covering of a whole face, false for a shape drawn on it
};

// How one kind of view copies and pastes, and which clipboard contents it accepts.
struct ICopyPasteAcceptor {
  virtual ~ICopyPasteAcceptor() = default;
  // Starts the tool that places the copy or covers surfaces with it.
  virtual void Paste(UiCommandContext& context, const ClipboardData& copiedObject) = 0;
  virtual ClipboardData Copy(const UiCommandContext& context, const Ref<IPickableItem>& sourceObject,
                             Ref<IPickableItem> copiedObject) = 0;
  // Whether Paste would do anything in the open tab.
  virtual bool CanAcceptCurrent(const ClipboardData& copiedObject, const UiCommandContext& context) const = 0;
};

Ref<ICopyPasteAcceptor> MakeFloorViewAcceptor();
Ref<ICopyPasteAcceptor> MakeWallViewAcceptor();
Ref<ICopyPasteAcceptor> MakeRegionViewAcceptor();
Ref<ICopyPasteAcceptor> MakeView3DAcceptor();

// The planner's clipboard. It keeps its content until the next copy.
class ClipboardManager {
 public:
  explicit ClipboardManager(UiCommandContext& context) : _context(context) {}

  bool CanCopySelection() const;  // true for everything but walls and roof slopes
  bool CanPasteCurrent() const { return !ClipboardEmpty() && _accepted; }
  bool ClipboardEmpty() const { return _content.ClipboardObject == nullptr; }

  void Copy();
  void Paste();

  // Each kind of view has its own acceptor, so call this when the view changes.
  void SetAcceptor(Ref<ICopyPasteAcceptor> acceptor);
  // Call this when the open tab changes: what can be pasted depends on the tab.
  void UpdateAcceptance();

 private:
  UiCommandContext& _context;
  Ref<ICopyPasteAcceptor> _acceptor;  // may be null
  ClipboardData _content;
  bool _accepted = false;
};

namespace ClipboardInteractions {

void Copy(UiCommandContext& context);
void Paste(UiCommandContext& context);

}  // namespace ClipboardInteractions

using UCopyButtonClick = Interaction<ClipboardInteractions::Copy>;
using UPasteButtonClick = Interaction<ClipboardInteractions::Paste>;

}  // namespace tessor
