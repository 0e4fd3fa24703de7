// Letters filled with a picture that may move.
uniform sampler2D _FaceTex;
uniform float _FaceUVSpeedX;
uniform float _FaceUVSpeedY;

#ifndef VERTEX
vec4 shade()
{
    return texture(_FaceTex, extra.xy + vec2(_FaceUVSpeedX, _FaceUVSpeedY) * _Time) * color * cover(fetch(uv).r);
}
#endif
