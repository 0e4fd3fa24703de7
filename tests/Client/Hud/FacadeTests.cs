/*
 * Runs matches and compares the simulation's entities with the mirrors that RxZaridoroFacade
 * offers to the interface. Enter builds a match and a room, lets a few ticks pass and hands the
 * core to the facade; from then on, room.Run advances the simulation and the mirrors are read
 * through the facade. Other tests cover the way back, from input to the simulation, and the icons
 * chosen for a cause of death. Matches and rooms are collected in one list and closed after the
 * facade.
 */
using Client.Tests.Battle;
using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.Enemies;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Fight.RxFacade;
using Game.Client.Fight.StatusEffectsSystem.StatusEffects;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Base;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight.Input;
using Game.Common.Fight.SignalParameters;
using KrobleView._Zaridoro.Facade.DI;

namespace Client.Tests.Hud;

public sealed class FacadeTests : IDisposable
{
    private readonly RxZaridoroFacade _facade = new();
    /// <summary>
    /// Holds matches and rooms in the order they were opened, a match before the room that uses it.
    /// </summary>
    private readonly List<IDisposable> _open = [];

    /// <summary>
    /// The facade goes first, while its core still exists. The list is then closed backwards, so a
    /// room is gone before its match.
    /// </summary>
    public void Dispose()
    {
        _facade.Dispose();
        for (var i = _open.Count - 1; i >= 0; i--)
            _open[i].Dispose();
    }

    [Fact]
    public void MirrorsMatchTheirEntitiesInEveryTick()
    {
        var room = Enter(GameModeCode.BattleForKrobles, new BattleForKrobleConfig { KroblesToCollect = 1000, FinalTimers = [] });
        var core = room.Room.Core!;
        var damaged = 0;
        var healths = new HashSet<float>();
        var seconds = new HashSet<int>();
        // Subscribed before the first tick of the loop, so that no hit is missed in the count.
        foreach (var id in _facade.GetAllPlayersIds())
            _facade.GetPlayer(id)!.OnDamageReceived.Subscribe(new Counter(() => damaged++));
        for (var tick = 0; tick < 900; tick++)
        {
            // One tick at a time, because a mirror that lags behind by a tick would go unnoticed
            // if only the end were compared.
            room.Run(1);
            foreach (var player in core.Domain.All<Player>())
            {
                var id = player.PlayerNetId;
                var mirror = _facade.GetPlayer(id)!;
                var weapons = _facade.GetRage(id)!;
                // Single also checks that each player has exactly one perk here.
                var perk = _facade.GetPerks(id)!.Single();
                // The mirror holds health and respawn time as floats, so they are cast to whole
                // numbers for the comparison.
                Assert.Equal(
                    (player.Health, player.IsDead, player.CannotAct, player.Profile!.Team!.Score,
                        player.ReSpawnTimer.Remained.Seconds, player.CurrentStateToView!.Position),
                    ((int)mirror.Health, mirror.IsDead, mirror.CannotAct, mirror.Score, (int)mirror.RespawnTimerProgress, mirror.Position));
                // The order of the effects isn't part of the agreement, so both sides are sorted.
                Assert.Equal(player.StatusEffectHolder!.StatusEffects.Keys.Order(), mirror.StatusEffects.Order());
                Assert.Equal(player.Profile.RageModel!.CurrentEnergyCount, weapons.CurrentEnergyCount);
                Assert.Equal(player.Profile.Perks[0].CooldownTickTimer.IsInProgress, perk.IsCooldownInProgress);
                Assert.Equal(player.Profile.Perks[0].Radius, perk.Radius);
                healths.Add(mirror.Health);
            }
            seconds.Add(_facade.GetMatch().RemainedSeconds);
        }
        // Without hits and changing health, the comparisons above would pass on constant values
        // and prove little.
        Assert.True(damaged > 0 && healths.Count > 3, $"{damaged} hits, {healths.Count} values of health");
        // The 900 ticks have to show about 90 different seconds, so ten ticks make a second. The
        // range allows for partial seconds at both ends.
        Assert.InRange(seconds.Count, 88, 92);
    }

    [Fact]
    public void InputReachesTheMatch()
    {
        var room = Enter(GameModeCode.DevMode, null);
        _facade.GetCurrentInput().SetWalkAxis(Vector2.right);
        room.Run(1);
        var startPosition = _facade.GetCurrentPlayer()!.Position;
        var input = _facade.GetCurrentInput();
        // Walks towards x = 0 from whichever side the player is on, which leaves room for the
        // distance checked below.
        input.SetWalkAxis(startPosition.x > 0f ? -Vector2.right : Vector2.right);
        input.SetMainWeaponAxisState(InputAxisState.ManualShoot);
        // Setting the state of the main weapon also makes it the active axis.
        Assert.Equal((ActiveAttackAxis.Main, InputAxisState.ManualShoot), (input.ActiveAttackAxis, input.AttackAxisState));
        room.Run(10);
        // The match has consumed the shot: the state falls back to None by itself, so one request
        // isn't repeated in later ticks.
        Assert.Equal(InputAxisState.None, input.AttackAxisState);
        Assert.True((_facade.GetCurrentPlayer()!.Position - startPosition).magnitude > 1f);
    }

