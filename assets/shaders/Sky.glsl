// The sky behind everything: the background colour, paler towards the horizon, over the ground.
#ifdef VERTEX

uniform mat4 fromScreen;  // to the world
uniform vec3 eye;
out vec3 direction;

void main() {
  vec2 corner = vec2(gl_VertexID == 1 ? 3 : -1, gl_VertexID == 2 ? 3 : -1);
  gl_Position = vec4(corner, 1, 1);
  vec4 place = fromScreen * vec4(corner, 0.5, 1);
  direction = place.xyz / place.w - eye;
}

#else

uniform vec3 background, ground;
in vec3 direction;
layout(location = 0) out vec4 colour;
layout(location = 1) out vec4 facing;  // as in the surfaces' shader

void main() {
  facing = vec4(0.5);  // no way
  float height = normalize(direction).y;
  vec3 horizon = mix(background, vec3(1), 0.65);
  vec3 above = mix(horizon, background, smoothstep(0.0, 0.6, height));
  colour = vec4(mix(above, ground, smoothstep(-0.004, 0.008, -height)), 1);
}

#endif
