// Before the vertex part of every mesh in space: its place and directions, moved by its joints.
attribute vec2 a_texCoord;
attribute vec3 a_normal;
uniform mat4 modelView, projection, modelViewProjection;
uniform mat3 normalMatrix;
#ifdef SKINNED
attribute vec3 a_position;
attribute vec4 a_blendWeight, a_blendIndex;
uniform vec4 u_matrixPalette[180];  // three rows for each of 60 joints
vec4 rows[3];
void addJoint(float weight, float joint) {
    int first = int(joint) * 3;
    for (int i = 0; i < 3; ++i) rows[i] += weight * u_matrixPalette[first + i];
}
/// The joints of no weight end the list.
void bend() {
    for (int i = 0; i < 3; ++i) rows[i] = vec4(0.);
    addJoint(a_blendWeight.x, a_blendIndex.x);
    if (a_blendWeight.y <= 0.) return;
    addJoint(a_blendWeight.y, a_blendIndex.y);
    if (a_blendWeight.z <= 0.) return;
    addJoint(a_blendWeight.z, a_blendIndex.z);
    if (a_blendWeight.w > 0.) addJoint(a_blendWeight.w, a_blendIndex.w);
}
vec3 bent(vec4 v) { return vec3(dot(v, rows[0]), dot(v, rows[1]), dot(v, rows[2])); }
vec4 meshPosition() { return vec4(bent(vec4(a_position, 1.)), 1.); }
vec3 direction(vec3 v) { return normalize(normalMatrix * bent(vec4(v, 0.))); }
#else
attribute vec4 a_position;
void bend() {}
vec4 meshPosition() { return a_position; }
vec3 direction(vec3 v) { return normalMatrix * v; }
#endif
vec2 textureCoord() { return vec2(a_texCoord.x, 1. - a_texCoord.y); }