    [Fact]
    public void MissingEntitiesCanBeRequestedAgainLater()
    {
        var match = Open(new TestMatch(GameModeCode.DevMode, players: 1, bots: 1));
        var room = Open(new TestRoom(match).Enter());
        // The core is handed over before any tick has run, so it has no players and no game mode
        // yet.
        _facade.SetCore(room.Room.Core!);
        // Optional requests answer with null, 0 or an empty list.
        Assert.Null(_facade.GetPlayer(1));
        Assert.Equal(0, _facade.GetPlayerTeamId(2));
        Assert.Empty(_facade.GetAllPlayersIds());
        // Requests that need an entity throw instead, and the message names the missing type.
        Assert.Contains("Game.Client.Fight.Actors.Player!", Assert.Throws<InvalidOperationException>(() => _facade.GetCurrentPlayerId()).Message);
        Assert.Contains("Game.Client.Fight.GameModes.GameModeBase!", Assert.Throws<InvalidOperationException>(_facade.GetMatch).Message);
        Assert.Throws<ArgumentOutOfRangeException>(() => _facade.TryGetGameMode<IRxGameMode>(out _));
        // An input that is requested too early does nothing and isn't kept.
        _facade.GetCurrentInput().SetWalkAxis(Vector2.right);

        room.Run(2);
        var player = _facade.GetPlayer(1);
        // The earlier null must not have been remembered, or the player would stay missing for the
        // whole match.
        Assert.NotNull(player);
        // Both ways to the player lead to one shared mirror, so subscriptions made through either
        // see the same object.
        Assert.Same(player, _facade.GetCurrentPlayer());
        Assert.NotNull(_facade.GetCurrentInput().Entity);
        Assert.Equal(new byte[] { 1, 2 }, _facade.GetAllPlayersIds().Order());
        Assert.Equal(2, _facade.GetPlayerTeamId(2));

        var core = room.Room.Core!;
        // Disposing takes the mirrors out of the domain but leaves the facade usable. Given the
        // same core again, it builds new ones.
        _facade.Dispose();
        Assert.Empty(core.Domain.All<IRxPlayer>());
        _facade.SetCore(core);
        Assert.NotSame(player, _facade.GetCurrentPlayer());
    }

    /// <summary>
    /// The last value is the target the mirror should report. It comes from the config where the
    /// mode has a score to reach; the lama and train modes report 0, even with CollectorsToFinish
    /// set to 2.
    /// </summary>
    public static TheoryData<GameModeCode, GameModeConfigBase, Type, int> Modes => new()
    {
        { GameModeCode.BattleForKrobles, new BattleForKrobleConfig { KroblesToCollect = 60, FinalTimers = [] }, typeof(IRxBattleForKroblesGameMode), 60 },
        {
            GameModeCode.FlagCapture, new FlagCaptureConfig { KroblesToCollect = 30, FinalTimers = [], TicksForOneKroble = [10] },
            typeof(IRxFlagCaptureGameMode), 30
        },
        { GameModeCode.CoopHotSpot, new CoopHotSpotConfig { TargetScore = 50 }, typeof(IRxCoopHotSpotGameMode), 50 },
        { GameModeCode.CoopLama, new CoopLamaConfig { CollectorsToFinish = 2 }, typeof(IRxCoopLamaGameMode), 0 },
        { GameModeCode.CoopTrain, new CoopTrainConfig(), typeof(IRxCoopTrainGameMode), 0 },
        { GameModeCode.BattleNewbieLocation0, new NewbieKillZombiesConfig { ZombiesToKill = 20 }, typeof(IRxNewbieKillZombiesGameMode), 20 },
        { GameModeCode.BattleNewbieLocation1, new NewbiePickupKroblesConfig { KroblesToPickup = 25 }, typeof(IRxNewbieTransferKroblesGameMode), 25 },
    };

    [Theory]
    [MemberData(nameof(Modes))]
    public void EveryModeHasItsOwnMirror(GameModeCode mode, GameModeConfigBase config, Type mirror, int target)
    {
        Enter(mode, config);
        // Asking for the wrong kind gives false and must not spoil the request for the general
        // interface that follows.
        Assert.False(_facade.TryGetGameMode<IRxDevModeGameMode>(out _));
        Assert.True(_facade.TryGetGameMode<IRxGameMode>(out var gameMode));
        Assert.IsAssignableFrom(mirror, gameMode);
        Assert.Equal(target, gameMode.TargetScore);
    }

