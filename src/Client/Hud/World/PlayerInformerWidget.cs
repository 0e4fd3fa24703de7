using System.Numerics;
using Core.Client.Vellum;
using Core.Rx;
using Core.Rx.IoC;
using Engine;
using Engine.Graphics;
using Engine.Ui;
using Engine.Views;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Input;
using KrobleView;
using KrobleView._Zaridoro.Facade.DI;
using Screens.Widgets.Tweens;

namespace Client.Hud.World;

public enum PlayerInformerWeaponTypes
{
    None = 0,
    MainWeapon = 1,
    RageWeapon = 2,
}

/// <summary>
/// What floats over a player: name, health, krobles, the perk that is being aimed; over the own one also the shots that are left, and
/// where the next one will go. Looks: <c>content/views/Informers</c>.
/// </summary>
public sealed class PlayerInformerWidget : TankoBase, IDisposable
{
    private PlayerInformerKroblesWidget _kroblesWidget = null!;
    private PlayerInformerNameWidget _nameWidget = null!;
    private PlayerInformerHealthWidget _healthWidget = null!;
    private PlayerInformerClipsWidget _clipsWidget = null!;
    private PlayerInformerPerkIconWidget _perkIconWidget = null!;
    private PlayerInformerMessagesWidget? _messagesWidget;
    private Image _ring = null!;
    private Image _teamCircle = null!;
    private Canvas _plate = null!;
    private Vector2 _healthSize;
    private ViewLibrary _views = null!;
    private IRxZaridoroFacade _facade = null!;
    private Transform? _targetTransform;
    private Color _color;
    private bool _isCurrentPlayer;
    private bool _hideKroblesWidget;
    private IPlayerInformerPerkAimWidget? _perkAimWidget;
    private IPlayerInformerWeaponAimWidget? _mainWeaponAimWidget;
    private IPlayerInformerWeaponAimWidget? _rageWeaponAimWidget;

    [Authored(false)]
    public ICompositeDisposable CompositeDisposable { get; private set; } = null!;

    /// <summary>The clips are shown to their owner alone.</summary>
    [Authored(false)]
    public bool IsCurrentPlayer
    {
        get => _isCurrentPlayer;
        set
        {
            _isCurrentPlayer = _nameWidget.IsCurrentPlayer = value;
            // Over those of others.
            _plate.SortingOrder = value ? 1 : 0;
        }
    }

    [Authored(false)]
    public string PlayerName
    {
        get => _nameWidget.Name;
        set => _nameWidget.Name = value;
    }

    /// <summary>Of the team. Set it before <see cref="Initialize"/>.</summary>
    [Authored(false)]
    public Color Color
    {
        get => _color;
        set
        {
            if (_color == value)
                return;
            _color = _nameWidget.Color = _ring.Color = value;
            _teamCircle.Color = value.WithAlpha(_teamCircle.Color.A);
        }
    }

    /// <summary>How much higher than usual the name and all beside it are.</summary>
    [Authored(false)]
    public float Lift
    {
        get => _plate.Transform.LocalPosition.Y;
        set => _plate.Transform.LocalPosition = new Vector3(0f, value, 0f);
    }

    [Authored(false)]
    public int CurrentKroblesCount
    {
        get => _kroblesWidget.CurrentKrobleCount;
        set
        {
            _kroblesWidget.CurrentKrobleCount = value;
            UpdateVisibleKrobleWidget();
        }
    }

    [Authored(false)]
    public int CarriedKroblesCount
    {
        get => _kroblesWidget.CarriedKrobleCount;
        set => _kroblesWidget.CarriedKrobleCount = value;
    }

    [Authored(false)]
    public int MaxKroblesCount
    {
        get => _kroblesWidget.MaxKrobleCount;
        set => _kroblesWidget.MaxKrobleCount = value;
    }

    [Authored(false)]
    public float HealthFillAmount
    {
        get => _healthWidget.FillAmount;
        set => _healthWidget.FillAmount = value;
    }

    /// <summary>In parts of the size that the view gives it. Its round ends stay round.</summary>
    [Authored(false)]
    public Vector2 HealthScale
    {
        get => _healthWidget.RectTransform.SizeDelta / _healthSize;
        set => _healthWidget.RectTransform.SizeDelta = _healthSize * value;
    }

