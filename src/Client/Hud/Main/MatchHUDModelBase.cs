/*
 * Holds the state that the HUD of a match needs whatever its mode. Initialization creates the
 * shared sub-models, lets the derived class add its own in CreateOthers, and then subscribes to
 * the current player, the deaths and the connection. From there, values flow from the facade into
 * observable properties for the view model, while Cursor and IsVisible come from the view. The
 * model's subscriptions end with CompositeDisposable, except the one to StatusEffects, a plain
 * event that OnDispose has to detach.
 */
using System.Collections.Specialized;
using Client.App;
using Client.Hud.Sticks;
using Client.Server;
using Core.Client.UI;
using Core.Logging;
using Core.Rx;
using Game.Client.Fight.RxFacade;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.GameModes;
using KrobleView._Zaridoro.Facade.DI;
using Microsoft.Extensions.Logging;
using Screens.Formatting;

namespace Client.Hud.Main;

/// <summary>Base class of the HUD in a match: sticks, goal, marker, hints and recent deaths.</summary>
public abstract partial class MatchHUDModelBase<TSelf>(
    IPingHandler pingHandler,
    IRxZaridoroFacade rxZaridoroFacade,
    ModelCollection<MainHUDDeathReasonModel> deathReasons,
    ISubModelFactory subModelFactory,
    IRoomIdentity roomIdentity,
    ILogger log)
    : ModelWithSubModelBase<TSelf>(subModelFactory, log)
    where TSelf : MatchHUDModelBase<TSelf>
{
    /// <summary>
    /// Used when a profile, or the skin in it, is missing.
    /// </summary>
    private const string ZombieIcon = "zombie";

    /// <summary>
    /// Null if the facade has no current player; IsEnableInput and IsInkVisible are then not
    /// updated from here.
    /// </summary>
    private IRxPlayer? _player;

    [Observable] public partial IMainHUDMoveStickSubModel? MoveStick { get; private set; }

    [Observable] public partial IMainHUDMainAttackStickSubModel? MainAttackStick { get; private set; }

    [Observable] public partial IMainHUDRageAttackStickSubModel? RageAttackStick { get; private set; }

    [Observable] public partial IMainHUDPerkStickSubModel? PerkStick { get; private set; }

    [Observable] public partial MainHUDPlayerTargetSubModel? PlayerTarget { get; private set; }

    [Observable] public partial MainHUDProgressSubModel? Progress { get; private set; }

    [Observable] public partial MainHUDMarkersSubModel? Markers { get; private set; }

    [Observable] public partial MainHUDHintsSubModel? Hints { get; private set; }

    /// <summary>Whether the current player can act.</summary>
    [Observable] public partial bool IsEnableInput { get; set; }

    [Observable] public partial bool IsInkVisible { get; private set; }

    [Observable] public partial bool IsBadConnection { get; private set; }

    /// <summary>Set by the view of the match.</summary>
    [Observable] public partial bool IsVisible { get; set; }

    [Observable] public partial float WeaponAttackStickDeadZone { get; set; }

    /// <summary>Set by the view of the match. Without it, keys and mouse don't work.</summary>
    [Observable] public partial IMatchCursor? Cursor { get; set; }

    public ModelCollection<MainHUDDeathReasonModel> DeathReasons { get; } = deathReasons;

    public IRoomIdentity RoomIdentity { get; } = roomIdentity;

    protected IRxZaridoroFacade Facade => rxZaridoroFacade;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        MoveStick = Create<MainHUDMoveStickSubModel>();
        MainAttackStick = Create<MainHudMainAttackStickSubModel>();
        RageAttackStick = Create<MainHUDRageAttackStickSubModel>();
        PerkStick = Create<MainHUDPerkStickSubModel>();
        PlayerTarget = Create<MainHUDPlayerTargetSubModel>();
        Progress = Create<MainHUDProgressSubModel>();
        Markers = Create<MainHUDMarkersSubModel>();
        var hints = Hints = Create<MainHUDHintsSubModel>();
        // The hints work with the markers, so Markers has to be created before this line.
        hints.Markers = Markers;
        // The view can set the cursor later or replace it, so it is followed instead of copied
        // once.
        CompositeDisposable.Follow(this, model => model.Cursor, cursor => hints.Cursor = cursor);
        // Runs when the shared sub-models exist, so an override can use them, but before the
        // player and the deaths are followed.
        CreateOthers();

        _player = rxZaridoroFacade.GetCurrentPlayer();
        if (_player is not null)
        {
            CompositeDisposable.Follow(_player, player => player.CannotAct, cannotAct => IsEnableInput = !cannotAct);
            // Unlike the subscriptions around it, this one isn't tied to CompositeDisposable.
            // Without the removal in OnDispose, the player's collection would keep calling a
            // disposed model.
            _player.StatusEffects.CollectionChanged += OnStatusEffectsChanged;
        }
        rxZaridoroFacade.GetActivityTracker().OnPlayerDead.Subscribe(OnPlayerDeadHandler).AddTo(CompositeDisposable);
        // The tutorial doesn't follow the connection, so IsBadConnection stays false there.
        if (!RoomIdentity.GameMode.IsTutorial())
            CompositeDisposable.Follow(pingHandler, ping => ping.IsBadConnection, isBad => IsBadConnection = isBad);
    }

    /// <summary>Creates sub-models that only some modes have.</summary>
    protected virtual void CreateOthers()
    {
    }

    protected override void OnDispose()
    {
        if (_player is not null)
            _player.StatusEffects.CollectionChanged -= OnStatusEffectsChanged;
        // Drops the entries that have not expired yet.
        DeathReasons.Clear();
        base.OnDispose();
    }

    /// <summary>
    /// Ties the sub-model to CompositeDisposable, so an override of CreateOthers doesn't have to
    /// dispose what it creates with this method.
    /// </summary>
    protected TSubModel Create<TSubModel>()
        where TSubModel : ISubModel => CreateSubModel<TSubModel>().AddTo(CompositeDisposable);

    /// <summary>
    /// Asks the whole collection instead of reading the change, so additions, removals and resets
    /// need no separate cases. The player can't be null here, because the handler is attached only
    /// to an existing one.
    /// </summary>
    private void OnStatusEffectsChanged(object? sender, NotifyCollectionChangedEventArgs change) =>
        IsInkVisible = _player!.StatusEffects.Contains(StatusEffectType.Ink);

    /// <summary>
    /// Fills a new entry from the profiles of both players. A killer without a profile appears with
    /// the name and icon of a zombie; a victim without one gets an empty name and the same icon.
    /// </summary>
    private void OnPlayerDeadHandler(RxDeathReason deathReason) => DeathReasons.AddNew(deathReason, (reason, entry) =>
    {
        // Comes first, since KillerUserBadges is used below without a null check.
        entry.Initialize();
        var (killer, victim) = (rxZaridoroFacade.GetProfile(reason.KillerId), rxZaridoroFacade.GetProfile(reason.VictimId));
        entry.KillerName = killer?.Name ?? MainHUDDeathReasonModel.ZombieName;
        entry.KillerIconName = GetIcon(killer);
        entry.KillerPerkIconName = reason.PerkIcon;
        entry.KillerUserBadges!.Show(killer?.UserBadges);
        entry.VictimName = victim?.Name ?? "";
        entry.VictimIconName = GetIcon(victim);
        entry.DeathReasonIconName = reason.DeathReasonIcon;
        Log.Info($"Player dead. Reward type: {reason.RewardType} Reward value: {reason.RewardValue}");
        // An expired entry leaves the collection before it is disposed, so the list doesn't hold a
        // disposed entry. The subscription belongs to the entry itself and ends with it.
        entry.IsExpired.Subscribe(_ =>
        {
            DeathReasons.Remove(entry);
            entry.Dispose();
        }).AddTo(entry.CompositeDisposable);
    });

    /// <summary>
    /// A gap anywhere in the chain, be it profile, descriptor or skin, leads to the zombie icon.
    /// The id is formatted independently of the user's culture because it serves as an icon name.
    /// </summary>
    private static string GetIcon(IRxProfile? profile) => profile?.PlayerDescriptor?.SkinDef?.Id.ToStringInvariant() ?? ZombieIcon;
}
