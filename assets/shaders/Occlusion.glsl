// The shade in corners and below things, guessed from the depths of a picture and the ways that its surfaces face.
// With SEARCH it is found for every second pixel of every second row; without, it is smoothed and given as a factor.
// Between the two steps, red is the shade, green the distance and blue a number for the way that the surface faces.
#ifdef VERTEX

void main() { gl_Position = vec4(gl_VertexID == 1 ? 3 : -1, gl_VertexID == 2 ? 3 : -1, 0, 1); }

#else

uniform highp sampler2D depths, facings;
uniform vec2 range;  // of the camera: near and far
out vec4 colour;

float DistanceAt(ivec2 pixel) {
  float depth = texelFetch(depths, clamp(pixel, ivec2(0), textureSize(depths, 0) - 1), 0).r;
  return range.x * range.y / (range.y * (1.0 - depth) + range.x * depth);
}

// The surface's normal in the world. It is shorter than 1 where surfaces that face different ways share the pixel.
vec3 NormalAt(ivec2 pixel) { return texelFetch(facings, pixel, 0).rgb * 2.0 - 1.0; }

// Tells the walls, the floor and the ceiling of a room apart.
float NumberOf(vec3 normal) { return 0.5 + dot(normal, vec3(0.3, 0.45, 0.12)); }

// From 0 to 1, in steps that grow with the distance.
float Packed(float distance) { return log2(distance) / 12.0 + 0.2; }

#ifdef SEARCH

uniform float pixelSlope;  // how wide a pixel is at the distance 1
uniform mat4 toCamera;     // from the world
uniform int exposure;

const float Reach = 8.0;  // what is farther away casts no shade
const int Looks = 8;
const float GoldenAngle = 2.3999632;

vec3 PlaceAt(ivec2 pixel) {
  vec2 fromCentre = vec2(pixel) + 0.5 - 0.5 * vec2(textureSize(depths, 0));
  return vec3(fromCentre * pixelSlope, 1) * DistanceAt(pixel);
}

void main() {
  ivec2 size = textureSize(depths, 0), cell = ivec2(gl_FragCoord.xy);
  ivec2 pixel = clamp(cell * 2 + ivec2(exposure, exposure / 2) % 2, ivec2(1), size - 2);
  vec3 place = PlaceAt(pixel);
  vec3 facing = NormalAt(pixel), normal = (toCamera * vec4(facing, 0)).xyz, up = toCamera[1].xyz;

  // Nine neighbours share one spiral between them.
  float turn = float(cell.x % 3 + cell.y % 3 * 3), first = (turn + fract(0.5 + 0.618034 * float(exposure))) / 9.0;
  float angle = turn * GoldenAngle * 3.0 + float(exposure) * GoldenAngle;
  vec2 direction = vec2(cos(angle), sin(angle));
  const mat2 onwards = mat2(cos(GoldenAngle), sin(GoldenAngle), -sin(GoldenAngle), cos(GoldenAngle));
  float radius = min(Reach / (place.z * pixelSlope), 0.4 * float(size.y));

  float covered = 0.0;
  for (int i = 0; i < Looks; ++i, direction = onwards * direction) {
    float share = (float(i) + first) / float(Looks);
    ivec2 other = clamp(pixel + ivec2(direction * (1.5 + share * mix(share, 1.0, 0.5) * radius)), ivec2(0), size - 1);
    vec3 way = PlaceAt(other) - place;
    float squared = dot(way, way);
    // The margins keep a surface from shading itself, and tiles from shading their joints.
    float nearness = inversesqrt(squared + 1e-4), rise = (dot(way, normal) - 0.04) * nearness - 0.05;
    float light = max(0.75 + 1.1 * dot(way, up) * nearness, 0.3);  // most of it comes from above
    covered += max(rise, 0.0) * light * max(1.0 - squared / (Reach * Reach), 0.0);
  }
  bool isOneSurface = abs(length(facing) - 1.0) < 0.02;
  colour = vec4(covered / float(Looks), isOneSurface ? Packed(place.z) : 0.0, NumberOf(facing), 1);
}

#else

uniform highp sampler2D shades;
uniform float strength;

// The mean of the neighbours that are about as far away, and that face the same way as the middle one.
void main() {
  ivec2 pixel = ivec2(gl_FragCoord.xy), last = textureSize(shades, 0) - 1;
  vec2 own = vec2(Packed(DistanceAt(pixel)), NumberOf(NormalAt(pixel)));
  vec2 sum = vec2(0, 1e-4);
  for (int i = 0; i < 9; ++i) {
    vec3 shade = texelFetch(shades, clamp(pixel / 2 + ivec2(i % 3, i / 3) - 1, ivec2(0), last), 0).rgb;
    vec2 likeness = max(1.0 - abs(shade.gb - own) * vec2(150, 8), vec2(0, 0.02));
    sum += vec2(shade.r, 1) * likeness.x * likeness.y;
  }
  colour = vec4(vec3(1.0 / (1.0 + strength * sum.x / sum.y)), 1);
}

#endif
#endif
