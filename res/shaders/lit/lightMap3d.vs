varying vec2 TextureCoordOut;
varying vec3 FragPos, Normal;
void main() {
    bend();
    vec4 eye = modelView * meshPosition();
    TextureCoordOut = textureCoord();
    FragPos = eye.xyz;
    Normal = direction(a_normal);
    gl_Position = projection * eye;
}
