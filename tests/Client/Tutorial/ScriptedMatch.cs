using Client.App;
using Client.Profile;
using Client.Server;
using Client.Tutorial;
using Core.Client.UI;
using Core.Coroutines;
using Game.Client.Fight.Actors;
using Game.Client.Fight.Tutorial.Client;
using Game.Client.Fight.Tutorial.Client.ScenarioSteps.GuiElements;
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Tutorial;
using Game.Common.Entities;
using Game.Common.Entities.Account;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
using Game.Common.Fight.Input;
using Game.Common.Fight.Tutorial;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Events;

namespace Client.Tests.Tutorial;

internal enum SimulatedBehavior
{
    FollowsTheHints,

    /// <summary>Uses all available weapons and the perk in turn, without a pause.</summary>
    PressesEverything,

    /// <summary>Fires the first shots of each kind in the wrong direction.</summary>
    AimsBadly,

    /// <summary>Walks along the edge of the road and past everything on it.</summary>
    KeepsToTheEdge,

    /// <summary>Comes to the bus on one side of the road, and stops as soon as its door is reached.</summary>
    WaitsAtTheDoorFromAbove,

    /// <inheritdoc cref="WaitsAtTheDoorFromAbove"/>
    WaitsAtTheDoorFromBelow,

    /// <summary>Runs back for a while after reaching each point.</summary>
    RunsBack,

    /// <summary>Walks in random directions half of the time, and shoots everywhere.</summary>
    Wanders,

    /// <summary>Doesn't touch the controls.</summary>
    IsAway,
}

/// <summary>A scripted match with a simulated player, who has only the sticks, and a clock that the test controls.</summary>
internal sealed partial class ScriptedMatch : TimeProvider, IRoomController, IPrivateUserProfileData, IGameServerApi, IErrorHandler, ILocalizer, IDisposable
{
    private readonly CoroutineManagerBase _coroutines = new(4, 1000, NullLogger.Instance);
    private readonly Queue<Action> _answers = new();
    private readonly Queue<Vector2> _waypoints;
    private readonly SimulatedBehavior _behavior;
    private readonly Rnd _random = new(1);
    private readonly Dictionary<FingersTooltips, int> _misses = [];
    private long _now = 1_000_000_000_000;
    private long _runsBackUntil;
    private long _wanderUntil;
    private Vector2? _wanderDirection;
    private bool _canWalk;
    private bool _canShoot;
    private bool _canRage;
    private bool _canUsePerk;
    private FingersTooltips _finger;

    public ScriptedMatch(GameModeCode mode, SimulatedBehavior behavior, string character = "nappo")
    {
        _behavior = behavior;
        GameEventSystemExtensions.Initialize(() => new GameEventBus(_coroutines));
        GameData.Load();
        var descriptor = new RoomExtendDescriptor.Tutorial
        {
            Descriptor = new RoomDescriptor(Guid.Empty, RoomTypeCode.Tutorial, GameModeIdent.DefaultFor(mode), mode == GameModeCode.Tutorial ? 79000 : 79100),
            Player = new UserProfileProtectedEntry
            {
                InventorySlot = new() { Character = BaseDataFacade.Instance.CharacterDefs.Values.First(def => def.Name == character).Id },
            },
        };
        TutorialContext? context = null;
        Room = new TutorialRoom(
            descriptor, this, new ContextsManager(_ => context ??= new TutorialContext(this, this, this, NullLogger.Instance)),
            _coroutines, this, this, TestLog.Shared, this);
        Room.TutorialComplete += Room.GoNextRoom;
        Room.Initialize();
        _waypoints = new Queue<Vector2>(GetWaypoints(BaseDataFacade.Instance.TutorialDef, mode));
        Room.Core!.Container.Create<Eyes>(eyes => eyes.Match = this);
        Room.StartSession();
    }

    public TutorialRoom Room { get; }

    public Player Player => Room.Core!.Domain.All<Player>()[0];

