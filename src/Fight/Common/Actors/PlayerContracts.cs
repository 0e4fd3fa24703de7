using Game.Common.Definitions.Models.Enemies;
using Game.Common.Fight.Input;
using Game.Common.Fight.PerkSystem;
using Game.Common.Fight.WeaponSystem;

namespace Game.Common.Fight.Actors;

// Interfaces that the players and profiles of both sides implement.

public interface IPlayer : IActor, ICapabilitiesHolder
{
    ActorType ActorType { get; }

    byte PlayerNetId { get; }

    IBattleProfile? Profile { get; }

    IRageModel? GetRageModel();
}

/// <summary>An actor that enemies can follow and attack.</summary>
public interface IAggrTarget : IActor
{
    /// <summary>The area in which enemies notice this target.</summary>
    Rect AggrBorder { get; }

    int ExtraMaxAggressiveEnemies { get; set; }

    int ExtraMaxPassiveEnemies { get; set; }
}

public interface IPerkOwner : IEntity
{
    int EntityId { get; }

    byte PlayerNetId { get; }

    ActorType ActorType { get; }

    Vector2 Position { get; }

    bool IsAnyPerk { get; }

    /// <summary>Whether a perk is currently being launched.</summary>
    bool InLaunching { get; set; }

    int Level { get; }

    IPlayerPerkEntity? this[int index] { get; }
}

public interface IPlayerTeam : IEntity
{
    byte Id { get; }

    int Score { get; }
}

public interface IBattleProfile : IEntity
{
    byte NetId { get; set; }

    /// <summary>Whether the participant is the user of this client. Always false on the server.</summary>
    bool IsCurrent { get; }

    bool IsEmbeddedBot { get; set; }

    ProfileData? Info { get; set; }

    ProfileState State { get; set; }

    IPlayerTeam? Team { get; }

    InputDTO? Input { get; set; }
}

public enum ProfileState
{
    NotInGame = 0,
    Connected = 1,
}

public enum PlayerGameState
{
    WaitingForSpawn = 0,
    Normal = 1,
}

public enum MatchState
{
    Waiting = 0,
    InProgress = 1,
    Finishing = 2,
}
