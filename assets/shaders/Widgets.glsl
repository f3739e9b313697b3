// The user interface: rectangles, sprites, texts and pictures, in pixels from the bottom left.
#ifdef VERTEX

layout(location = 0) in vec2 position;
layout(location = 1) in vec2 coordinate;
layout(location = 2) in vec4 colour;  // alpha, red, green, blue
uniform vec2 screen;
out vec2 place;
out vec2 picturePoint;
out vec4 tint;

void main() {
  gl_Position = vec4(position / screen * 2.0 - 1.0, 0, 1);
  place = position;
  picturePoint = coordinate;
  tint = colour.yzwx;
}

#else

uniform sampler2D picture;
uniform float sharpness;  // of the picture
uniform vec4 clip;        // left, bottom, right, top
uniform vec2 softness;
in vec2 place;
in vec2 picturePoint;
in vec4 tint;
out vec4 colour;

void main() {
  vec2 inside = min(place - clip.xy, clip.zw - place);
  vec2 shown = clamp(inside / max(softness, vec2(1e-3)), 0.0, 1.0);
  colour = tint;
#ifdef PICTURE  // a sprite, a glyph or a picture
  colour *= texture(picture, picturePoint, sharpness);
#endif
  colour.a *= shown.x * shown.y;
}

#endif
