using Game.Common.Fight.Actors;

namespace Game.Client.Fight.GameModes;

// The game modes as the HUD sees them.

public interface IGameMode : IEntity
{
    MatchState State { get; set; }

    Timer MatchTimer { get; set; }
}

public interface IBattleForKroblesGameMode : IGameMode
{
    /// <summary>The index of the last countdown that was started, or -1 before the first one.</summary>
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

/// <summary>A tutorial match, which follows a script.</summary>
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

    /// <summary>The index of the final timer that was started last, or -1 before the first one.</summary>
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
