/*
 * Paints the match as text and bars straight from the facade, keeping no state of its own between
 * frames. Draw is the entry and needs a painter that has already begun in window pixels, with y
 * growing upwards. It paints the heading and clock, then the team list, then the player's weapons
 * and perk, and last the results, so that their panel comes after the rest. Whatever the facade
 * can't supply yet is left out.
 */
using System.Numerics;
using Client.Battle;
using Engine.Graphics;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;

namespace Client.LocalMatch;

/// <summary>Time, scores, the own weapons, and the results, in pixels from the lower left corner.</summary>
internal sealed class Hud(IRxZaridoroFacade facade, IMatchContext matchContext, Painter painter, string modeName)
{
    private const float Line = 24f;
    private const float Margin = 16f;

    private static readonly Color32 Quiet = new(170, 180, 190);
    private static readonly Color32 Own = new(94, 214, 255);
    private static readonly Color32 Rage = new(200, 110, 255);
    private static readonly Color32 Panel = new(16, 20, 26, 210);

    public bool AreResultsShown => matchContext.Results is not null;

    public void Draw(Vector2 size, bool isRage, string help)
    {
        painter.Text(modeName, new Vector2(size.X / 2f, size.Y - Margin - Line), Line * 0.7f, Quiet);
        // At zero or below the clock isn't drawn at all; 125 whole seconds read 2:05.
        if (facade.GetMatch().RemainedSeconds is > 0 and var left)
        {
            painter.Text($"{left / 60}:{left % 60:00}", new Vector2(size.X / 2f, size.Y - Margin - Line * 2.4f), Line * 1.4f, Color32.White);
        }
        DrawScores(size);
        DrawOwn(size, isRage);
        painter.Text(help, new Vector2(size.X / 2f, Margin), Line * 0.6f, Quiet);
        if (matchContext.Results is { } results)
            DrawResults(size, results);
    }

    private void DrawScores(Vector2 size)
    {
        var row = 0;
        var teams = facade.GetAllPlayerTeamIds();
        var own = facade.GetCurrentPlayerTeamId();
        // Two teams give 64 pixels: the panel then reaches from 8 to 72 below the upper edge, and
        // the rows stand at 40 and 64.
        var height = Line * teams.Count + Margin;
        painter.Box(new Vector2(Margin / 2f, size.Y - Margin / 2f - height), new Vector2(Line * 9f, height), Panel);
        // The sort is stable, so teams with equal scores keep the facade's order; a team without a
        // score compares as null and comes last.
        foreach (var team in teams.OrderByDescending(team => facade.GetPlayerTeam(team)?.Score))
        {
            var members = facade.GetAllPlayersIds().Where(player => facade.GetPlayerTeamId(player) == team);
            // A player without a profile adds an empty name, so the comma still shows.
            var names = string.Join(", ", members.Select(player => facade.GetProfile(player)?.Name));
            var y = size.Y - Margin - Line * (row++ + 1);
            painter.Text(
                $"{facade.GetPlayerTeam(team)?.Score}", new Vector2(Margin + 44f, y), Line * 0.8f, team == own ? Own : Color32.White, TextAlignment.Right);
            painter.Text(names, new Vector2(Margin + 56f, y), Line * 0.8f, team == own ? Own : Quiet, TextAlignment.Left);
        }
    }

    private void DrawOwn(Vector2 size, bool isRage)
    {
        if (facade.GetCurrentPlayer() is { IsDead: true } own)
            painter.Text(own.RespawnTimerProgress > 0f ? $"Back in {own.RespawnTimerProgress + 1f}" : "Get ready", size / 2f, Line * 1.5f, Color32.White);
        // Three bars of 150, set 170 apart, reach from 240 left of the middle to 250 right of it.
        var place = new Vector2(size.X / 2f - 240f, Margin + Line * 1.6f);
        if (facade.GetCurrentPlayerMainWeapon()?.WeaponDef is { } main)
            DrawGauge(place, main.Name, 1f, Own, !isRage);
        // The maximum counts as at least 1, so an empty definition can't divide by zero; 30 of 120
        // gives a share of 0.25.
        if (facade.GetCurrentPlayerRageWeapon()?.WeaponDef is { } rage && facade.GetCurrentRage() is { } energy)
            DrawGauge(place + new Vector2(170f, 0f), rage.Name, energy.CurrentEnergyCount / Math.Max(1f, energy.MaxEnergyCount), Rage, isRage);
        // Only the first perk is shown. Its bar is full unless a cooldown runs, and it is never
        // marked as chosen.
        if (facade.GetCurrentPerks()?.FirstOrDefault() is { PerkDef: { } perkDef } perk)
            DrawGauge(place + new Vector2(340f, 0f), perkDef.Name, perk.IsCooldownInProgress ? perk.CooldownProgress : 1f, Color32.White, false);
    }

    private void DrawGauge(Vector2 place, string name, float share, Color32 color, bool isChosen)
    {
        painter.Box(place, new Vector2(150f, 8f), Panel);
        // Clamped, so the bar can't leave its panel: 0.25 is 37.5 pixels, and 1.3 is still 150.
        painter.Box(place, new Vector2(150f * Math.Clamp(share, 0f, 1f), 8f), color);
        painter.Text(isChosen ? $"[ {name} ]" : name, place + new Vector2(75f, 12f), Line * 0.65f, isChosen ? color : Quiet);
    }

    private void DrawResults(Vector2 size, IReadOnlyCollection<PlayerMatchResult> results)
    {
        // Four lines beyond the rows hold the heading and the prompt. With three results the panel
        // is 168 high, and the last row stands 2.2 lines above its lower edge, clear of the prompt
        // at 0.7.
        var height = Line * (results.Count + 4);
        var corner = new Vector2(size.X / 2f - 260f, (size.Y - height) / 2f);
        painter.Box(corner, new Vector2(520f, height), Panel);
        var y = corner.Y + height - Line * 1.8f;
        painter.Text("Results", new Vector2(size.X / 2f, y), Line * 1.2f, Color32.White);
        // Rows keep the order in which the results come; nothing is sorted here.
        foreach (var result in results)
        {
            y -= Line;
            var color = result.IsCurrent ? Own : Color32.White;
            painter.Text($"{result.Place}.", new Vector2(corner.X + 50f, y), Line * 0.8f, color, TextAlignment.Right);
            painter.Text(result.Name ?? "?", new Vector2(corner.X + 70f, y), Line * 0.8f, color, TextAlignment.Left);
            painter.Text($"{result.Score} points, {result.ZombiesKilled} kills", new Vector2(corner.X + 490f, y), Line * 0.8f, color, TextAlignment.Right);
        }
        painter.Text("Enter plays again, Escape leaves", new Vector2(size.X / 2f, corner.Y + Line * 0.7f), Line * 0.7f, Quiet);
    }
}
