// Brings a camera's finished picture to the screen, and changes it on the way, unless it is only to COPY it.
#ifdef VERTEX

void main() { gl_Position = vec4(gl_VertexID == 1 ? 3 : -1, gl_VertexID == 2 ? 3 : -1, 0, 1); }

#else

uniform highp sampler2D picture;
uniform vec2 corner;  // where it starts in the target
uniform float contrast, saturation, vignette;
out vec4 colour;

const vec3 Brightness = vec3(0.299, 0.587, 0.114);

vec3 Picture(vec2 point) { return texture(picture, point / vec2(textureSize(picture, 0))).rgb; }

#ifdef SMOOTH
// Blurs along the edges that the brightness of the diagonal neighbours shows.
vec3 Smoothed(vec2 point) {
  vec3 centre = Picture(point);
  float here = dot(centre, Brightness);
  float topLeft = dot(Picture(point + vec2(-1, 1)), Brightness);
  float topRight = dot(Picture(point + vec2(1, 1)), Brightness);
  float lowLeft = dot(Picture(point + vec2(-1, -1)), Brightness);
  float lowRight = dot(Picture(point + vec2(1, -1)), Brightness);
  float darkest = min(here, min(min(topLeft, topRight), min(lowLeft, lowRight)));
  float brightest = max(here, max(max(topLeft, topRight), max(lowLeft, lowRight)));
  if (brightest - darkest < max(0.05, brightest * 0.125)) return centre;

  vec2 edge = vec2(topLeft + topRight - lowLeft - lowRight, topLeft + lowLeft - topRight - lowRight);
  float flatness = max((topLeft + topRight + lowLeft + lowRight) * 0.03, 0.008);
  edge = clamp(edge / (min(abs(edge.x), abs(edge.y)) + flatness), -8.0, 8.0);
  vec3 near = 0.5 * (Picture(point - edge / 6.0) + Picture(point + edge / 6.0));
  vec3 wide = 0.5 * near + 0.25 * (Picture(point - edge / 2.0) + Picture(point + edge / 2.0));
  float brightness = dot(wide, Brightness);
  return brightness < darkest || brightness > brightest ? near : wide;
}
#endif

#ifdef COPY
void main() { colour = texelFetch(picture, ivec2(gl_FragCoord.xy), 0); }
#else
void main() {
  vec2 point = gl_FragCoord.xy - corner;
  colour = texelFetch(picture, ivec2(point), 0);
#ifdef SMOOTH
  colour.rgb = Smoothed(point);
#endif
  colour.rgb = (colour.rgb - 0.5) * contrast + 0.5;
  colour.rgb = mix(vec3(dot(colour.rgb, Brightness)), colour.rgb, saturation);
  vec2 fromCentre = point / vec2(textureSize(picture, 0)) - 0.5;
  colour.rgb *= 1.0 - vignette * smoothstep(0.15, 1.0, dot(fromCentre, fromCentre) * 2.0);
}
#endif

#endif
