/*
 * Converts the game's colour to the engine's, channel by channel.
 */
using Game.Client.Fight.DebugDrawing;

namespace Game.Client.DevTools;

public static class Extensions
{
    public static Engine.Graphics.Color ToVellum(this Color color) => new(color.r, color.g, color.b, color.a);
}
