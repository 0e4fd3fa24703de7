/*
 * Mirrors the game modes of a match, with one class for each mode over a common base that holds
 * the target score and gives access to the mode's config. Some mirrors read the mode entity,
 * others a logic object that FindLogic takes out of the mode while the mirror is constructed.
 * Rules then binds the changing values and copies the target score from the config. The order
 * matters: the logic has to be in the mode before construction, and MatchStaticParameters has to
 * be set before Rules runs in a mirror that reads its config.
 */
using System.Collections.ObjectModel;
using Game.Client.Fight.GameModes;
using Game.Client.Fight.GameModes.Logics;
using Game.Common.Base;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight.Actors;

namespace KrobleView._Zaridoro.Facade.DI;

/// <summary>What the mirrors of all game modes have in common.</summary>
public interface IRxGameMode : IDisposable
{
    /// <summary>The score that wins or, in battles for krobles, starts the final countdown. 0 if there is none, and in llama matches.</summary>
    int TargetScore { get; }
}

public abstract partial class RxGameModeBase<TGameMode, TSelf>(TGameMode gameMode) : RxEntity<TGameMode, TSelf>(gameMode), IRxGameMode
    where TGameMode : class, IGameMode
    where TSelf : class, IReactiveObject<TSelf>
{
    /// <summary>
    /// Stays 0 unless an override of Rules sets it. It is copied from the config there and not
    /// bound to anything, so it doesn't follow the entity.
    /// </summary>
    [Observable] public partial int TargetScore { get; protected set; }

    /// <summary>
    /// Null after construction, so whoever creates the mirror has to assign it before Rules or
    /// anything else calls GetConfig.
    /// </summary>
    public MatchStaticParameters MatchStaticParameters { get; set; } = null!;

    /// <summary>
    /// Empty, so a mode without its own rules keeps a target score of 0. The overrides below don't
    /// call this method; rules added here would reach only the classes that don't override it.
    /// </summary>
    public override void Rules(ListenerContext context)
    {
    }

    /// <summary>
    /// The null-forgiving operator checks nothing at run time. Callers read a member of the result
    /// at once, so TConfig has to be the config type of the running mode.
    /// </summary>
    protected TConfig GetConfig<TConfig>()
        where TConfig : GameModeConfigBase => MatchStaticParameters.GetConfig<TConfig>()!;

    /// <summary>
    /// Static because derived classes call it in initializers, where instance members can't be used
    /// yet. Single throws if the mode has no logic of this type or more than one, which makes the
    /// construction of the mirror fail.
    /// </summary>
    protected static TLogic FindLogic<TLogic>(TGameMode gameMode)
        where TLogic : BaseGameModeLogic => gameMode.GetAll<TLogic>().Single();
}

/// <summary>
/// TargetScore isn't part of this interface. It is read through IRxGameMode, which the base class
/// of the mirrors implements.
/// </summary>
public interface IRxBattleForKroblesGameMode : IRxEntity<IBattleForKroblesGameMode, IRxBattleForKroblesGameMode>
{
    /// <summary>The net id of the leader, or 255 for nobody.</summary>
    byte LeaderId { get; }

    bool IsFinalTimerStarted { get; }

    bool IsLastFinalTimerStarted { get; }

    /// <summary>The index of the current countdown in <see cref="FinalTimers"/>, or -1 before the first one.</summary>
    int FinalTimerIndex { get; }

    /// <summary>The duration of each countdown, in seconds.</summary>
    IReadOnlyList<int> FinalTimers { get; }

    ObservableCollection<Vector2> CollectorPositions { get; }
}

