uniform float _ScaleX;
uniform float _ScaleY;

#ifndef VERTEX
vec4 shade()
{
    return tint(fetch(uv / vec2(_ScaleX, _ScaleY)));
}
#endif
