/*
 * Looks up the three button captions at construction, so an existing object keeps its captions
 * when the language changes later.
 */
#include "viewmodel/DialogParameters.h"

#include "model/text/Localization.h"

namespace tessor {

DialogParameters::DialogParameters()
    : DialogConfirmButtonText(Localization::Get("UI_MESSAGEBOX_BUTTON_OK")),
      DialogCancelButtonText(Localization::Get("UI_MESSAGEBOX_BUTTON_CANCEL")),
      DialogNoButtonText(Localization::Get("UI_MESSAGEBOX_BUTTON_NO")) {}

}  // namespace tessor
