using Game.Common.Definitions.Models.InteractiveObjects;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.Input;
using Game.Common.Fight.PhysicSystem;
using Game.Server.Fight.Actors;
using Game.Server.Fight.GameModes;
using Game.Server.Fight.PathFinding;
using Game.Server.Fight.Providers;

namespace Game.Server.Fight.Bot;

/// <summary>A bot that controls a player by moving its sticks, like a user.</summary>
public sealed partial class BotEntity : Entity, IManagedLifetime, ISteppable, IBotContext, ILegacyBotSequenceOperations
{
    /// <summary>The timer that restarts when the bot is stuck and moves aside. For a while, the bot then decides nothing else.</summary>
    internal const string ChangePositionTimer = "change_pos";

    private const float BaseMagnitude = 1.5f;
    private const float SqrNavigationStep = 0.0625f;

    // A player can't run this far in one step.
    private const float SqrLeap = 1f;

    private BehaviourSequence _behaviourSequence = null!;
    private Vector2 _nextNavigationPoint;
    private Vector2 _lastNavigationPoint;
    private Vector2? _lastPosition;

    public IFightMatrix FightMatrix { get; set; } = null!;

    public IBehaviourSequenceFactory SequenceFactory { get; set; } = null!;

    public IPhysicWorldAdapter PhysicWorldAdapter { get; set; } = null!;

    public IProviderContainerEntity ProviderContainerEntity { get; set; } = null!;

    public IGameModeLogic? GameModeLogic { get; set; }

    public Rnd Rnd { get; set; } = null!;

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    [Tracked] public partial NamedTimers NamedTimers { get; set; }

    public Player Player { get; private set; } = null!;

    public IUserInputController BotInputController { get; private set; } = null!;

    public BotParameters Parameters { get; private set; } = null!;

    public PathAgent? PathAgent { get; private set; }

    public MoveStrategy MoveStrategy { get; private set; } = null!;

    public InteractiveObjectSettings InteractiveObjectSettings => MatchStaticParameters.GetInteractiveObjectSettings();

    public LevelDef LevelDef => MatchStaticParameters.GetLevelDef();

    /// <summary>Sets the player and the parameters. Must be called before the bot starts.</summary>
    public void Initialize(Player player, IUserInputController botInputController, BotParameters parameters)
    {
        ArgumentNullException.ThrowIfNull(player);
        Player = player;
        BotInputController = botInputController;
        Parameters = parameters;
        PathAgent = ProviderContainerEntity.PathAgentProvider.GetPathAgent(player.ServerPosition);
    }

    public void OnStart()
    {
        MoveStrategy = new MoveStrategy(Player, BaseMagnitude, Parameters);
        _behaviourSequence = SequenceFactory.CreateSequence(this, this);
        _nextNavigationPoint = GetClosestEnemyPosition();
        NamedTimers.Start(ChangePositionTimer);
        NamedTimers.Start(PerkTimer);
        NamedTimers.Start(ChaserPerkTimer);
    }

    public void OnFinish()
    {
        BotInputController.DestroySelf();
        if (PathAgent is { } pathAgent)
            ProviderContainerEntity.PathAgentProvider.ReturnPathAgent(pathAgent);
        PathAgent = null;
    }

    public void Step()
    {
        BotInputController.ResetInputForBot();
        if (!Player.IsEnabled)
            return;
        _excessLead = GetExcessLead();
        TrackKrobles();
        _behaviourSequence.Apply();
        TraceMovement();
    }

    public void SetNavigationPoint(Vector2 point) => _nextNavigationPoint = point;

    public void MoveToNextNavPoint()
    {
        if (PathAgent is not { } pathAgent)
            return;

        // After a spawn or a teleport the old path is invalid: it began elsewhere and may even end right here.
        var position = Player.PositionToBot;
        var isElsewhere = _lastPosition is not { } last || (position - last).SqrMagnitude() > SqrLeap;
        _lastPosition = position;
        if (isElsewhere)
            pathAgent.Reset(position);
        // Effects like ink can lead a bot astray. If the nearest point of its old path is then the last one, the bot would stop.
        var isStranded = pathAgent.IsNoNavPath && (_nextNavigationPoint - position).SqrMagnitude() > SqrLeap;
        if (isElsewhere || isStranded || (_nextNavigationPoint - _lastNavigationPoint).SqrMagnitude() > SqrNavigationStep)
        {
            pathAgent.SetDestination(_nextNavigationPoint);
            _lastNavigationPoint = _nextNavigationPoint;
        }

        pathAgent.Update(position, out var velocity);
        BotInputController.SetWalkRawAxis(velocity);
        _walkAxis = velocity;
    }

    private float SqrDistanceTo(IActor actor) => MoveStrategy.GetSqrDistance(actor.Position);

    private T? GetClosest<T>()
        where T : class, IActor => GetClosest<T, int>(0, static (_, _) => true);

    /// <summary>Returns the nearest actor that meets the condition. The separate argument avoids allocating a closure in every tick.</summary>
    private T? GetClosest<T, TArgument>(TArgument argument, Func<T, TArgument, bool> condition)
        where T : class, IActor
    {
        var (closest, least) = (default(T), float.MaxValue);
        foreach (var actor in this.GetAll<T>())
        {
            if (MoveStrategy.IsLive(actor) && condition(actor, argument) && SqrDistanceTo(actor) is var distance && distance < least)
                (closest, least) = (actor, distance);
        }
        return closest;
    }

    private T? GetInRange<T>(float range)
        where T : class, IActor => GetInRange<T, int>(range, 0, static (_, _) => true);

    private T? GetInRange<T, TArgument>(float range, TArgument argument, Func<T, TArgument, bool> condition)
        where T : class, IActor => GetClosest(argument, condition) is { } actor && SqrDistanceTo(actor) <= range * range ? actor : null;

    private T? GetFarthestInRange<T>(float range)
        where T : class, IActor =>
        this.GetAll<T>().WithMaxFiltered(
            sqrDistance => sqrDistance <= range * range, actor => MoveStrategy.IsLive(actor) ? SqrDistanceTo(actor) : float.MaxValue);

    private Vector2 GetClosestEnemyPosition()
    {
        var closest = GetClosest<Actors.Enemies.Enemy>();
        if (closest is null && IsTraced)
            Log.Trace($"----- HAVE NO CLOSEST {typeof(Actors.Enemies.Enemy)}");
        return closest?.Position ?? Vector2.zero;
    }

    /// <summary>Returns the stick position that aims a weapon or a perk at a point.</summary>
    private Vector2 GetInputVectorFromAimingPoint(Vector2 point, AimingType aimingType, float maxAimingDistance)
    {
        var toPoint = point - Player.Position;
        return aimingType switch
        {
            AimingType.InPointRelease when Mathf.Approximately(maxAimingDistance, 0f) => Vector2.right.Rotate(360f * Rnd.Value),
            AimingType.InPointRelease => toPoint / maxAimingDistance,
            AimingType.InSectorRelease or AimingType.InSectorHold => toPoint.normalized,
            _ => Vector2.right,
        };
    }

    /// <summary>Whether no obstacle is in the way. Always true for bots on the server, where players have no client body.</summary>
    private bool HasNoObstaclesOnPathToActor(IActor actor)
    {
        if (Player.GetPhysicBody(true) is null)
            return true;
        var hitObjects = PhysicWorldAdapter.Raycast(Player.PositionToBot, actor.Position);
        for (var i = 0; i < hitObjects.Count; i++)
        {
            if (hitObjects[i] is Obstacle)
                return false;
        }
        return true;
    }
}
