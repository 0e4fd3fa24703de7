/*
 * Turns the facade's match state into texts, bars and rows that a screen can bind to. The model
 * raises Refreshed, and Update then rewrites time, notice, goal, abilities and team scores.
 * Results are copied once, after which HasResults stays true. Decisions go the other way:
 * PlayAgain, Leave and the focus are handed to the model, where the match view picks them up. The
 * row classes at the end hold what one line or bar shows.
 */
using System.Collections.ObjectModel;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Reactive;
using Engine.Graphics;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Definitions;
using Game.Server.Definitions;
using KrobleView._Zaridoro.Facade.DI;
using Microsoft.Extensions.Logging;

namespace Client.LocalMatch;

/// <summary>What the player reads during a match.</summary>
public sealed partial class MatchHudViewModel(MatchHudModel model, IRxZaridoroFacade facade, ILocalizer localizer, HostMode mode, ILogger log)
    : ViewModelBase<MatchHudModel, MatchHudViewModel>(model, log)
{
    private static readonly Color Calm = new(0.37f, 0.84f, 1f);
    private static readonly Color Fierce = new(0.78f, 0.43f, 1f);
    private static readonly Color Ready = new(0.21f, 0.77f, 0.43f);

    public bool IsPlain => Model.IsPlain;

    public string ModeName => mode.Name;

    [Observable] public partial string Goal { get; private set; } = "";

    public string Help => "W A S D walk · mouse aims and shoots · F3 what developers see · F11 full screen · Esc leave";

    [Observable] public partial string Time { get; private set; } = "";

    /// <summary>In the middle, when there is something to say.</summary>
    [Observable] public partial string Notice { get; private set; } = "";

    [Observable] public partial AbilityModel? MainWeapon { get; private set; }

    [Observable] public partial AbilityModel? RageWeapon { get; private set; }

    [Observable] public partial AbilityModel? Perk { get; private set; }

    /// <summary>Above the results.</summary>
    [Observable] public partial string Verdict { get; private set; } = "";

    /// <summary>
    /// Set at the very end of Update and never reset. It keeps the results from being added again,
    /// and silences the notice from the next refresh on.
    /// </summary>
    [Observable] public partial bool HasResults { get; private set; }

    public ObservableCollection<TeamRowModel> Teams { get; } = [];

    public ObservableCollection<ResultRowModel> Results { get; } = [];

    public void PlayAgain() => Model.PlayAgain();

    public void Leave() => Model.Leave();

    protected override void OnInitialize() => Model.Refreshed += Update;

    protected override void OnFocusedChanged(bool isFocused) => Model.IsFocused = isFocused;

    /// <summary>
    /// Mirrors OnInitialize; otherwise the model would go on updating a disposed view model.
    /// </summary>
    protected override void OnDispose() => Model.Refreshed -= Update;

    private void Update()
    {
        // Held at zero, so an overrun reads 0:00; 125 whole seconds read 2:05.
        var left = Math.Max(facade.GetMatch().RemainedSeconds, 0);
        Time = $"{left / 60}:{left % 60:00}";
        // Empty unless the player is dead and the results aren't up. The added 1 keeps the count
        // from reaching 0 while the timer runs: 2.3 reads 3, and 0.2 reads 1.
        Notice = facade.GetCurrentPlayer() is { IsDead: true } own && !HasResults
            ? own.RespawnTimerProgress > 0f ? $"Back in {own.RespawnTimerProgress + 1f:0}" : "Get ready"
            : "";
        // As long as no game mode is known, the goal keeps its last text, which is empty at first.
        if (facade.TryGetGameMode<IRxGameMode>(out var gameMode))
        {
            Goal = gameMode is IRxBattleForKroblesGameMode { IsFinalTimerStarted: true }
                ? "The last countdown runs: whoever has most krobles wins."
                : mode.Goal.Replace("{target}", $"{gameMode.TargetScore}", StringComparison.Ordinal);
        }
        UpdateAbilities(Model.IsRage);
        UpdateTeams();
        if (HasResults || Model.Results is not { } results)
            return;
        foreach (var result in results)
            Results.Add(new ResultRowModel($"{result.Place}", result.Name ?? "?", $"{result.Score} points · {result.ZombiesKilled} kills", result.IsCurrent));
        // Sharing first place is enough: only the player's own result is looked at.
        Verdict = results.Any(static result => result is { IsCurrent: true, Place: 1 }) ? "You have won!" : "Results";
        HasResults = true;
    }

    /// <summary>
    /// Each ability is made, and its name localized, when it is first seen. Later calls change only
    /// key, progress and choice, so the screen keeps its binding to the same object.
    /// </summary>
    private void UpdateAbilities(bool isRage)
    {
        if (facade.GetCurrentPlayerMainWeapon()?.WeaponDef is { } main)
            (MainWeapon ??= new AbilityModel(localizer.Localize(main.GetName()), Calm)).Set(isRage ? "Q" : "Mouse", 1f, !isRage);
        if (facade.GetCurrentPlayerRageWeapon()?.WeaponDef is { } rage && facade.GetCurrentRage() is { } energy)
        {
            // A maximum below 1 counts as 1, which avoids dividing by zero. 30 of 120 is 0.25 and
            // asks for rings; from 1 on, the key to switch is shown.
            var charge = energy.CurrentEnergyCount / Math.Max(1f, energy.MaxEnergyCount);
            (RageWeapon ??= new AbilityModel(localizer.Localize(rage.GetName()), Fierce))
                .Set(isRage ? "Mouse" : charge < 1f ? "needs purple rings" : "Q", charge, isRage);
        }
        if (facade.GetCurrentPerks()?.FirstOrDefault() is { PerkDef: { } perkDef } perk)
            (Perk ??= new AbilityModel(localizer.Localize(perkDef.GetName()), Ready)).Set("Space", perk.IsCooldownInProgress ? perk.CooldownProgress : 1f, false);
    }

    /// <summary>The best team stands above.</summary>
    private void UpdateTeams()
    {
        var own = facade.GetCurrentPlayerTeamId();
        // Filled only while empty: if no teams are known yet, the next refresh tries again, and
        // after that rows and names stay as they are.
        if (Teams.Count == 0)
        {
            foreach (var team in facade.GetAllPlayerTeamIds())
            {
                var members = facade.GetAllPlayersIds().Where(player => facade.GetPlayerTeamId(player) == team);
                Teams.Add(new TeamRowModel(team, string.Join(", ", members.Select(player => facade.GetProfile(player)?.Name)), team == own));
            }
        }
        // The final result comes first, then the running score, then 0 for a team that neither
        // knows.
        foreach (var team in Teams)
        {
            // The results come before the last events have been shown.
            team.Score = Model.Results?.FirstOrDefault(result => result.TeamId == team.Id)?.Score ?? facade.GetPlayerTeam(team.Id)?.Score ?? 0;
        }
        // One pass of neighbour swaps per refresh, so a row climbs one place at a time: 5, 3, 9
        // becomes 5, 9, 3 and with the next refresh 9, 5, 3. Equal scores don't swap, which keeps
        // tied rows from flickering.
        for (var i = 1; i < Teams.Count; i++)
        {
            if (Teams[i].Score > Teams[i - 1].Score)
                Teams.Move(i, i - 1);
        }
    }
}

public sealed partial class TeamRowModel(byte id, string names, bool isOwn) : ReactiveObject<TeamRowModel>
{
    public byte Id => id;

    public string Names => names;

    public bool IsOwn => isOwn;

    [Observable] public partial int Score { get; set; }
}

public sealed partial class AbilityModel(string name, Color color) : ReactiveObject<AbilityModel>
{
    public string Name => name;

    public Color Color => color;

    /// <summary>What uses it, or switches to it.</summary>
    [Observable] public partial string Key { get; private set; } = "";

    /// <summary>How far it has come to be used again.</summary>
    [Observable] public partial float Progress { get; private set; }

    [Observable] public partial bool IsChosen { get; private set; }

    /// <summary>
    /// Takes progress as it comes: energy above its maximum gives more than 1, and nothing is
    /// clamped here.
    /// </summary>
    public void Set(string key, float progress, bool isChosen) => (Key, Progress, IsChosen) = (key, progress, isChosen);
}

/// <summary>
/// Finished texts that don't change, as the rows are added only once.
/// </summary>
public sealed class ResultRowModel(string place, string name, string score, bool isOwn) : ReactiveObject
{
    public string Place => place;

    public string Name => name;

    public string Score => score;

    public bool IsOwn => isOwn;
}
