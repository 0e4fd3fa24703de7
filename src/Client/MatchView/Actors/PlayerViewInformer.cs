using System.Numerics;
using Client.App;
using Client.Hud.World;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Engine;
using Engine.Graphics;
using Engine.Views;
using Game.Client.Fight.RxFacade;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Entities;
using Game.Common.Fight.Input;
using Game.Common.Fight.PerkSystem;
using Game.Common.Fight.SignalParameters;
using Game.Common.Fight.WeaponSystem;
using KrobleView._Zaridoro.Facade.DI;
using KrobleView.Services;
using Screens.Formatting;
using Screens.Resources;
using Screens.Widgets.Tweens;

namespace KrobleView.MatchView;

/// <summary>Fills the informer over a player: name, health, krobles, ammunition and the perk being aimed.</summary>
public sealed partial class PlayerViewInformer : Entity, IListener, IManagedLifetime
{
    private const string UnknownName = "NOOB";

    // The size of a name with its health bar, and the width of the krobles to the right of it, in units.
    private const float PlateHeight = 0.38f;
    private const float PlateWidth = 0.85f;
    private const float KroblesWidth = 0.35f;

    /// <summary>How much higher up a player must stand to swap places with an informer that is shown above theirs, in units.</summary>
    private const float Hysteresis = 0.1f;

    /// <summary>How fast an informer moves to its new height: the share of the remaining distance per second.</summary>
    private const float LiftRate = 12f;

    // Relative to the size in the view file, which the current player's informer has.
    private static readonly Vector2 OthersHealthScale = new(1f, 0.8f);
    private static readonly Vector2 OthersNameScale = new(0.77f);

    private PlayerInformerWidget? _playerInformerWidget;
    private ICompositeDisposable? _compositeDisposable;
    private bool _isFlagMode;
    private bool _isOutOfShots;
    private int _broughtKrobles;

    public IAtlasProvider AtlasProvider { get; private set; } = null!;

    public IResourcesLocator Resources { get; private set; } = null!;

    public ViewLibrary Views { get; private set; } = null!;

    public IRxZaridoroFacade RxZaridoroFacade { get; private set; } = null!;

    public ITweenManager TweenManager { get; private set; } = null!;

    public IPlayerTeamInfoService PlayerTeamInfoService { get; private set; } = null!;

    public IRoomIdentity RoomIdentity { get; private set; } = null!;

    public Domain Domain { get; private set; } = null!;

    [Tracked] public partial PlayerView? PlayerView { get; set; }

    public bool IsCurrentPlayer => PlayerView?.Model?.Profile is { IsCurrent: true };

    public bool IsVisible
    {
        get => _playerInformerWidget?.SceneObject.IsActiveSelf is true;
        set => _playerInformerWidget?.SceneObject.SetActive(value);
    }

    /// <summary>Whether to hide the krobles. Tutorial matches show in their hints how many are left to collect.</summary>
    public bool HidePlayerKroblesCount
    {
        get => _playerInformerWidget?.HideKroblesWidget is true;
        set => _playerInformerWidget?.HideKroblesWidget = value;
    }

