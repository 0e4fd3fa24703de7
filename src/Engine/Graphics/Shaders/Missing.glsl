#ifndef VERTEX
vec4 shade()
{
    vec2 cell = floor(gl_FragCoord.xy / 8.0);
    return mod(cell.x + cell.y, 2.0) < 0.5 ? vec4(1.0, 0.0, 1.0, 1.0) : vec4(0.125, 0.0, 0.125, 1.0);
}
#endif
