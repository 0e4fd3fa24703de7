using Game.Common.Fight.Actors;

namespace Game.Client.Fight.GameModes;

// What the interface of a match asks of its mode.

public interface IGameMode : IEntity
{
    MatchState State { get; set; }

    Timer MatchTimer { get; set; }
}

public interface IBattleForKroblesGameMode : IGameMode
{
    /// <summary>The last countdown that was started; -1 before the first.</summary>
    int FinalTimerIndex { get; }

    MList<Vector2>? GetCollectorPositions();
}

public interface IFlagCaptureGameMode : IGameMode
{
    MList<Vector2>? GetCollectorPositions();
}

public interface ICoopHotSpotGameMode : IGameMode;

public interface ICoopLamaGameMode : IGameMode;

public interface ICoopTrainGameMode : IGameMode;

public interface INewbieKillZombiesGameMode : IGameMode;

public interface INewbieTransferKroblesGameMode : IGameMode;

/// <summary>A scripted first match.</summary>
public interface ITutorialGameMode : IGameMode;

public interface IDevModeGameMode : IGameMode
{
    IPlayer? Leader { get; set; }
}

public abstract partial class GameModeBase : Entity, IManagedLifetime, ISingleton, IGameMode
{
    [Sync] public partial Timer MatchTimer { get; set; }

    [Sync] public partial bool IsActive { get; set; }

    [Sync] public partial bool IsFinished { get; set; }

    /// <summary>Which of the mode's final timers runs; -1 for none.</summary>
    [Sync] public partial int FinalTimerIndex { get; set; } = -1;

    [Sync] public partial MatchState State { get; set; }

    public virtual void OnStart()
    {
    }

    public virtual void OnFinish()
    {
    }
}

public abstract partial class GameModeBase<TGameModeLogic> : GameModeBase
    where TGameModeLogic : Logics.BaseGameModeLogic
{
    [Sync] public partial TGameModeLogic? GameModeLogic { get; set; }
}
