using System.Numerics;
using Engine.Graphics;
using Game.Client.Fight;
using Game.Client.Fight.Actors;
using Game.Client.Fight.GameModes;
using Game.Common.Entities.MatchResult;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.PerkSystem;

namespace Client.LocalMatch;

/// <summary>Time, scores, the own weapons, and the results, in pixels from the lower left corner.</summary>
internal sealed class Hud(ClientMatch match, Painter painter, string modeName)
{
    private const float Line = 24f;
    private const float Margin = 16f;

    private static readonly Color32 Quiet = new(170, 180, 190);
    private static readonly Color32 Own = new(94, 214, 255);
    private static readonly Color32 Rage = new(200, 110, 255);
    private static readonly Color32 Panel = new(16, 20, 26, 210);

    public void Draw(Vector2 size, Controls controls, IReadOnlyList<PlayerMatchResultDto?>? results, string help)
    {
        var mode = match.Core.Domain.Get<GameModeBase>();
        painter.Text(modeName, new Vector2(size.X / 2f, size.Y - Margin - Line), Line * 0.7f, Quiet);
        if (mode is { MatchTimer.IsStarted: true })
        {
            var left = mode.MatchTimer.Remained;
            painter.Text($"{(int)left.TotalMinutes}:{left.Seconds:00}", new Vector2(size.X / 2f, size.Y - Margin - Line * 2.4f), Line * 1.4f, Color32.White);
        }
        DrawScores(size);
        DrawOwn(size, controls);
        painter.Text(help, new Vector2(size.X / 2f, Margin), Line * 0.6f, Quiet);
        if (results is not null)
            DrawResults(size, results);
    }

    private void DrawScores(Vector2 size)
    {
        var row = 0;
        var teams = match.Core.Domain.All<PlayerTeam>();
        var height = Line * teams.Count + Margin;
        painter.Box(new Vector2(Margin / 2f, size.Y - Margin / 2f - height), new Vector2(Line * 9f, height), Panel);
        foreach (var team in teams.OrderByDescending(static team => team.Score))
        {
            var members = match.Core.Domain.All<Player>().FindAll(player => player.Profile?.Team == team);
            var isOwn = members.Contains(match.ControlledPlayer!);
            var names = string.Join(", ", members.Select(static player => player.Profile?.Info?.Name));
            var y = size.Y - Margin - Line * (row++ + 1);
            painter.Text($"{team.Score}", new Vector2(Margin + 44f, y), Line * 0.8f, isOwn ? Own : Color32.White, TextAlignment.Right);
            painter.Text(names, new Vector2(Margin + 56f, y), Line * 0.8f, isOwn ? Own : Quiet, TextAlignment.Left);
        }
    }

    private void DrawOwn(Vector2 size, Controls controls)
    {
        if (match.ControlledPlayer is not { } own)
            return;
        if (own.IsDead)
        {
            var left = own.ReSpawnTimer.Remained.TotalSeconds;
            painter.Text(left > 0 ? $"Back in {Math.Ceiling(left)}" : "Get ready", size / 2f, Line * 1.5f, Color32.White);
        }
        if (own.GetRageModel() is { MainWeapon: { } main, RageWeapon: { } rage } weapons)
        {
            var place = new Vector2(size.X / 2f - 240f, Margin + Line * 1.6f);
            DrawGauge(place, main.WeaponDef.Name, 1f, Own, !controls.IsRage);
            DrawGauge(
                place + new Vector2(170f, 0f), rage.WeaponDef.Name, weapons.CurrentEnergyCount / Math.Max(1f, weapons.MaxEnergyCount), Rage, controls.IsRage);
            if (own[0] is BasePerk perk)
                DrawGauge(place + new Vector2(340f, 0f), perk.PerkDef.Name, perk.CooldownTickTimer.IsInProgress ? perk.CooldownTickTimer.Progress : 1f, Color32.White, false);
        }
    }

    private void DrawGauge(Vector2 place, string name, float share, Color32 color, bool isChosen)
    {
        painter.Box(place, new Vector2(150f, 8f), Panel);
        painter.Box(place, new Vector2(150f * Math.Clamp(share, 0f, 1f), 8f), color);
        painter.Text(isChosen ? $"[ {name} ]" : name, place + new Vector2(75f, 12f), Line * 0.65f, isChosen ? color : Quiet);
    }

    private void DrawResults(Vector2 size, IReadOnlyList<PlayerMatchResultDto?> results)
    {
        var names = match.Core.Domain.All<BattleProfile>().ToDictionary(static profile => profile.Info!.Id, static profile => profile.Info!.Name);
        var height = Line * (results.Count + 4);
        var corner = new Vector2(size.X / 2f - 260f, (size.Y - height) / 2f);
        painter.Box(corner, new Vector2(520f, height), Panel);
        var y = corner.Y + height - Line * 1.8f;
        painter.Text("Results", new Vector2(size.X / 2f, y), Line * 1.2f, Color32.White);
        foreach (var result in results.OfType<PlayerMatchResultDto>())
        {
            y -= Line;
            var isOwn = match.ControlledPlayer?.Profile?.Info?.Id == result.ProfileId;
            var color = isOwn ? Own : Color32.White;
            painter.Text($"{result.Place}.", new Vector2(corner.X + 50f, y), Line * 0.8f, color, TextAlignment.Right);
            painter.Text(names.GetValueOrDefault(result.ProfileId) ?? "?", new Vector2(corner.X + 70f, y), Line * 0.8f, color, TextAlignment.Left);
            painter.Text($"{result.Score} points, {result.ZombiesKilled} kills", new Vector2(corner.X + 490f, y), Line * 0.8f, color, TextAlignment.Right);
        }
        painter.Text("Enter plays again, Escape leaves", new Vector2(size.X / 2f, corner.Y + Line * 0.7f), Line * 0.7f, Quiet);
    }
}
