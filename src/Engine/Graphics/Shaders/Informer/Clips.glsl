// Draws a row of cells that are filled from the left. _ClipsCount is in quarters of a cell, _FilledClipsCount in whole cells.
uniform int _ClipsCount;
uniform float _FilledClipsCount;
uniform vec4 _MainColor;
uniform vec4 _EmptyClipColor;

const float GAP = 0.12;

#ifndef VERTEX
vec4 shade()
{
    float cells = max(float(_ClipsCount) / 4.0, 1.0);
    // Each cell ends with a gap, except for the last one.
    float place = extra.x * (cells - GAP);
    float pixel = max(fwidth(place), 0.0001);
    float end = floor(_FilledClipsCount) + fract(_FilledClipsCount) * (1.0 - GAP);
    vec4 cell = mix(_EmptyClipColor, _MainColor, clamp((end - place) / pixel + 0.5, 0.0, 1.0));

    float inside = clamp((0.5 - GAP * 0.5 - abs(fract(place) - 0.5 + GAP * 0.5)) / pixel + 0.5, 0.0, 1.0);
    return tint(fetch(uv)) * vec4(cell.rgb * cell.a, cell.a) * inside;
}
#endif
