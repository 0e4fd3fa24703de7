using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.InteractiveObjects;

namespace Game.Client.Fight.GameModes.Logics;

public class BaseGameModeLogic : Entity, ISingleton;

[ClientSyncedEntity(EntityTypeCode.DefaultGameModeLogic)]
public sealed partial class DefaultGameModeLogic : BaseGameModeLogic;

[ClientSyncedEntity(EntityTypeCode.CoopHotSpotGameModeLogic)]
public sealed partial class CoopHotSpotGameModeLogic : BaseGameModeLogic;

[ClientSyncedEntity(EntityTypeCode.CoopTrainGameModeLogic)]
public sealed partial class CoopTrainGameModeLogic : BaseGameModeLogic;

[ClientSyncedEntity(EntityTypeCode.NewbieKillZombiesGameModeLogic)]
public sealed partial class NewbieKillZombiesGameModeLogic : BaseGameModeLogic;

[ClientSyncedEntity(EntityTypeCode.NewbieTransferKroblesGameModeLogic)]
public sealed partial class NewbieTransferKroblesGameModeLogic : BaseGameModeLogic;

[ClientSyncedEntity(EntityTypeCode.CoopLamaGameModeLogic)]
public sealed partial class CoopLamaGameModeLogic : BaseGameModeLogic
{
    [Sync] public partial int TimeTillRespawn { get; set; }
}

/// <summary>A mode with collectors. Keeps their positions and the highest score of each participant's team for the HUD.</summary>
public abstract partial class CollectorsGameModeLogic : BaseGameModeLogic, IListener
{
    [Tracked] public partial MList<Vector2> CollectorPositions { get; set; }

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For<Collector>().When(LifetimeEventType.Created).Do(collector => RecalculateCollectorPositions(collector, null));
        context.For<Collector>().When(LifetimeEventType.OnDestroyed).Do(collector => RecalculateCollectorPositions(null, collector));
        FollowScores(context);
        RecalculateCollectorPositions(null, null);
    }

    /// <summary>Updates the positions. The domain may not contain a created collector yet, and may still contain a destroyed one.</summary>
    public void RecalculateCollectorPositions(Collector? created, Collector? destroyed)
    {
        var pool = Node.Container.Pool;
        var collectors = pool.GetList(this.GetAll<Collector>());
        if (created is not null && !collectors.Contains(created))
            collectors.Add(created);
        CollectorPositions.Clear();
        foreach (var collector in collectors)
        {
            if (collector != destroyed && !collector.IsDead)
                CollectorPositions.Add(collector.Position);
        }
        pool.Return(collectors);
    }

    /// <summary>Subscribes to score changes. Each mode declares this rule itself: rule names contain the class and are fixed.</summary>
    protected abstract void FollowScores(ListenerContext context);

    protected static void RaiseMaxKrobles(BattleProfile profile, int score)
    {
        if (profile.Results is { } results)
            results.MaxKrobles = Math.Max(results.MaxKrobles, score);
    }
}

[ClientSyncedEntity(EntityTypeCode.BattleForKroblesGameModeLogic)]
public sealed partial class BattleForKroblesGameModeLogic : CollectorsGameModeLogic
{
    [Sync] public partial Player? Leader { get; set; }

    [Sync] public partial bool IsFinalTimerStarted { get; set; }

    [Sync] public partial bool IsLastFinalTimerStarted { get; set; }

    protected override void FollowScores(ListenerContext context) =>
        context.For<BattleProfile>().On(profile => profile.Results == null ? 0 : profile.Team!.Score).BindToValueFrom(RaiseMaxKrobles);
}

[ClientSyncedEntity(EntityTypeCode.FlagCaptureGameModeLogic)]
public sealed partial class FlagCaptureGameModeLogic : CollectorsGameModeLogic
{
    /// <summary>The player who carries the flag.</summary>
    [Tracked] public partial Player? Leader { get; set; }

    /// <summary>The player who carries the flag. Reported whenever the flag is taken, even if the same player takes it again.</summary>
    [Sync(Always = true)] public partial Player? FlagOwner { get; set; }

    [Sync] public partial byte OwnerDebuffLevel { get; set; }

    [Sync] public partial byte FlagSpeedStage { get; set; }

    protected override void FollowScores(ListenerContext context) =>
        context.For<BattleProfile>().On(profile => profile.Results == null ? 0 : profile.Team!.Score).BindToValueFrom(RaiseMaxKrobles);

    partial void OnFlagOwnerChanged(Player? value) => Leader = value;
}
