// Fills letters with a texture, which can move.
uniform sampler2D _FaceTex;
uniform float _FaceUVSpeedX;
uniform float _FaceUVSpeedY;

#ifndef VERTEX
vec4 shade()
{
    vec4 letter = color * cover(fetch(uv).r + dark.r);
    // Outlines are the glyphs that are drawn bolder.
    return dark.r > 0.0 ? letter : texture(_FaceTex, extra.xy + vec2(_FaceUVSpeedX, _FaceUVSpeedY) * _Time) * letter;
}
#endif
