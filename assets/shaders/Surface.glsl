// Surfaces in space. The words of a material's shader name choose what they show; colours stay gamma values throughout.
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
out vec4 colour;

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
uniform float surroundingsLevels;  // 0: there are none, all is background
uniform vec3 background, surroundingsCentre, boxStart, boxSize;

vec4 SurfaceColour() {
  vec4 texel = vec4(1);
#ifdef TEXTURED
  if (hasPicture) texel = texture(picture, picturePoint, sharpness);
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

// Both faces of a triangle are shown, so the normal is turned to the viewer, whatever the order of the corners.
vec3 Normal(vec3 toEye) {
  vec3 face = cross(dFdx(place), dFdy(place));
  if (dot(face, toEye) < 0.0) face = -face;
  if (dot(upright, upright) == 0.0) return normalize(face);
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

// A little different from each side, so that walls stand apart even where no lamp reaches.
float AmbientLight(vec3 normal) {
  vec3 squares = normal * normal;
  return dot(squares, vec3(0.60, normal.y > 0.0 ? 0.74 : 0.58, 0.67));
}

void AddLamps(vec3 normal, vec3 toEye, inout vec3 light, inout vec3 highlight) {
  for (int i = 0; i < lightCount; ++i) {
    vec3 way = lights[i].xyz - place;
    float distance = length(way), share = distance / lights[i].w;
    vec3 toLamp = way / max(distance, 0.001);
    vec3 strength = lightColours[i] * clamp(1.0 - share * share, 0.0, 1.0);
    light += strength * 0.42 * max(dot(normal, toLamp), 0.0);
    float match = max(dot(normal, normalize(toLamp + toEye)), 0.0);
    highlight += strength * pow(match, exp2(3.0 + 7.0 * glossiness));
  }
}

vec3 Surroundings(vec3 direction, float blur) {
  if (surroundingsLevels == 0.0) return background;
  if (boxSize.x > 0.0) {  // what is mirrored stands at the sides of this box, not far away
    vec3 ends = max((boxStart - place) / direction, (boxStart + boxSize - place) / direction);
    direction = place + direction * max(min(ends.x, min(ends.y, ends.z)), 0.0) - surroundingsCentre;
  }
  return texture(surroundings, direction, blur * surroundingsLevels).rgb;
}

void main() {
  colour = SurfaceColour();
#if !defined UNLIT && !defined EMISSIVE
  vec3 toEye = normalize(eye - place), normal = Normal(toEye);
  vec3 mirrored = reflect(-toEye, normal);
#ifdef MIRROR
  colour.rgb = Surroundings(mirrored, 0.0) * vec3(0.95, 0.97, 0.97);
#else
  vec3 light = vec3(AmbientLight(normal)), highlight = vec3(0);
  AddLamps(normal, toEye, light, highlight);
  vec3 tint = mix(vec3(1), colour.rgb, metalness);  // metals colour what they reflect
  colour.rgb *= light;
#ifdef REFLECT
  float edge = pow(1.0 - max(dot(normal, toEye), 0.0), 5.0);
  float share = clamp(reflectivity * (1.0 + edge), 0.0, 1.0);
  colour.rgb = mix(colour.rgb, Surroundings(mirrored, 0.8 * (1.0 - glossiness)) * tint, share);
#endif
#ifdef SPECULAR
  colour.rgb += shine * tint * highlight;
#endif
#endif
#endif
}

#endif