    public bool IsShown { get; private set; }

    public RoomTypeCode? NextRoom { get; private set; }

    public List<string> Hints { get; } = [];

    public List<string?> MiddleHints { get; } = [];

    public long UserId => 1;

    public UserRoleCode UserRole => UserRoleCode.User;

    public bool RequestBlocked => false;

    BaseRoom IRoomController.Room => Room;

    /// <summary>Runs one frame, in which the player reacts to what the interface shows.</summary>
    public void Frame(int milliseconds = 100)
    {
        if (Room.Core!.Domain.All<InputManagerTutorialEntity>() is [var input, ..])
            Play(input);
        while (_answers.TryDequeue(out var answer))
            answer();
        _now += milliseconds;
        _coroutines.Update(milliseconds / 1000f);
    }

    public override DateTimeOffset GetUtcNow() => DateTimeOffset.FromUnixTimeMilliseconds(_now);

    public override long TimestampFrequency => 1000;

    public override long GetTimestamp() => _now;

    public void Initialize(long userId, UserRoleCode userRoleCode)
    {
    }

    public void RoomJoin(RoomTypeCode code) => NextRoom = code;

    public void RoomEnter()
    {
    }

    public void RoomExit()
    {
    }

    public void Init()
    {
    }

    public void Reset()
    {
    }

    public IOperation<TResponse> Request<TResponse>(RpcRequestPlayerMessage<TResponse> request)
        where TResponse : RpcPlayerMessage
    {
        IsShown = request is PlayerMessage.SetTutorialShownC2S;
        return new Answer<TResponse>(_answers);
    }

    public void Message(PlayerMessage message, Action<Exception>? errorHandler = null)
    {
    }

    public void Send(PlayerMessage message)
    {
    }

    public IDisposable Subscribe<TMessage>(Action<TMessage> handler)
        where TMessage : PlayerMessage => throw new NotSupportedException();

    public IDisposable SubscribeUnsafe<TMessage>(Action<TMessage> onMessage)
        where TMessage : PlayerMessage => throw new NotSupportedException();

    public void Handle(AppException exception) => throw exception;

    public string Localize(string? key) => key ?? "";

    public void Dispose()
    {
        Room.Dispose();
        _coroutines.Dispose();
    }

    private static Vector2[] GetWaypoints(TutorialDef script, GameModeCode mode) => mode == GameModeCode.Tutorial
        ? [script.InArenaPoint, script.RageEnergySpawnPos, script.InBussPoint, script.PlayerTargetPosition]
        : [script.RageEnergySpawnPos, script.InBussPoint, script.PlayerTargetPosition];

    private void Play(InputManagerTutorialEntity input)
    {
        while (_waypoints.Count > 1 && Vector2.Distance(Player.Position, _waypoints.Peek()) < 0.2f)
            (_, _runsBackUntil) = (_waypoints.Dequeue(), _behavior == SimulatedBehavior.RunsBack ? _now + 6000 : 0);
        input.SetWalkRawAxis(_canWalk && _behavior != SimulatedBehavior.IsAway ? GetDirection() : Vector2.zero);
        if (!_canShoot && input.ActiveAttackAxis == ActiveAttackAxis.Main)
            input.ResetMainWeaponState();
        var aimsManually = _behavior == SimulatedBehavior.AimsBadly ? Misses(_finger) : _behavior == SimulatedBehavior.Wanders && _random.Value < 0.3f;
        var state = aimsManually ? InputAxisState.ManualShoot : InputAxisState.AutoShoot;
        var aim = _behavior == SimulatedBehavior.Wanders ? Vector2.right.Rotate(_random.Value * 360f) : Vector2.left;
        if (_canUsePerk && (_finger == FingersTooltips.PerkTooltip || PressesNow(0)))
        {
            input.SetPerkRawAxis(aim);
            input.SetPerkAxisState(state);
        }
        else if (_canRage && (_finger == FingersTooltips.RageTooltip || !_canShoot || PressesNow(1)))
        {
            input.SetRageWeaponRawAxis(aim);
            input.SetRageWeaponAxisState(state);
        }
        else if (_canShoot)
        {
            input.SetMainWeaponRawAxis(aim);
            input.SetMainWeaponAxisState(state);
        }
    }

