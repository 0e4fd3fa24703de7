using System.Collections.Specialized;
using Client.App;
using Client.Hud.Sticks;
using Client.Server;
using Core.Client.UI;
using Core.Logging;
using Core.Reactive;
using Core.Rx;
using Game.Client.Fight.RxFacade;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.GameModes;
using KrobleView._Zaridoro.Facade.DI;
using Microsoft.Extensions.Logging;
using Screens.Formatting;

namespace Client.Hud.Main;

/// <summary>What stands over a running match: sticks, clock, goal, everybody's scores and the latest deaths.</summary>
public sealed partial class MainHUDModel(
    IPingHandler pingHandler,
    IRxZaridoroFacade rxZaridoroFacade,
    ModelCollection<MainHUDDeathReasonModel> deathReasons,
    ModelCollection<MainHUDPlayerModel> players,
    ISubModelFactory subModelFactory,
    IRoomIdentity roomIdentity,
    ILogger log)
    : ModelWithSubModelBase<MainHUDModel>(subModelFactory, log)
{
    private const string ZombieName = "TXT_ZOMBIE_NAME";
    private const string ZombieIcon = "zombie";

    private IRxPlayer? _player;

    [Observable] public partial IMainHUDMoveStickSubModel? MoveStick { get; private set; }

    [Observable] public partial IMainHUDMainAttackStickSubModel? MainAttackStick { get; private set; }

    [Observable] public partial IMainHUDRageAttackStickSubModel? RageAttackStick { get; private set; }

    [Observable] public partial IMainHUDPerkStickSubModel? PerkStick { get; private set; }

    [Observable] public partial MainHUDTimerSubModel? Timer { get; private set; }

    [Observable] public partial MainHUDPlayerTargetSubModel? PlayerTarget { get; private set; }

    [Observable] public partial MainHUDMarkersSubModel? Markers { get; private set; }

    [Observable] public partial MainHUDCoopTeamScoreSubModel? CoopTeamScore { get; private set; }

    [Observable] public partial MainHUDLamaTeamScoreSubModel? LamaTeamScore { get; private set; }

    /// <summary>The own player may act.</summary>
    [Observable] public partial bool IsEnableInput { get; set; }

    [Observable] public partial bool IsInkVisible { get; private set; }

    [Observable] public partial bool IsBadConnection { get; private set; }

    /// <summary>Set by the view of the match.</summary>
    [Observable] public partial bool IsVisible { get; set; }

    [Observable] public partial float WeaponAttackStickDeadZone { get; set; }

    /// <summary>Set by the view of the match; without it keys and mouse do nothing.</summary>
    [Observable] public partial IMatchCursor? Cursor { get; set; }

    public ModelCollection<MainHUDDeathReasonModel> DeathReasons { get; } = deathReasons;

    public ModelCollection<MainHUDPlayerModel> Players { get; } = players;

    public IRoomIdentity RoomIdentity { get; } = roomIdentity;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        MoveStick = Create<MainHUDMoveStickSubModel>();
        MainAttackStick = Create<MainHudMainAttackStickSubModel>();
        RageAttackStick = Create<MainHUDRageAttackStickSubModel>();
        PerkStick = Create<MainHUDPerkStickSubModel>();
        Timer = Create<MainHUDTimerSubModel>();
        PlayerTarget = Create<MainHUDPlayerTargetSubModel>();
        Markers = Create<MainHUDMarkersSubModel>();
        CoopTeamScore = Create<MainHUDCoopTeamScoreSubModel>();
        LamaTeamScore = Create<MainHUDLamaTeamScoreSubModel>();

        UpdatePlayers();
        _player = rxZaridoroFacade.GetCurrentPlayer();
        if (_player is not null)
        {
            CompositeDisposable.Follow(_player, player => player.CannotAct, cannotAct => IsEnableInput = !cannotAct);
            _player.StatusEffects.CollectionChanged += OnStatusEffectsChanged;
        }
        rxZaridoroFacade.GetActivityTracker().OnPlayerDead.Subscribe(OnPlayerDeadHandler).AddTo(CompositeDisposable);
        if (!RoomIdentity.GameMode.IsTutorial())
            CompositeDisposable.Follow(pingHandler, ping => ping.IsBadConnection, isBad => IsBadConnection = isBad);
    }

    protected override void OnDispose()
    {
        if (_player is not null)
            _player.StatusEffects.CollectionChanged -= OnStatusEffectsChanged;
        DeathReasons.Clear();
        Players.Clear();
        base.OnDispose();
    }

    private TSubModel Create<TSubModel>()
        where TSubModel : ISubModel => CreateSubModel<TSubModel>().AddTo(CompositeDisposable);

    private void OnStatusEffectsChanged(object? sender, NotifyCollectionChangedEventArgs change) =>
        IsInkVisible = _player!.StatusEffects.Contains(StatusEffectType.Ink);

    private void UpdatePlayers()
    {
        Players.Clear();
        foreach (var id in rxZaridoroFacade.GetAllPlayersIds())
        {
            Players.AddNew(id, (id, player) =>
            {
                player.Initialize();
                player.InitializeFromPlayerId(id);
                player.When(player => player.Score).Subscribe(_ => ReorderPlayersByScores()).AddTo(CompositeDisposable);
            });
        }
    }

    private void ReorderPlayersByScores()
    {
        var place = 0;
        foreach (var player in Players.OrderByDescending(static player => player.Score).ThenByDescending(static player => player.PlayerId))
            player.Place = ++place;
    }

    private void OnPlayerDeadHandler(RxDeathReason deathReason) => DeathReasons.AddNew(deathReason, (reason, entry) =>
    {
        entry.Initialize();
        var (killer, victim) = (rxZaridoroFacade.GetProfile(reason.KillerId), rxZaridoroFacade.GetProfile(reason.VictimId));
        entry.KillerName = killer?.Name ?? ZombieName;
        entry.KillerIconName = GetIcon(killer);
        entry.KillerPerkIconName = reason.PerkIcon;
        entry.KillerUserBadges!.Show(killer?.UserBadges);
        entry.VictimName = victim?.Name ?? "";
        entry.VictimIconName = GetIcon(victim);
        entry.DeathReasonIconName = reason.DeathReasonIcon;
        Log.Info($"Player dead. Reward type: {reason.RewardType} Reward value: {reason.RewardValue}");
        entry.IsExpired.Subscribe(_ =>
        {
            DeathReasons.Remove(entry);
            entry.Dispose();
        }).AddTo(entry.CompositeDisposable);
    });

    private static string GetIcon(IRxProfile? profile) => profile?.PlayerDescriptor?.SkinDef?.Id.ToStringInvariant() ?? ZombieIcon;
}
