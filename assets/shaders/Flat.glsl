// Shapes, pictures and texts that lie flat on the screen, in the vertices' colours.
#ifdef VERTEX

layout(location = 0) in vec3 position;
layout(location = 1) in vec2 coordinate;
layout(location = 2) in vec4 colour;  // alpha, red, green, blue
uniform mat4 transform;
out vec2 picturePoint;
out vec4 tint;

void main() {
  gl_Position = transform * vec4(position, 1);
  gl_Position.z = 0.0;  // depth neither hides nor clips
  picturePoint = coordinate;
  tint = colour.yzwx;
}

#else

uniform vec4 materialColour;
uniform sampler2D picture;
uniform float sharpness;  // added to the level of detail
uniform vec4 outlineColour;
in vec2 picturePoint;
in vec4 tint;
out vec4 colour;

void main() {
  colour = tint * materialColour;
#ifdef PICTURE
  vec4 texel = texture(picture, picturePoint, sharpness);
#ifdef OUTLINE  // the picture's brightness is the letter, its alpha the letter with its outline
  colour = vec4(mix(outlineColour.rgb, colour.rgb, texel.r), texel.a * colour.a);
#else
  colour *= texel;
#endif
#endif
}

#endif
