/*
 * Replicates the collectors, goal zones and checkpoints of a match and joins the ids sent by the
 * server with the interactive object settings of MatchStaticParameters. Collector, PulledCollector
 * and PushedCollector look up their info at each read, while the goal zone and the checkpoint do
 * so when their id changes and keep the result. PulledCollector also runs a rule that derives the
 * owning team from the players.
 */
using Game.Common.Definitions.Models.InteractiveObjects;
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.Actors;

namespace Game.Client.Fight.Actors.InteractiveObjects;

[ClientSyncedEntity(EntityTypeCode.Collector)]
public sealed partial class Collector : Entity
{
    [Sync] public partial bool IsDead { get; set; }

    [Sync] public partial bool Enabled { get; set; } = true;

    [Sync] public partial Vector2 Position { get; set; }

    [Sync] public partial int CollectorInfoId { get; set; }

    [Sync] public partial int CollectedCount { get; set; }

    /// <summary>Whether the collector was removed at the end of the match, and not because it was full.</summary>
    [Sync] public partial bool ForceDestroy { get; set; }

    [Sync] public partial bool IsCollecting { get; set; }

    /// <summary>
    /// ClientCore creates these parameters from the match setup, so the server sends only ids. The
    /// info lookup needs this to be set.
    /// </summary>
    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    public InteractiveObjectSettings InteractiveObjectSettings => MatchStaticParameters.GetInteractiveObjectSettings();

    /// <summary>
    /// Searches the settings at each read, so it follows a change of CollectorInfoId. First throws
    /// if no entry has the id, so read this only once the id has been received.
    /// </summary>
    public CollectorInfo CollectorInfo => InteractiveObjectSettings.Collectors!.First(info => info.Id == CollectorInfoId);

    /// <summary>
    /// With a capacity of 200 and 50 collected this is 150, and Progress is 150 / 200 = 0.75.
    /// </summary>
    public int RemainingCapacity => CollectorInfo.Capacity - CollectedCount;

    /// <summary>The free share of the capacity: 1 if empty, 0 if full.</summary>
    public float Progress => (float)RemainingCapacity / CollectorInfo.Capacity;
}

/// <summary>A collector at which each team has its own score, a <c>HotSpotCollectorTeamScore</c>.</summary>
[ClientSyncedEntity(EntityTypeCode.HotSpotCollector)]
public sealed partial class HotSpotCollector : Entity
{
    [Sync] public partial bool IsDead { get; set; }

    [Sync] public partial bool Enabled { get; set; } = true;

    [Sync] public partial Vector2 Position { get; set; }

    [Sync] public partial bool IsCollecting { get; set; }

    /// <summary>
    /// Sent by the server, whereas Collector takes its capacity from the settings.
    /// </summary>
    [Sync] public partial int Capacity { get; set; }

    [Sync] public partial int CollectorInfoId { get; set; }
}

[ClientSyncedEntity(EntityTypeCode.PulledCollector)]
public sealed partial class PulledCollector : Actor, IListener
{
    /// <summary>
    /// Can't collide with a real team, because PlayerTeam.Id is a byte and so lies between 0 and
    /// 255.
    /// </summary>
    public const int NoTeam = -1;

    [Sync] public partial int CollectorInfoId { get; set; }

    [Sync] public partial int CollectedCount { get; set; }

    [Sync] public partial bool ForceDestroy { get; set; }

    [Sync] public partial bool IsCollecting { get; set; }

    /// <summary>Multiplies the number of krobles that are transferred at once.</summary>
    [Sync] public partial int KrobleSpeedModifier { get; set; } = 1;

    [Sync] public partial int MovementSpeed { get; set; }

    /// <summary>The team of the player who leads the collector, or <see cref="NoTeam"/>.</summary>
    [Tracked] public partial int OwnerTeamId { get; set; }

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    /// <summary>
    /// Looked up at each read. Throws if the settings have no pulled collector with this id.
    /// </summary>
    public PulledCollectorInfo Info =>
        MatchStaticParameters.GetInteractiveObjectSettings().PulledCollectors!.First(info => info.Id == CollectorInfoId);

    /// <summary>
    /// Derives OwnerTeamId from the players instead of receiving it. The condition only decides
    /// when to recompute: the handler ignores its arguments and searches all players again, so the
    /// result doesn't depend on whose change triggered it. If the leading player of team 2 lets go
    /// and nobody else leads, Find gives null and the result is NoTeam; if a player of team 3 leads
    /// by then, it is 3.
    /// </summary>
    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        // The rule includes the team, because in the snapshot for a client that joins late, the leading player precedes its team.
        context.For<Player>().On(player => player.IsCollectorLead && player.Profile != null && player.Profile.Team != null)
            .BindToValueFrom((_, _) => OwnerTeamId = this.GetAll<Player>().Find(static player => player.IsCollectorLead)?.Profile?.Team?.Id ?? NoTeam);
    }
}

[ClientSyncedEntity(EntityTypeCode.PulledCollectorGoalZone)]
public sealed partial class PulledCollectorGoalZone : Entity
{
    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    [Sync] public partial int ZoneInfoId { get; set; }

    /// <summary>
    /// Null until the zone id has changed for the first time. Filled on the client, not sent.
    /// </summary>
    [Tracked] public partial PulledCollectorGoalZoneInfo? Info { get; set; }

    /// <summary>
    /// Needs MatchStaticParameters to be set before the id arrives. Throws if the settings have no
    /// zone with this id.
    /// </summary>
    partial void OnZoneInfoIdChanged(int value) =>
        Info = MatchStaticParameters.GetInteractiveObjectSettings().PulledCollectorGoalZones!.First(info => info.Id == value);
}

[ClientSyncedEntity(EntityTypeCode.PushedCollector)]
public sealed partial class PushedCollector : Entity
{
    [Sync] public partial bool IsDead { get; set; }

    [Sync] public partial bool Enabled { get; set; } = true;

    [Sync] public partial Vector2 Position { get; set; }

    [Sync] public partial int CollectorInfoId { get; set; }

    /// <summary>The krobles in the collector. The number falls when enemies steal some.</summary>
    [Sync] public partial int CollectedCount { get; set; }

    [Sync] public partial bool ForceDestroy { get; set; }

    [Sync] public partial bool IsCollecting { get; set; }

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    /// <summary>
    /// Looked up at each read, so it is valid only once CollectorInfoId has been received.
    /// </summary>
    public PushedCollectorInfo Info =>
        MatchStaticParameters.GetInteractiveObjectSettings().PushedCollectors!.First(info => info.Id == CollectorInfoId);
}

[ClientSyncedEntity(EntityTypeCode.PushedCollectorCheckpoint)]
public sealed partial class PushedCollectorCheckpoint : Entity
{
    [Sync] public partial bool IsDead { get; set; }

    [Sync] public partial bool Enabled { get; set; } = true;

    [Sync] public partial Vector2 Position { get; set; }

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    [Sync] public partial int InfoId { get; set; }

    /// <summary>
    /// Null until OnInfoIdChanged has run, so views that appear earlier have to handle that.
    /// </summary>
    public PushedCollectorCheckpointInfo? Info { get; private set; }

    /// <summary>
    /// The lookup runs once per change of the id and not at each read, so MatchStaticParameters
    /// must already be set at that moment.
    /// </summary>
    partial void OnInfoIdChanged(int value) =>
        Info = MatchStaticParameters.GetInteractiveObjectSettings().PushedCollectorCheckpoints!.First(info => info.Id == value);
}
