// Surfaces in space. The words of a material's shader name choose what they show.
#ifdef VERTEX

layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 coordinate;
layout(location = 3) in vec4 tangent;
uniform mat4 world, normalWorld, projection;
out vec3 place, upright;
out vec2 picturePoint;
out vec4 along;  // the picture's x axis; w is -1 where the picture is mirrored

void main() {
  vec4 worldPlace = world * vec4(position, 1);
  gl_Position = projection * worldPlace;
  place = worldPlace.xyz;
  upright = (normalWorld * vec4(normal, 0)).xyz;
  picturePoint = coordinate;
  along = vec4((world * vec4(tangent.xyz, 0)).xyz, tangent.w);
}

#else

in vec3 place, upright;
in vec2 picturePoint;
in vec4 along;
layout(location = 0) out vec4 colour;
layout(location = 1) out vec4 facing;  // the triangle's normal, from 0 to 1; only the shade in corners asks for it

uniform vec4 materialColour;
uniform sampler2D picture;
uniform bool hasPicture;
uniform float sharpness;  // added to the level of detail

uniform sampler2D bumps;
uniform float bumpScale;  // 0: none

uniform vec3 eye;
uniform int lightCount;
uniform vec4 lights[4];  // place and range
uniform vec3 lightColours[4];
uniform vec3 shine;
uniform float glossiness, metalness, reflectivity;

uniform samplerCube surroundings;
uniform float surroundingsLevels;  // 0: there are none
uniform vec3 surroundingsCentre, boxStart, boxSize;

vec4 SurfaceColour() {
  vec4 texel = vec4(1);
#ifdef TEXTURED
  if (hasPicture) texel = texture(picture, picturePoint, sharpness - 0.5);
#endif
#if defined COLORED || !defined TEXTURED
  texel.rgb *= materialColour.rgb;
#endif
#ifdef ALPHA
  return vec4(texel.rgb, texel.a * materialColour.a);
#else
  return vec4(texel.rgb, 1);
#endif
}

// The triangle's normal. Both its sides are shown, so it is turned to the viewer, whatever the order of the corners.
vec3 Face(vec3 toEye) {
  vec3 face = normalize(cross(dFdx(place), dFdy(place)));
  return dot(face, toEye) < 0.0 ? -face : face;
}

// The surface's normal, on the same side as the triangle's.
vec3 Normal(vec3 face) {
  if (dot(upright, upright) == 0.0) return face;
  vec3 normal = normalize(upright);
  float side = dot(normal, face) < 0.0 ? -1.0 : 1.0;
#ifdef BUMPED
  if (bumpScale > 0.0 && along.w != 0.0) {
    vec3 slope = texture(bumps, picturePoint).xyz * 2.0 - 1.0;
    vec3 right = normalize(along.xyz - normal * dot(normal, along.xyz)), up = cross(normal, right) * along.w;
    normal = normalize(normal * slope.z + (right * slope.x + up * slope.y) * bumpScale);
  }
#endif
  return normal * side;
}

// Light adds up in squared colours, as it nearly does in screens.
vec3 ToLight(vec3 shown) { return shown * shown; }

// What is brighter than the screen can show keeps its shape.
vec3 ToShown(vec3 light) {
  const float Knee = 0.75;
  vec3 over = max(light - Knee, 0.0);
  return sqrt(min(light, Knee) + over / (1.0 + over / (1.0 - Knee)));
}

// A little different from each side, so that walls stand apart even where no lamp reaches.
float AmbientLight(vec3 normal) {
  vec3 squares = normal * normal;
  return dot(squares, vec3(0.66, normal.y > 0.0 ? 0.86 : 0.68, 0.76));
}

void AddLamps(vec3 normal, vec3 toEye, inout vec3 light, inout vec3 highlight) {
  float tightness = exp2(3.0 + 7.0 * glossiness);
  for (int i = 0; i < lightCount; ++i) {
    vec3 way = lights[i].xyz - place;
    float distance = length(way), share = distance / lights[i].w;
    vec3 toLamp = way / max(distance, 0.001);
    vec3 strength = lightColours[i] * max(dot(normal, toLamp), 0.0) / (1.0 + 2.0 * share * share);
    light += strength * 0.62;
    highlight += strength * pow(max(dot(normal, normalize(toLamp + toEye)), 0.0), tightness) * (0.5 + tightness / 120.0);
  }
}

vec3 Surroundings(vec3 direction, float blur) {
  if (surroundingsLevels == 0.0) return vec3(0.75 + 0.2 * direction.y);
  if (boxSize.x > 0.0) {  // what is mirrored stands at the sides of this box, not far away
    vec3 ends = max((boxStart - place) / direction, (boxStart + boxSize - place) / direction);
    direction = place + direction * max(min(ends.x, min(ends.y, ends.z)), 0.0) - surroundingsCentre;
  }
  return texture(surroundings, direction, blur * surroundingsLevels).rgb;
}

// A pale room gives metal nothing to show. It looks like metal by the dark and bright bands of a photographer's studio.
float Studio(vec3 direction) {
  float band = smoothstep(-0.6, -0.25, direction.y) - smoothstep(-0.1, 0.25, direction.y);
  float lamps = smoothstep(0.55, 0.9, abs(direction.x * direction.z) * 2.0);
  return mix(1.6, 0.3, band) + 1.4 * lamps;
}

// Lays the mirror image over the surface: faint from the front, strong at a low angle. The image was taken from another
// place, where a wooden door can fill half of it. Only metals therefore take on its full colours; a dark tile would
// turn brown.
void Reflect(vec3 normal, vec3 toEye, vec3 tint, inout vec4 surface) {
  vec3 mirrored = reflect(-toEye, normal);
  vec3 image = ToLight(Surroundings(mirrored, 0.8 * (1.0 - glossiness)));
  image = mix(vec3(dot(image, vec3(0.3, 0.59, 0.11))), image, mix(0.25, 1.0, metalness));
  image *= tint * mix(1.0, Studio(mirrored), metalness);
  float edge = pow(1.0 - clamp(dot(normal, toEye), 0.0, 1.0), 5.0);
  float head = reflectivity * mix(0.35 + 0.65 * reflectivity, 1.4, metalness);
  float share = clamp(mix(head, 2.5 * reflectivity, edge), 0.0, 1.0);
  float cover = mix(surface.a, 1.0, share);
  surface = vec4(mix(surface.rgb, image, share / max(cover, 0.001)), cover);
}

void main() {
  colour = SurfaceColour();
  vec3 toEye = normalize(eye - place), face = Face(toEye);
  facing = vec4(0.5 + 0.5 * face, 1);
#if !defined UNLIT && !defined EMISSIVE
  vec3 normal = Normal(face);
#ifdef MIRROR
  colour.rgb = Surroundings(reflect(-toEye, normal), 0.0) * vec3(0.94, 0.95, 0.955);
#else
  vec3 light = vec3(AmbientLight(normal)), highlight = vec3(0);
  AddLamps(normal, toEye, light, highlight);
  vec3 own = ToLight(colour.rgb), tint = mix(vec3(1), own, metalness);  // metals colour what they reflect
  colour.rgb = own * light;
#ifdef REFLECT
  if (reflectivity > 0.0) Reflect(normal, toEye, tint, colour);
#endif
#ifdef SPECULAR
  colour.rgb += shine * tint * highlight;
#endif
  colour.rgb = ToShown(colour.rgb);
#endif
#endif
}

#endif
