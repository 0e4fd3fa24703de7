/*
 * Moves a krobles collector behind a leading player and defines the goal zone for it. Each step
 * updates the pipes at an interval, then chooses the lead from the active pipes, then moves; the
 * order matters because the movement relies on the lead just chosen. The team with the most active
 * pipes provides the lead, and the difference between its pipes and those of the other teams sets
 * the speed. SetLead is the one place where the lead changes, which keeps IsCollectorLead on the
 * players in step with it.
 */
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.Actors;
using Game.Server.Fight.Pipes;

namespace Game.Server.Fight.Actors.InteractiveObjects;

/// <summary>
/// A collector that follows a player who loads it. This player belongs to the team with the most loading players, and those of other teams slow the
/// collector down. If it can't move because of them, it takes more krobles at once.
/// </summary>
[ServerSyncedEntity(EntityTypeCode.PulledCollector)]
public sealed partial class PulledCollector : Actor, ISteppable, ICollector, IManagedLifetime
{
    /// <summary>
    /// The square of 0.3, so that the distance to the lead can be checked without a square root.
    /// </summary>
    private const float SqrStopDistance = 0.09f;

    private readonly PipeSet<Player, PlayerPulledCollectorPipe> _pipes;
    /// <summary>
    /// Active pipes per team id. FindPowerTeam rebuilds it, so its counts are valid only after that
    /// call; the dictionary is kept to avoid a new one in each step.
    /// </summary>
    private readonly Dictionary<byte, int> _teamPipeCounts = new(2);
    private PulledCollectorInfo? _info;
    /// <summary>
    /// Null if the match has another kind of config. UpdatePosition then leaves KrobleSpeedModifier
    /// as it is when the collector is blocked.
    /// </summary>
    private CoopLamaConfig? _lamaConfig;

    public PulledCollector() => _pipes = new PipeSet<Player, PlayerPulledCollectorPipe>(
        this, Load, static pipe => pipe.Player, player => player.DistanceToBody(Position) < Info.ActivationDistance, OnLeft);

    [Sync] public partial int CollectorInfoId { get; set; }

    [Sync] public partial int CollectedCount { get; set; }

    [Sync] public partial bool ForceDestroy { get; set; }

    [Sync] public partial bool IsCollecting { get; set; }

    /// <summary>Multiplies the number of krobles that are transferred at once.</summary>
    [Sync] public partial int KrobleSpeedModifier { get; set; } = 1;

    /// <summary>The number of loading players in the team of <see cref="Lead"/>, minus those in other teams. 0 without a lead.</summary>
    [Sync] public partial int MovementSpeed { get; set; }

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    [Tracked] public partial NamedTickTimers NamedTickTimers { get; set; }

    /// <summary>The player whom the collector follows.</summary>
    [Tracked] public partial Player? Lead { get; set; }

    public PulledCollectorInfo Info =>
        _info ??= MatchStaticParameters.GetInteractiveObjectSettings().PulledCollectors.Require(CollectorInfoId, info => info.Id);

    public int TransferPackSize => Info.TransferPackSize * KrobleSpeedModifier;

    public void OnStart() => _lamaConfig = MatchStaticParameters.Config as CoopLamaConfig;

    /// <summary>
    /// Without this, the last lead would remain marked as such after the collector has gone.
    /// </summary>
    public void OnFinish() => SetLead(null);

    public bool LoadKrobles(Player player, int amount)
    {
        CollectedCount += amount;
        return true;
    }

    public void Step()
    {
        if (IsDead)
        {
            this.DestroySelf();
            return;
        }
        if (NamedTickTimers.Cooldown("checkPlayers", Collector.CheckPlayersInsideZoneTickInterval))
            _pipes.Update();
        IsCollecting = _pipes.Exists(static pipe => pipe.IsActive);
        UpdateLead();
        UpdatePosition();
    }

    private static bool CanBeLead(Player player) => !player.IsDead && player.IsEnabled(Capabilities.Movement);

    /// <summary>
    /// The player must have a profile and a team, otherwise this throws.
    /// </summary>
    private static byte TeamOf(Player player) => player.Profile!.Team!.Id;

    private PlayerPulledCollectorPipe Load(Player player) => this.Create<PlayerPulledCollectorPipe>(pipe =>
    {
        pipe.Collector = this;
        pipe.Player = player;
        pipe.TransferPackTimeMs = Info.TransferPackLoadTimeMs;
    });

    private void OnLeft(Player player)
    {
        // Only the lead's departure matters here. UpdateLead can choose a successor in the same
        // step, since the pipes are updated before it.
        if (player == Lead)
            SetLead(null);
    }

