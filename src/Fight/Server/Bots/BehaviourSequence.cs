using Game.Common.Definitions.Models.InteractiveObjects;
using Game.Common.Definitions.Models.Level;
using Game.Server.Fight.Actors;
using Game.Server.Fight.GameModes;
using Game.Server.Fight.PathFinding;

namespace Game.Server.Fight.Bot;

/// <summary>What a bot thinks in each step: the first decision that is taken ends the choice, then follows what it always does.</summary>
public sealed class BehaviourSequence(Func<bool>? precondition = null)
{
    private readonly List<Func<bool>> _waits = [];
    private readonly List<Func<bool>> _conditional = [];
    private readonly List<Action> _always = [];

    /// <summary>While one of these holds, the last decision stands.</summary>
    public BehaviourSequence AddWaits(params ReadOnlySpan<Func<bool>> waits)
    {
        _waits.AddRange(waits);
        return this;
    }

    public BehaviourSequence AddConditional(params ReadOnlySpan<Func<bool>> steps)
    {
        _conditional.AddRange(steps);
        return this;
    }

    public BehaviourSequence AddAlways(params ReadOnlySpan<Action> steps)
    {
        _always.AddRange(steps);
        return this;
    }

    /// <summary>Whether it was its turn.</summary>
    public bool Apply()
    {
        if (precondition?.Invoke() == false)
            return false;
        if (!_waits.Exists(static wait => wait()))
            _conditional.Exists(static step => step());
        foreach (var step in _always)
            step();
        return true;
    }
}

/// <summary>A bot as its behaviour sees it.</summary>
public interface IBotContext
{
    Player Player { get; }

    NamedTimers NamedTimers { get; }

    PathAgent? PathAgent { get; }

    MoveStrategy MoveStrategy { get; }

    BotParameters Parameters { get; }

    IGameModeLogic? GameModeLogic { get; }

    InteractiveObjectSettings InteractiveObjectSettings { get; }

    LevelDef LevelDef { get; }

    void SetNavigationPoint(Vector2 point);

    /// <summary>Only tells developers, as the marker does.</summary>
    void SetCanShoot(bool canShoot, string reason);

    /// <param name="marker">Names what the bot is after.</param>
    void SetDebugMarker(string marker);
}

/// <summary>The decisions of a bot; each says whether it was taken. After them comes what it always does.</summary>
public interface ILegacyBotSequenceOperations
{
    bool GoToCollector();

    bool ChangePosition();

    bool MoveToHeal();

    bool MoveToFlag();

    bool MoveToFlagBox();

    bool MoveToGrave();

    bool MoveToKroble();

    bool GoToPriorityEnemy();

    bool MoveToRageEnergy();

    bool MoveForEnemies();

    bool MoveToLeader();

    void MoveToNextNavPoint();

    void UseRageWeapon();

    void PerkUseGeneral();

    void PerkUseAgainstLeader();

    void Shoot();
}

public interface IBehaviourSequenceFactory
{
    BehaviourSequence CreateSequence(IBotContext context, ILegacyBotSequenceOperations operations);
}
