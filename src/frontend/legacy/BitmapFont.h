#pragma once
#include <map>
#include <string>

#include "engine/Component.h"
#include "engine/Rect.h"
#include "engine/graphics/Material.h"

namespace tessor {

// A font made of a picture of glyphs and a descriptor in the BMFont text format, which says where each glyph lies.
// Not used by the planner.
class BitmapFont : public engine::Component {
 public:
  struct CharInfo {
    engine::Rect Rect;               // in the picture, y from its top
    int XAdvance, XOffset, YOffset;  // XOffset counts from the current text position, YOffset from the line's top
  };

  // Set by the scene
  std::string CONFIG;  // the text of the descriptor
  int ID = 0;
  engine::Material MAT;  // Init copies it to Mat()
  Ref<engine::Texture> TX;

  int Base() const { return _base; }  // pixels of the picture from the line's top to the baseline
  bool HasKerning() const { return _hasKerning; }
  int LineHeight() const { return _lineHeight; }
  const engine::Material& Mat() const { return _matInst; }  // the glyphs' material; valid after Init
  int Outline() const { return _outline; }                  // outline thickness; 0 for no outline
  int Size() const { return _size; }
  Float2 Spacing() const { return _spacing; }
  const CharInfo* GetChar(char32_t character) const;  // null if the font lacks the character

  void Init();  // parses CONFIG; raises a FormatError if it is malformed
  void OnStarted() override { Init(); }

 private:
  std::map<int, CharInfo> _charInfos;
  bool _hasKerning = false;
  int _base = 0, _lineHeight = 0, _outline = 0, _size = 0;
  Float2 _spacing;
  engine::Material _matInst;
};

}  // namespace tessor