    [Authored(false)]
    public Vector2 PlayerNameScale
    {
        get => new(_nameWidget.Transform.LocalScale.X, _nameWidget.Transform.LocalScale.Y);
        set => _nameWidget.Transform.LocalScale = new Vector3(value, 1f);
    }

    [Authored(false)]
    public int ClipsCount
    {
        get => _clipsWidget.ClipsCount;
        set => _clipsWidget.ClipsCount = value;
    }

    [Authored(false)]
    public float FilledClipsCount
    {
        get => _clipsWidget.FilledClipsCount;
        set => _clipsWidget.FilledClipsCount = value;
    }

    [Authored(false)]
    public bool IsStandardWeapon
    {
        get => _clipsWidget.IsStandardWeapon;
        set => _clipsWidget.IsStandardWeapon = value;
    }

    /// <summary>Weapons without a clip have nothing to show.</summary>
    [Authored(false)]
    public bool HasClips
    {
        get => _clipsWidget.SceneObject.IsActiveSelf;
        set => _clipsWidget.SceneObject.SetActive(value && _isCurrentPlayer);
    }

    [Authored(false)]
    public bool IsCollectorLead
    {
        get => _kroblesWidget.IsCollectorLead;
        set => _kroblesWidget.IsCollectorLead = value;
    }

    [Authored(false)]
    public bool HideKroblesWidget
    {
        get => _hideKroblesWidget;
        set
        {
            _hideKroblesWidget = value;
            UpdateVisibleKrobleWidget();
        }
    }

    [Authored(false)]
    public bool IsPerkIconVisible { get; private set; }

    /// <summary>A widget that follows nobody yet.</summary>
    public static PlayerInformerWidget Create(ViewLibrary views)
    {
        var widget = new SceneObject("PlayerInformer").AddComponent<PlayerInformerWidget>();
        widget._views = views;
        var ground = views.ShowInWorld("PlayerGround", widget.Transform, SortingLayer.Traps).Transform;
        widget._ring = ground.Find("PlayerGround/Ring")!.SceneObject.GetComponent<Image>()!;
        widget._teamCircle = ground.Find("PlayerGround/TeamCircle")!.SceneObject.GetComponent<Image>()!;
        var plate = views.ShowInWorld("PlayerInformer", widget.Transform, SortingLayer.PvPUI);
        widget._plate = plate.GetComponent<Canvas>()!;
        widget._kroblesWidget = Find<PlayerInformerKroblesWidget>();
        widget._nameWidget = Find<PlayerInformerNameWidget>();
        widget._healthWidget = Find<PlayerInformerHealthWidget>();
        widget._clipsWidget = Find<PlayerInformerClipsWidget>();
        widget._perkIconWidget = Find<PlayerInformerPerkIconWidget>();
        widget._healthSize = widget._healthWidget.RectTransform.SizeDelta;
        widget._clipsWidget.SceneObject.SetActive(false);
        widget._perkIconWidget.SceneObject.SetActive(false);
        return widget;

        T Find<T>()
            where T : Component => plate.GetComponentInChildren<T>(includeInactive: true)!;
    }

    public void AttachToPlayerTransform(Transform targetTransform) => _targetTransform = targetTransform;

    public void Initialize(IRxZaridoroFacade zaridoroFacade, GameModeCode roomIdentityGameMode, ITweenManager tweenManager, byte netPlayerId)
    {
        ArgumentNullException.ThrowIfNull(zaridoroFacade);
        (_facade, CompositeDisposable) = (zaridoroFacade, RxExtensions.CreateCompositeDisposable());
        _kroblesWidget.Initialize(tweenManager, zaridoroFacade.GetProfile(netPlayerId)!, zaridoroFacade, roomIdentityGameMode);
        _healthWidget.Initialize(tweenManager, _color);
        _teamCircle.SceneObject.SetActive(roomIdentityGameMode.IsCoop());
    }

