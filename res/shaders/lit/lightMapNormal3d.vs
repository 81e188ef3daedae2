attribute vec3 a_tangent, a_binormal;
uniform vec3 lightPos, viewPos;
varying vec2 TextureCoordOut;
varying vec3 Tangent, Binormal, Normal, tangentLightPos, tangentViewPos, tangentFragPos;
void main() {
    bend();
    vec4 eye = modelView * meshPosition();
    vec3 t = normalize(direction(a_tangent)), b = normalize(direction(a_binormal)), n = normalize(direction(a_normal));
    mat3 toTangent = mat3(t.x, b.x, n.x, t.y, b.y, n.y, t.z, b.z, n.z);
    TextureCoordOut = textureCoord();
#ifdef SKINNED
    Tangent = t, Binormal = b;
#else
    Tangent = a_tangent, Binormal = a_binormal;
#endif
    Normal = n;
    tangentLightPos = toTangent * lightPos;
    tangentViewPos = toTangent * viewPos;
    tangentFragPos = toTangent * eye.xyz;
    gl_Position = projection * eye;
}