public sealed partial class RxBattleForKroblesGameMode(IBattleForKroblesGameMode gameMode)
    : RxGameModeBase<IBattleForKroblesGameMode, IRxBattleForKroblesGameMode>(gameMode), IRxBattleForKroblesGameMode
{
    /// <summary>
    /// Holds 0 until Rules has run; only after that does the undefined id stand for nobody.
    /// </summary>
    [Observable] public partial byte LeaderId { get; private set; }

    [Observable] public partial bool IsFinalTimerStarted { get; private set; }

    [Observable] public partial bool IsLastFinalTimerStarted { get; private set; }

    /// <summary>
    /// Starts at -1 so that it doesn't point to the first countdown before the binding delivers a
    /// value. Check for -1 before using it as an index: 0 is the first entry of FinalTimers, 1 the
    /// second.
    /// </summary>
    [Observable] public partial int FinalTimerIndex { get; private set; } = -1;

    /// <summary>
    /// Read from the config on each access, so it needs MatchStaticParameters and raises no change
    /// notification.
    /// </summary>
    public IReadOnlyList<int> FinalTimers => GetConfig<BattleForKrobleConfig>().FinalTimers;

    /// <summary>
    /// The same collection for the life of the mirror; only its content changes, so subscribers can
    /// keep their reference.
    /// </summary>
    public ObservableCollection<Vector2> CollectorPositions { get; } = [];

    /// <summary>
    /// Looked up once, during construction, and then the source of most bindings in Rules.
    /// </summary>
    public BattleForKroblesGameModeLogic Logic { get; } = FindLogic<BattleForKroblesGameModeLogic>(gameMode);

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        // A missing leader is mapped to the undefined id inside the selector, so the loss of a
        // leader reaches LeaderId as a value of its own.
        context.For(Logic).On(logic => logic.Leader == null ? NetPlayerManager.UndefinedNetPlayerId : logic.Leader.NetPlayerOwnerNetId)
            .BindToValue(value => LeaderId = value);
        context.For(Logic).On(logic => logic.IsFinalTimerStarted).BindToValue(value => IsFinalTimerStarted = value);
        context.For(Logic).On(logic => logic.IsLastFinalTimerStarted).BindToValue(value => IsLastFinalTimerStarted = value);
        // The index comes from the mode entity, while the flags above come from the logic.
        context.For(Entity).On(mode => mode.FinalTimerIndex).BindToValue(value => FinalTimerIndex = value);
        // Positions are copied unchanged. Additions go to the end and removals go by index, so
        // nothing else may add, remove or reorder items here. Two equal positions remain separate
        // entries.
        context.For(Logic).On(logic => logic.CollectorPositions)
            .BindCollection(change => ConvertZaridoroCollection<Vector2, Vector2>(change, static position => position, CollectorPositions));
        TargetScore = GetConfig<BattleForKrobleConfig>().KroblesToCollect;
    }
}

public interface IRxFlagCaptureGameMode : IRxEntity<IFlagCaptureGameMode, IRxFlagCaptureGameMode>
{
    /// <summary>The same as <see cref="FlagOwnerId"/>, not the player with the highest score.</summary>
    byte LeaderId { get; }

    /// <summary>The net id of the player who has the flag, or 255 for nobody.</summary>
    byte FlagOwnerId { get; }

    byte FlagSpeedStage { get; }

    byte OwnerDebuffLevel { get; }
}

public sealed partial class RxFlagCaptureGameMode(IFlagCaptureGameMode gameMode)
    : RxGameModeBase<IFlagCaptureGameMode, IRxFlagCaptureGameMode>(gameMode), IRxFlagCaptureGameMode
{
    /// <summary>
    /// Found during construction, so Rules can rely on it being there.
    /// </summary>
    private readonly FlagCaptureGameModeLogic _logic = FindLogic<FlagCaptureGameModeLogic>(gameMode);

    [Observable] public partial byte LeaderId { get; private set; }

    [Observable] public partial byte FlagOwnerId { get; private set; }

    [Observable] public partial byte FlagSpeedStage { get; private set; }

    [Observable] public partial byte OwnerDebuffLevel { get; private set; }

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(_logic).On(logic => logic.Leader == null ? NetPlayerManager.UndefinedNetPlayerId : logic.Leader.NetPlayerOwnerNetId)
            .BindToValue(value => LeaderId = value);
        // The flag has no owner at times, and the undefined id is then published in place of a
        // player.
        context.For(_logic).On(logic => logic.FlagOwner == null ? NetPlayerManager.UndefinedNetPlayerId : logic.FlagOwner.NetPlayerOwnerNetId)
            .BindToValue(value => FlagOwnerId = value);
        context.For(_logic).On(logic => logic.FlagSpeedStage).BindToValue(value => FlagSpeedStage = value);
        context.For(_logic).On(logic => logic.OwnerDebuffLevel).BindToValue(value => OwnerDebuffLevel = value);
        // Set once from the config, as the krobles to collect aren't observed during the match.
        TargetScore = GetConfig<FlagCaptureConfig>().KroblesToCollect;
    }
}

public interface IRxCoopLamaGameMode : IRxEntity<ICoopLamaGameMode, IRxCoopLamaGameMode>
{
    int TimeTillRespawn { get; }
}

