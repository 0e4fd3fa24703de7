#version 330 core
// Every shader starts with this code. A shader file defines
//     vec4 shade()                       returns the colour, premultiplied by alpha; for the fragment stage
//     void place(inout vec2 position)    moves vertices; for the vertex stage, only if the file defines PLACE
// and declares the material properties that it reads as uniforms with the same names.

uniform float _Time;

#ifdef VERTEX

layout(location = 0) in vec2 inPosition;
layout(location = 1) in vec2 inUv;
layout(location = 2) in vec4 inColor;
layout(location = 3) in vec4 inDark;
layout(location = 4) in vec4 inExtra;

uniform mat3x2 _View;

out vec2 uv;
out vec4 color;
out vec3 dark;
out vec4 extra;
flat out int kind;

#else

in vec2 uv;
in vec4 color;
in vec3 dark;
in vec4 extra;
flat in int kind;

out vec4 outColor;

uniform sampler2D _Textures[SLOTS];

vec4 fetch(vec2 at)
{
#if SLOTS == 1
    return texture(_Textures[0], at);
#else
    switch (kind & 15)
    {
        case 0: return texture(_Textures[0], at);
        case 1: return texture(_Textures[1], at);
#if SLOTS > 2
        case 2: return texture(_Textures[2], at);
        case 3: return texture(_Textures[3], at);
#endif
#if SLOTS > 4
        case 4: return texture(_Textures[4], at);
        case 5: return texture(_Textures[5], at);
        case 6: return texture(_Textures[6], at);
        case 7: return texture(_Textures[7], at);
#endif
#if SLOTS > 8
        case 8: return texture(_Textures[8], at);
        case 9: return texture(_Textures[9], at);
        case 10: return texture(_Textures[10], at);
        case 11: return texture(_Textures[11], at);
        case 12: return texture(_Textures[12], at);
        case 13: return texture(_Textures[13], at);
        case 14: return texture(_Textures[14], at);
        case 15: return texture(_Textures[15], at);
#endif
    }
    return vec4(0);
#endif
}

// Tints a picture: white parts get the normal colour, black parts the dark one.
vec4 tint(vec4 picture)
{
    return vec4((picture.a - picture.rgb) * dark * color.a + picture.rgb * color.rgb, picture.a * color.a);
}

// Returns how much of a pixel a glyph covers, from a distance to its outline.
float cover(float distance)
{
    vec2 right = dFdx(uv), up = dFdy(uv);
    float texels = sqrt(abs(right.x * up.y - right.y * up.x)) * GLYPH_PAGE;
    float range = GLYPH_SPREAD * 2.0 / max(texels, 0.0001);
    return clamp((distance - 0.5) * range + 0.5, 0.0, 1.0);
}

#endif