    [Fact]
    public void MirrorOfADeadCollectorIsReplaced()
    {
        var room = Enter(GameModeCode.CoopLama, new CoopLamaConfig());
        var first = _facade.GetPulledCollector();
        Assert.NotNull(first);
        Assert.Same(first, _facade.GetPulledCollector());
        Assert.Equal(first.Entity!.Position, first.Position);
        // Set directly on the entity with no tick in between, so the facade has to notice the
        // death when it is next asked.
        first.Entity.IsDead = true;
        Assert.NotSame(first, _facade.GetPulledCollector());
        Assert.Equal(1, _facade.GetPlayerTeamCollectorGoalZone(1)!.TeamId);
        // The match must survive a further tick after the collector was marked as dead.
        room.Run(1);
    }

    /// <summary>
    /// The causes are functions, so an entity is created inside the test, after the content is
    /// loaded. A trap's icon depends on its id: 7 gives fire, 9 the trap and 3 the zombie. Walls,
    /// freezing and bait add a perk icon, and without any cause the zombie is shown.
    /// </summary>
    public static TheoryData<Func<IEntity?>, string?, string> Reasons => new()
    {
        { static () => new Trap { TrapDefId = 7 }, null, "Icons-dead_by_fire" },
        { static () => new Trap { TrapDefId = 9 }, null, "Icons-dead_by_trap" },
        { static () => new Trap { TrapDefId = 3 }, null, "Icons-dead_by_zombie" },
        { static () => new FatEnemy(), null, "Icons-dead_by_electric" },
        { static () => new BlackEnemy(), null, "Icons-dead_by_fire" },
        { static () => new CopEnemy(), null, "Icons-dead_by_zombie" },
        { static () => new Wall(), "Perks-icon_perk_1004_assist", "Icons-dead_by_trap" },
        { static () => new FreezeStatusEffect(), "Perks-icon_perk_1003_assist", "Icons-dead_by_trap" },
        { static () => new BaitStatusEffect(), "Perks-Bait_assist", "Icons-dead_by_trap" },
        { static () => new StunStatusEffect(), null, "Icons-dead_by_trap" },
        { static () => null, null, "Icons-dead_by_zombie" },
    };

    [Theory]
    [MemberData(nameof(Reasons))]
    public void DeathIconsShowTheCause(Func<IEntity?> reason, string? perk, string icon)
    {
        TestGame.Load();
        var death = RxDeathReason.FromZaridoro(new PlayerDeadParameters { Reason = reason() });
        Assert.Equal((perk, icon), (death.PerkIcon, death.DeathReasonIcon));
        // The list of deaths and the death screen use different names for the same picture.
        var drawn = Sources.Find()!.Names;
        // OfType drops the null of causes without a perk. The others are looked up under both
        // names, "_assist" and "_enabled".
        Assert.All(
            new[] { icon, perk, perk?.Replace("_assist", "_enabled", StringComparison.Ordinal) }.OfType<string>(),
            name => Assert.True(drawn.TryGet(name, out _), name));
    }

    [Fact]
    public void DeathsWithoutAKillerAreReported()
    {
        // 255 takes the place of both ids when no player is known. Missing parameters and empty
        // ones differ in the reward type alone.
        var expected = new RxDeathReason(255, 255, null, "Icons-dead_by_zombie", RewardType.Krobles, 0);
        Assert.Equal(expected, RxDeathReason.FromZaridoro(null));
        Assert.Equal(expected with { RewardType = RewardType.None }, RxDeathReason.FromZaridoro(new PlayerDeadParameters()));
    }

    /// <summary>
    /// The three ticks let the match create its players and mode before the facade asks for them.
    /// </summary>
    private TestRoom Enter(GameModeCode mode, GameModeConfigBase? config)
    {
        var match = Open(new TestMatch(mode, players: 1, bots: 3, config: config, location: TestGame.Location));
        var room = Open(new TestRoom(match).Enter());
        room.Run(3);
        _facade.SetCore(room.Room.Core!);
        return room;
    }

    /// <summary>
    /// Registers the object for Dispose and returns it, so that it can be opened within an
    /// expression.
    /// </summary>
    private T Open<T>(T opened)
        where T : IDisposable
    {
        _open.Add(opened);
        return opened;
    }

    /// <summary>
    /// Counts notifications and ignores their value, so a false counts as well.
    /// </summary>
    private sealed class Counter(Action count) : IObserver<bool>
    {
        public void OnCompleted()
        {
        }

        public void OnError(Exception error)
        {
        }

        public void OnNext(bool value) => count();
    }
}