public sealed partial class RxCoopLamaGameMode(ICoopLamaGameMode gameMode)
    : RxGameModeBase<ICoopLamaGameMode, IRxCoopLamaGameMode>(gameMode), IRxCoopLamaGameMode
{
    private readonly CoopLamaGameModeLogic _logic = FindLogic<CoopLamaGameModeLogic>(gameMode);

    [Observable] public partial int TimeTillRespawn { get; private set; }

    /// <summary>
    /// Sets no target score, so TargetScore stays 0 in this mode.
    /// </summary>
    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(_logic).On(logic => logic.TimeTillRespawn).BindToValue(value => TimeTillRespawn = value);
    }
}

public interface IRxDevModeGameMode : IRxEntity<IDevModeGameMode, IRxDevModeGameMode>
{
    /// <summary>The net id of the leader, or 255 for nobody.</summary>
    byte LeaderId { get; }
}

public sealed partial class RxDevModeGameMode(IDevModeGameMode gameMode)
    : RxGameModeBase<IDevModeGameMode, IRxDevModeGameMode>(gameMode), IRxDevModeGameMode
{
    [Observable] public partial byte LeaderId { get; private set; }

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        // The leader is read from the mode entity itself, so this mirror needs no logic object.
        // TargetScore is left at 0.
        context.For(Entity).On(mode => mode.Leader == null ? NetPlayerManager.UndefinedNetPlayerId : mode.Leader.PlayerNetId)
            .BindToValue(value => LeaderId = value);
    }
}

public interface IRxCoopHotSpotGameMode : IRxEntity<ICoopHotSpotGameMode, IRxCoopHotSpotGameMode>;

public sealed class RxCoopHotSpotGameMode(ICoopHotSpotGameMode gameMode)
    : RxGameModeBase<ICoopHotSpotGameMode, IRxCoopHotSpotGameMode>(gameMode), IRxCoopHotSpotGameMode
{
    /// <summary>
    /// The config is the only source of this mirror: nothing is bound, and the context isn't used.
    /// </summary>
    public override void Rules(ListenerContext context) => TargetScore = GetConfig<CoopHotSpotConfig>().TargetScore;
}

public interface IRxNewbieKillZombiesGameMode : IRxEntity<INewbieKillZombiesGameMode, IRxNewbieKillZombiesGameMode>;

public sealed class RxNewbieKillZombiesGameMode(INewbieKillZombiesGameMode gameMode)
    : RxGameModeBase<INewbieKillZombiesGameMode, IRxNewbieKillZombiesGameMode>(gameMode), IRxNewbieKillZombiesGameMode
{
    /// <summary>
    /// The target is a number of zombies here, so the score to compare it with has to count kills.
    /// </summary>
    public override void Rules(ListenerContext context) => TargetScore = GetConfig<NewbieKillZombiesConfig>().ZombiesToKill;
}

public interface IRxNewbieTransferKroblesGameMode : IRxEntity<INewbieTransferKroblesGameMode, IRxNewbieTransferKroblesGameMode>;

public sealed class RxNewbiePickupKroblesGameMode(INewbieTransferKroblesGameMode gameMode)
    : RxGameModeBase<INewbieTransferKroblesGameMode, IRxNewbieTransferKroblesGameMode>(gameMode), IRxNewbieTransferKroblesGameMode
{
    /// <summary>
    /// The class and its config speak of picking up krobles, while the entity and the interface
    /// speak of transferring them; both belong to this one mode.
    /// </summary>
    public override void Rules(ListenerContext context) => TargetScore = GetConfig<NewbiePickupKroblesConfig>().KroblesToPickup;
}

public interface IRxCoopTrainGameMode : IRxEntity<ICoopTrainGameMode, IRxCoopTrainGameMode>;

/// <summary>
/// Adds no rules, so it exposes just the entity and a target score of 0.
/// </summary>
public sealed class RxCoopTrainGameMode(ICoopTrainGameMode gameMode)
    : RxGameModeBase<ICoopTrainGameMode, IRxCoopTrainGameMode>(gameMode), IRxCoopTrainGameMode;

public interface IRxTutorialGameMode : IRxEntity<ITutorialGameMode, IRxTutorialGameMode>;

/// <summary>
/// Like the train mode, it inherits the empty Rules and keeps a target score of 0.
/// </summary>
public sealed class RxTutorialGameMode(ITutorialGameMode gameMode)
    : RxGameModeBase<ITutorialGameMode, IRxTutorialGameMode>(gameMode), IRxTutorialGameMode;