    private void SetLead(Player? player)
    {
        // The old mark is removed before the new one is set, so passing the current lead again
        // leaves that player marked.
        if (Lead is { } previous)
            previous.IsCollectorLead = false;
        Lead = player;
        if (player is not null)
            player.IsCollectorLead = true;
    }

    private void UpdateLead()
    {
        // A lead whose pipe is gone or inactive, or who is dead or can't move, is dropped before
        // the teams are compared.
        if (Lead is { } lead && (_pipes.Find(lead) is not { IsActive: true } || !CanBeLead(lead)))
            SetLead(null);
        // Null means that there are no active pipes, in which case the check above has already
        // dropped any lead.
        if (FindPowerTeam() is not { } powerTeam)
            return;
        // A tie keeps the current lead: at 2 against 2 nothing changes, while at 2 against 3 the
        // lead passes to the other team. This stops the lead from switching back and forth between
        // equal teams.
        if (Lead is { } current && _teamPipeCounts.GetValueOrDefault(TeamOf(current)) >= _teamPipeCounts[powerTeam])
            return;

        // Searches for the nearest player of the strongest team who can lead. If there is none,
        // next stays null and the collector stands still without a lead.
        var (next, least) = (default(Player), float.MaxValue);
        foreach (var pipe in _pipes)
        {
            if (pipe is { IsActive: true, Player: { } player } && CanBeLead(player) && TeamOf(player) == powerTeam
                && player.DistanceToBody(Position) is var distance && distance < least)
            {
                (next, least) = (player, distance);
            }
        }
        SetLead(next);
    }

    /// <summary>Returns the team with the most loading players. If several have as many, the first in the order of the pipes.</summary>
    private byte? FindPowerTeam()
    {
        _teamPipeCounts.Clear();
        foreach (var pipe in _pipes)
        {
            if (pipe is { IsActive: true, Player: { } player })
                _teamPipeCounts[TeamOf(player)] = _teamPipeCounts.GetValueOrDefault(TeamOf(player)) + 1;
        }
        byte? powerTeam = null;
        foreach (var (team, count) in _teamPipeCounts)
        {
            // The strict comparison leaves the earlier team in place when the counts are equal.
            if (powerTeam is not { } best || count > _teamPipeCounts[best])
                powerTeam = team;
        }
        return powerTeam;
    }

    private void UpdatePosition()
    {
        if (Lead is not { } lead)
        {
            MovementSpeed = 0;
            return;
        }
        var net = 0;
        foreach (var pipe in _pipes)
        {
            // Each active pipe of the lead's team adds 1 and each other one subtracts 1: 3 against
            // 1 gives 2, and 2 against 2 gives 0.
            if (pipe is { IsActive: true, Player: { } player })
                net += TeamOf(player) == TeamOf(lead) ? 1 : -1;
        }
        MovementSpeed = net;
        // At 0 or less the opponents hold the collector in place, and larger packs are the
        // compensation, if the config provides a value.
        if (net < 1)
        {
            KrobleSpeedModifier = _lamaConfig?.IncreasedKrobleSpeed ?? KrobleSpeedModifier;
            return;
        }

        KrobleSpeedModifier = 1;
        var toLead = lead.ServerPosition - Position;
        if (toLead.SqrMagnitude() < SqrStopDistance)
            return;
        // The table is read by the net number of players, starting from 1, and its last entry
        // serves for larger numbers. With 3 entries, a net of 2 reads index 1 and a net of 5 reads
        // index 2. An empty table means no movement.
        var speed = Info.Speed.Length == 0 ? 0f : Info.Speed[Math.Min(net, Info.Speed.Length) - 1];
        // Dividing by the steps per second gives the distance for one step: a speed of 3 at 30
        // steps is 0.1. The minimum prevents the collector from overshooting the lead.
        Position += toLead.normalized * Math.Min(toLead.magnitude, speed / GlobalConfiguration.Shared.ServerFps);
    }
}

/// <summary>A zone to which one of the teams has to lead the collectors.</summary>
[ServerSyncedEntity(EntityTypeCode.PulledCollectorGoalZone)]
public sealed partial class PulledCollectorGoalZone : Entity, IInteractiveObject
{
    /// <summary>
    /// Cached on first use, so ZoneInfoId must be set before Info or Position is read.
    /// </summary>
    private PulledCollectorGoalZoneInfo? _info;

    [Sync] public partial int ZoneInfoId { get; set; }

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    public PulledCollectorGoalZoneInfo Info =>
        _info ??= MatchStaticParameters.GetInteractiveObjectSettings().PulledCollectorGoalZones.Require(ZoneInfoId, info => info.Id);

    /// <summary>
    /// The zone has no state of its own that could end or disable it, so both this and Enabled are
    /// constant.
    /// </summary>
    public bool IsDead => false;

    public bool Enabled => true;

    public Vector2 Position => Info.Position;
}
