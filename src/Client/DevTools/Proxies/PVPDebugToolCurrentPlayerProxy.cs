/*
 * Marks where the current player's first perk would land, following the aiming input. Colours are
 * read once on creation, while position, distance and radius are read on each draw.
 */
using Game.Client.Fight.DebugDrawing;
using Game.Common.Base;
using Game.Common.Fight.Input;
using KrobleView._Zaridoro.Facade.DI;

namespace Game.Client.DevTools;

/// <summary>Draws the area that the player's perk would reach while it is being aimed.</summary>
public sealed class PVPDebugToolCurrentPlayerProxy(
    IRxUserInput input, IRxPlayer player, IReadOnlyCollection<IRxPerk> perks, DevToolPlayerShapeState shape) : IDebugDrawable
{
    /// <summary>
    /// Has the same order as the perks, so one index serves both.
    /// </summary>
    private readonly Color[] _perksColor = [.. perks.Select(static perk => ReadColor(perk.PerkSkinDef?.FlyingEffectColor))];

    public void Draw(IDebugDrawer drawer)
    {
        if (shape.ShowPerkRadius && input.PerkAxis.sqrMagnitude > 0f && input.PerkAxisState != InputAxisState.None)
            DrawPerk(drawer, input.PerkAxis, 0);
    }

    public void DrawPerk(IDebugDrawer drawer, Vector2 axis, int index)
    {
        var perk = perks.ElementAt(index);
        // The axis scales the distance: an axis of (0.5, 0) and a distance of 4 put the centre 2
        // units along x from the player.
        drawer.DrawCircle(_perksColor[index], player.Position + axis * perk.Distance, perk.Radius);
    }

    /// <summary>
    /// A missing or unreadable colour becomes white.
    /// </summary>
    private static Color ReadColor(string? text) => Engine.Graphics.Color.TryParseHtml(text, out var color)
        ? new Color(color.R, color.G, color.B, color.A)
        : Color.white;
}
