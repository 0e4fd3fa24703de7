using Game.Common.Definitions.Models.InteractiveObjects;
using Game.Common.Definitions.Models.Level;
using Game.Server.Fight.Actors;
using Game.Server.Fight.GameModes;
using Game.Server.Fight.PathFinding;

namespace Game.Server.Fight.Bot;

/// <summary>A step of a bot: runs conditional steps until one of them applies, and then those that always run.</summary>
public sealed class BehaviourSequence(Func<bool>? precondition = null)
{
    private readonly List<Func<bool>> _waits = [];
    private readonly List<Func<bool>> _conditional = [];
    private readonly List<Action> _always = [];

    /// <summary>Adds conditions. While one of them is true, the conditional steps are skipped and the last decision remains.</summary>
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

    /// <summary>Runs the sequence, unless its precondition is false. Returns whether it ran.</summary>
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

/// <summary>The parts of a bot that its behaviour uses.</summary>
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

    /// <summary>Notes for the trace log whether the bot can shoot.</summary>
    void SetCanShoot(bool canShoot, string reason);

    /// <param name="marker">The bot's current goal, for the trace log.</param>
    void SetDebugMarker(string marker);
}

/// <summary>The decisions of a bot, which return whether they apply, and the steps that always run after them.</summary>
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
