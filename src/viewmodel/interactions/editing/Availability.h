#pragma once

namespace tessor {

class UiCommandContext;

enum class Edit { Undo, Redo, Copy, Paste, Delete, Center };

// Whether the user may do this now. Both the buttons and the keys go by it, except that in the Region tab Ctrl+C also
// copies the covering of a whole face.
bool IsOffered(const UiCommandContext& context, Edit edit);

}  // namespace tessor