    private bool PressesNow(int button) => _behavior is SimulatedBehavior.PressesEverything or SimulatedBehavior.Wanders && _now / 100 % 3 == button;

    private bool Misses(FingersTooltips finger) => (_misses[finger] = _misses.GetValueOrDefault(finger) + 1) < 100;

    private Vector2 GetDirection()
    {
        var script = BaseDataFacade.Instance.TutorialDef;
        if (_behavior == SimulatedBehavior.Wanders && _now >= _wanderUntil)
            (_wanderDirection, _wanderUntil) = (_random.Value < 0.5f ? Vector2.right.Rotate(_random.Value * 360f) : null, _now + _random.GetNext(4000));
        if (_wanderDirection is { } direction)
            return direction;
        if (_now < _runsBackUntil)
            return Vector2.left;
        var door = script.PlayerTargetPosition.x;
        if (_behavior is SimulatedBehavior.WaitsAtTheDoorFromAbove or SimulatedBehavior.WaitsAtTheDoorFromBelow
            && Player.Position.x > script.InBussPoint.x - 3f)
        {
            var side = _behavior == SimulatedBehavior.WaitsAtTheDoorFromAbove ? 2.2f : -2.2f;
            return Player.Position.x > door - 0.7f ? Vector2.zero
                : Player.Position.x > door - 2.5f ? Vector2.right
                : new Vector2(1f, side - Player.Position.y).normalized;
        }
        var target = Hints is [.., "TUTORIAL_HINT_COLLECT_GRAVE_REWARD"] ? script.BotSpawnPosition
            : _behavior == SimulatedBehavior.KeepsToTheEdge ? Player.Position + new Vector2(1f, _now / 3000 % 2 == 0 ? 0f : 2.2f - Player.Position.y)
            : _waypoints.Peek();
        return (target - Player.Position).normalized;
    }

    private sealed class Answer<TResponse>(Queue<Action> answers) : IOperation<TResponse>
        where TResponse : RpcPlayerMessage
    {
        public IOperation<TResponse> SetBlocking(bool isBlocking) => this;

        public IDisposable? Send(Action<TResponse>? onResponse, Action<Exception>? onError = null)
        {
            answers.Enqueue(() => onResponse!(Activator.CreateInstance<TResponse>()));
            return null;
        }
    }

    /// <summary>Tells the player what the interface shows.</summary>
    private sealed partial class Eyes : Entity, IListener
    {
        public ScriptedMatch Match { get; set; } = null!;

        public void Rules(ListenerContext context)
        {
            context.For<TutorialMatchScenarioManager>().On(manager => manager.ShowMoveStick).Called(isShown => Match._canWalk = isShown);
            context.For<TutorialMatchScenarioManager>().On(manager => manager.AttackStyleMainWeaponSignal).Called(style => Match._canShoot = style.Item1);
            context.For<TutorialMatchScenarioManager>().On(manager => manager.RageVisibilityChanged).Called(isShown => Match._canRage = isShown);
            context.For<TutorialMatchScenarioManager>().On(manager => manager.PerksVisibilitySignal).Called(perks => Match._canUsePerk = perks.Item1);
            context.For<FingerTooltipScenarioStep>().On(step => step.SetupFingerTooltip).Called(finger => Match._finger = finger);
            context.For<HintScenarioStep>().On(step => step.UpdateHintModel).Called(hint =>
            {
                Match.Hints.Add(hint.UpperHint ?? "");
                Match.MiddleHints.Add(hint.MiddleHint);
            });
        }
    }
}
