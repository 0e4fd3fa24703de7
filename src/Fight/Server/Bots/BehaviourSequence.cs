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
    private Func<bool>? _taken;

    /// <summary>What was decided last, for developers to read.</summary>
    public string? Decision => _taken switch
    {
        null => null,
        { Target: BehaviourSequence sequence } => sequence.Decision,
        { Target: ILegacyBotSequenceOperations } => _taken.Method.Name,
        _ => _taken.Method.DeclaringType!.Name,
    };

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
            _taken = _conditional.Find(static step => step()) ?? _taken;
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