    /// <summary>Shows the own player where his shots will go, and what they brought. His sticks and weapons must be there.</summary>
    public void ConnectSticks()
    {
        _messagesWidget = _views.ShowInWorld("PlayerInformerMessages", Transform, SortingLayer.PvPUI).GetComponentInChildren<PlayerInformerMessagesWidget>();
        var input = _facade.GetCurrentInput();
        _mainWeaponAimWidget = AddAim(input, _facade.GetCurrentPlayerMainWeapon(), PlayerInformerWeaponTypes.MainWeapon);
        _rageWeaponAimWidget = AddAim(input, _facade.GetCurrentPlayerRageWeapon(), PlayerInformerWeaponTypes.RageWeapon);
        if (_facade.GetCurrentPerks()?.FirstOrDefault() is { PerkDef: { } def } perk)
        {
            _perkAimWidget = def.AimingType is AimingType.InPointRelease or AimingType.InOwnerActor
                ? Add<PlayerInformerPerkBallisticAimWidget>()
                : Add<PlayerInformerPerkSectorAimWidget>();
            _perkAimWidget.Initialize(input, perk);
        }
        CompositeDisposable.Follow(input, input => input.ActiveAttackAxis, input => input.AttackAxisState, ShowWeaponAim);
        CompositeDisposable.Follow(input, input => input.PerkAxisState, state => _perkAimWidget?.SetVisible(state.IsAiming()));
    }

    /// <summary>Only the own player has them.</summary>
    public void ShowMessage(PlayerInformerMessageType messageType) => _messagesWidget?.ShowMessage(messageType);

    public void ShakeClips() => _clipsWidget.Shake();

    public void StopShakingClips() => _clipsWidget.StopShaking();

    /// <summary>In the place of the krobles. One that is shown already stays.</summary>
    public void ShowPerkIcon(Sprite perkIcon)
    {
        if (IsPerkIconVisible)
            return;
        _perkIconWidget.Icon = perkIcon;
        SetPerkIconVisible(true);
    }

    public void HidePerkIcon()
    {
        if (IsPerkIconVisible)
            SetPerkIconVisible(false);
    }

    /// <summary>Ends the widget with its object.</summary>
    public void Dispose()
    {
        _mainWeaponAimWidget?.Dispose();
        _rageWeaponAimWidget?.Dispose();
        _perkAimWidget?.Dispose();
        (_mainWeaponAimWidget, _rageWeaponAimWidget, _perkAimWidget) = (null, null, null);
        _kroblesWidget.Dispose();
        _healthWidget.Dispose();
        CompositeDisposable?.Dispose();
        if (SceneObject.IsAlive())
            SceneObject.DestroyNow();
    }

    protected override void OnDisable()
    {
        if (_perkIconWidget.IsAlive())
            HidePerkIcon();
        if (_messagesWidget.IsAlive())
            _messagesWidget.Clear();
    }

    /// <summary>After the player has moved.</summary>
    protected override void LateUpdate()
    {
        if (_targetTransform is { } target && target.SceneObject.IsAlive())
            Transform.Position = target.Position;
    }

    private IPlayerInformerWeaponAimWidget? AddAim(IRxUserInput input, IRxWeapon? weapon, PlayerInformerWeaponTypes type)
    {
        if (weapon?.WeaponDef is not { } def)
            return null;
        IPlayerInformerWeaponAimWidget aim = def.AimingType == AimingType.InPointRelease
            ? Add<PlayerInformerWeaponBallisticAimWidget>()
            : Add<PlayerInformerWeaponSectorAimWidget>();
        aim.Initialize(input, weapon, type);
        return aim;
    }

    private T Add<T>()
        where T : Component
    {
        var aim = new SceneObject(typeof(T).Name);
        aim.Transform.SetParent(Transform, keepWorld: false);
        return aim.AddComponent<T>();
    }

    private void ShowWeaponAim(ActiveAttackAxis axis, InputAxisState state)
    {
        var isVisible = state.IsAiming() || state == InputAxisState.ManualShootHold;
        _mainWeaponAimWidget?.SetVisible(isVisible && axis == ActiveAttackAxis.Main);
        _rageWeaponAimWidget?.SetVisible(isVisible && axis == ActiveAttackAxis.Rage);
    }

    private void SetPerkIconVisible(bool isVisible)
    {
        IsPerkIconVisible = isVisible;
        _perkIconWidget.SceneObject.SetActive(isVisible);
        UpdateVisibleKrobleWidget();
    }

    private void UpdateVisibleKrobleWidget() =>
        _kroblesWidget.SceneObject.SetActive(!IsPerkIconVisible && !_hideKroblesWidget && CurrentKroblesCount >= 0);
}