    public void OnStart()
    {
        var player = PlayerView!.Model!;
        _isFlagMode = RxZaridoroFacade.TryGetGameMode<IRxFlagCaptureGameMode>(out _);
        var widget = _playerInformerWidget = PlayerInformerWidget.Create(Views);
        widget.Color = PlayerTeamInfoService.GetTeamColorByPlayerNetId(player.PlayerNetId);
        widget.AttachToPlayerTransform(PlayerView.Transform);
        widget.Initialize(RxZaridoroFacade, RoomIdentity.GameMode, TweenManager, player.PlayerNetId);
        widget.IsCurrentPlayer = IsCurrentPlayer;
        if (!IsCurrentPlayer)
            (widget.HealthScale, widget.PlayerNameScale) = (OthersHealthScale, OthersNameScale);
        MarkOnMap(widget);
    }

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        var widget = _playerInformerWidget!;
        if (IsCurrentPlayer)
            context.For(this).On(informer => informer.PlayerView!.Model!.CurrentClientWeaponsAdapter!.WeaponClipController).BindToValue(UpdateClips);
        else
            context.For(this).On(informer => informer.PlayerView!.Model!.Profile!.Input!.PerkAxisState).BindToValue(UpdateActivePerkChangedHandler);
        context.For(this).On(informer => informer.PlayerView!.Model!.Profile!.Info!.Name).BindToValue(
            name => widget.PlayerName = string.IsNullOrEmpty(name) ? UnknownName : name);
        context.For(this).On(informer => informer.PlayerView!.Model!.Profile!.Results!.TransferredKrobles).BindToValue(
            count =>
            {
                UpdateKrobleView(count, isForFlagMode: true);
                if (count > _broughtKrobles)
                    widget.ShowMessage(PlayerInformerMessageType.AddedBattlePoints);
                _broughtKrobles = count;
            });
        context.For(this).On(informer => informer.PlayerView!.Model!.Krobles).BindToValue(count =>
        {
            widget.CarriedKroblesCount = count;
            UpdateKrobleView(count, isForFlagMode: false);
        });
        context.For(this).On(informer => informer.PlayerView!.Model!.Profile!.KrobleCapacity).BindToValue(
            capacity => widget.MaxKroblesCount = capacity);
        context.For(this)
            .On(informer => informer.PlayerView!.Model == null ? 0f : GetHealth(informer.PlayerView.Model.Health, informer.PlayerView.Model.MaxHealth))
            .BindToValue(health => widget.HealthFillAmount = health);
        context.For(this)
            .On(informer =>
                informer.PlayerView != null && informer.PlayerView.IsEnabled && informer.PlayerView.Model != null && !informer.PlayerView.Model.IsDead)
            .BindToValue(isShown => IsVisible = isShown);
        context.For(this).On(informer => informer.PlayerView!.Model!.IsCollectorLead).BindToValue(isLead =>
        {
            // The same icon marks the leader of the match; setting an unchanged value would hide it.
            if (isLead != widget.IsCollectorLead)
                widget.IsCollectorLead = isLead;
        });
    }

    public void OnFinish()
    {
        _playerInformerWidget?.Dispose();
        _playerInformerWidget = null;
        _compositeDisposable?.Dispose();
    }

    /// <summary>Updates the informer. Called once per frame.</summary>
    public void FrameUpdate()
    {
        if (_playerInformerWidget is null)
            return;
        LiftOverOthers(_playerInformerWidget);
        if (!IsCurrentPlayer)
            return;
        if (_compositeDisposable is null)
            ConnectSticks();
        UpdateClips(PlayerView!.Model!.CurrentClientWeaponsAdapter?.WeaponClipController);
    }

    /// <summary>Stacks the informers of players who stand close together, ordered by their positions.</summary>
    private void LiftOverOthers(PlayerInformerWidget widget)
    {
        var lift = 0f;
        foreach (var other in Domain.All<PlayerViewInformer>())
        {
            if (other == this || other is not { IsVisible: true, PlayerView: { } player, _playerInformerWidget: { } below })
                continue;
            var offset = PlayerView!.Transform.Position2d() - player.Transform.Position2d();
            var width = PlateWidth + ((offset.X > 0f ? below : widget).CurrentKroblesCount > 0 ? KroblesWidth : 0f);
            if (MathF.Abs(offset.X) < width && IsAbove(offset.Y, widget.Lift - below.Lift, player))
                lift = Math.Max(lift, below.Lift + PlateHeight - offset.Y);
        }
        widget.Lift += (lift - widget.Lift) * Math.Min(LiftRate * Time.DeltaTime, 1f);
    }

    /// <summary>Combines position and lift into one number. Otherwise three informers could push each other up forever.</summary>
    private bool IsAbove(float offsetY, float lift, PlayerView other) => offsetY + lift * (Hysteresis / PlateHeight) is var ahead && ahead != 0f
        ? ahead > 0f
        : PlayerView!.Model!.PlayerNetId > other.Model!.PlayerNetId;

    private void MarkOnMap(PlayerInformerWidget widget)
    {
        var profile = RxZaridoroFacade.GetProfile(PlayerView!.Model!.PlayerNetId)!;
        var mark = new SceneObject("MinimapMark");
        mark.Transform.SetParent(widget.Transform, keepWorld: false);
        mark.AddComponent<PlayerInformerMinimapWidget>().Initialize(
            Resources.GetSprite(AtlasProvider.MinimapAvatarsAtlas, profile.PlayerDescriptor.SkinDef.Id.ToStringInvariant()),
            widget.Color,
            profile,
            RxZaridoroFacade);
    }

    private static float GetHealth(int health, int maxHealth) => maxHealth > 0 ? (float)health / maxHealth : 0f;

    /// <summary>Waits for the input, which is created a little later than the player, and until the widget is visible and thereby awake.</summary>
    private void ConnectSticks()
    {
        if (!IsVisible || Domain.All<InputManagerEntity>() is not [{ Player: not null }, ..])
            return;
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        _playerInformerWidget!.ConnectSticks();
        _compositeDisposable.Follow(RxZaridoroFacade.GetCurrentInput(), input => input.PerkAxisState, UpdateActivePerkChangedHandler);
        RxZaridoroFacade.GetActivityTracker().OnScoreChanged.Subscribe(ShowKillAssist).AddTo(_compositeDisposable);
    }

    private void UpdateClips(WeaponClipController? clipController)
    {
        if (_playerInformerWidget is not { } widget)
            return;
        widget.HasClips = clipController is not null;
        if (clipController is null)
            return;
        widget.ClipsCount = clipController.CellCount;
        widget.FilledClipsCount = clipController.FilledCellsCount;
        widget.IsStandardWeapon = true;
        if (PlayerView?.Model?.Profile?.Input is not { } input || !input.AttackAxisState.IsAttack())
        {
            _isOutOfShots = false;
            return;
        }
        if (clipController.FilledCellsCount >= 1f)
        {
            widget.StopShakingClips();
            return;
        }
        widget.ShakeClips();
        // Shown once per press of the attack button, and not for the rage weapon.
        if (!_isOutOfShots && input.AttackAxisCurrentType == ActiveAttackAxis.Main)
            widget.ShowMessage(PlayerInformerMessageType.NoBullets);
        _isOutOfShots = true;
    }

    private void ShowKillAssist(RxActivityRewardParameters reward)
    {
        if (reward.ActivityType == ActivityType.KillAssist && reward.NetPlayerId == RxZaridoroFacade.GetCurrentPlayerId())
            _playerInformerWidget?.ShowMessage(PlayerInformerMessageType.KillAssist);
    }

    private void UpdateActivePerkChangedHandler(InputAxisState perkAxisState)
    {
        if (PlayerView?.Model is not { IsAnyPerk: true } player)
            return;
        if (perkAxisState == InputAxisState.None)
            _playerInformerWidget?.HidePerkIcon();
        else if (player[0] is { } perk)
            ShowPerkIcon(perk);
    }

    private void ShowPerkIcon(IPlayerPerkEntity perk)
    {
        if (_playerInformerWidget is not { IsPerkIconVisible: false } widget)
            return;
        var name = perk.IconName.Replace('/', '-') + "_assist";
        if (Resources.Get<SpriteAtlasAsset>(AtlasProvider.CommonPvPAtlas).TryGet(name, out var icon))
            widget.ShowPerkIcon(icon);
        else
            Log.Warn($"There is no picture {name}");
    }

    /// <summary>Shows the krobles that count in this mode: those earned in matches for the flag, those carried in all others.</summary>
    private void UpdateKrobleView(int kroblesCount, bool isForFlagMode)
    {
        if (_playerInformerWidget is { } widget && _isFlagMode == isForFlagMode)
            widget.CurrentKroblesCount = kroblesCount;
    }
}
