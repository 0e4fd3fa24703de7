/*
 * Joins the widgets over and under one player into a single object and passes values on to them.
 * Create builds it from two views, one on the ground and one above the player; then come Color,
 * Initialize and, for the current player, ConnectSticks, which relies on what Initialize stores.
 * From then on, properties feed the child widgets, input subscriptions switch the aims, and
 * LateUpdate moves the whole object to the player. The krobles and the perk icon take turns, which
 * UpdateVisibleKrobleWidget settles. Dispose releases the children and destroys the object.
 */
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

/// <summary>
/// Passed to a weapon's aim by AddAim to tell it which of the two weapons it serves.
/// </summary>
public enum PlayerInformerWeaponTypes
{
    None = 0,
    MainWeapon = 1,
    RageWeapon = 2,
}

/// <summary>
/// The informer over a player: name, health, krobles and the perk being aimed. The current player's also shows the ammunition and where the next
/// shot will hit. The view files are in <c>content/views/Informers</c>.
/// </summary>
public sealed class PlayerInformerWidget : TankoBase, IDisposable
{
    private PlayerInformerKroblesWidget _kroblesWidget = null!;
    private PlayerInformerNameWidget _nameWidget = null!;
    private PlayerInformerHealthWidget _healthWidget = null!;
    private PlayerInformerClipsWidget _clipsWidget = null!;
    private PlayerInformerPerkIconWidget _perkIconWidget = null!;
    /// <summary>
    /// Null until ConnectSticks has run, so ShowMessage does nothing for players without sticks.
    /// </summary>
    private PlayerInformerMessagesWidget? _messagesWidget;
    private Image _ring = null!;
    private Image _teamCircle = null!;
    private Canvas _plate = null!;
    /// <summary>
    /// The size of the health bar in the view file, taken in Create before anything resizes it.
    /// HealthScale is relative to it.
    /// </summary>
    private Vector2 _healthSize;
    private ViewLibrary _views = null!;
    private IRxZaridoroFacade _facade = null!;
    /// <summary>
    /// The informer isn't a child of this transform but copies its position, so it doesn't turn or
    /// scale with the player.
    /// </summary>
    private Transform? _targetTransform;
    private Color _color;
    private bool _isCurrentPlayer;
    private bool _hideKroblesWidget;
    private IPlayerInformerPerkAimWidget? _perkAimWidget;
    private IPlayerInformerWeaponAimWidget? _mainWeaponAimWidget;
    private IPlayerInformerWeaponAimWidget? _rageWeaponAimWidget;

    /// <summary>
    /// Created by Initialize and ended by Dispose, together with every subscription added to it.
    /// </summary>
    [Authored(false)]
    public ICompositeDisposable CompositeDisposable { get; private set; } = null!;

    /// <summary>Whether this is the current player, who alone sees the ammunition.</summary>
    [Authored(false)]
    public bool IsCurrentPlayer
    {
        get => _isCurrentPlayer;
        set
        {
            // HasClips reads this flag only when it is itself set, so set this property first.
            _isCurrentPlayer = _nameWidget.IsCurrentPlayer = value;
            // Drawn above the informers of other players.
            _plate.SortingOrder = value ? 1 : 0;
        }
    }

    [Authored(false)]
    public string PlayerName
    {
        get => _nameWidget.Name;
        set => _nameWidget.Name = value;
    }

    /// <summary>The colour of the team. Must be set before <see cref="Initialize"/>.</summary>
    [Authored(false)]
    public Color Color
    {
        get => _color;
        set
        {
            if (_color == value)
                return;
            _color = _nameWidget.Color = _ring.Color = value;
            // The circle keeps the opacity from its view file and takes over only the hue of the
            // team.
            _teamCircle.Color = value.WithAlpha(_teamCircle.Color.A);
        }
    }

    /// <summary>How much higher than usual the informer is shown, in units.</summary>
    [Authored(false)]
    public float Lift
    {
        get => _plate.Transform.LocalPosition.Y;
        // Moves only the plate. The ring and the circle belong to the other view and stay on the
        // ground.
        set => _plate.Transform.LocalPosition = new Vector3(0f, value, 0f);
    }

    [Authored(false)]
    public int CurrentKroblesCount
    {
        get => _kroblesWidget.CurrentKrobleCount;
        set
        {
            // Stored first, because the visibility is worked out from the new count. A negative
            // count such as -1 hides the krobles, and 0 still shows them.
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

    /// <summary>The size relative to that in the view file. The bar is resized, not scaled, so that its ends stay round.</summary>
    [Authored(false)]
    public Vector2 HealthScale
    {
        get => _healthWidget.RectTransform.SizeDelta / _healthSize;
        // Always starts from the size in the view file, so setting (2, 1) twice gives double the
        // width, not four times.
        set => _healthWidget.RectTransform.SizeDelta = _healthSize * value;
    }

    [Authored(false)]
    public Vector2 PlayerNameScale
    {
        get => new(_nameWidget.Transform.LocalScale.X, _nameWidget.Transform.LocalScale.Y);
        set => _nameWidget.Transform.LocalScale = new Vector3(value, 1f);
    }

    /// <summary>
    /// The clips widget limits the value to its range from 1 to 64, so the getter can return
    /// something other than what was set.
    /// </summary>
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

    /// <summary>Whether the weapon has a clip to show.</summary>
    [Authored(false)]
    public bool HasClips
    {
        get => _clipsWidget.SceneObject.IsActiveSelf;
        // Other players' clips stay hidden whatever the value. Values set while the clips are
        // hidden aren't lost, as the clips widget draws its stored state when enabled.
        set => _clipsWidget.SceneObject.SetActive(value && _isCurrentPlayer);
    }

    [Authored(false)]
    public bool IsCollectorLead
    {
        get => _kroblesWidget.IsCollectorLead;
        set => _kroblesWidget.IsCollectorLead = value;
    }

    /// <summary>
    /// Only one of the conditions for showing the krobles: setting it to false doesn't show them
    /// while a perk icon is visible or the count is negative.
    /// </summary>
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

    /// <summary>Creates a widget that doesn't follow a player yet.</summary>
    public static PlayerInformerWidget Create(ViewLibrary views)
    {
        var widget = new SceneObject("PlayerInformer").AddComponent<PlayerInformerWidget>();
        widget._views = views;
        // The ground marks and the plate are separate views, because they are drawn on different
        // sorting layers.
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
        // Clips and perk icon start hidden until HasClips and ShowPerkIcon ask for them.
        widget._clipsWidget.SceneObject.SetActive(false);
        widget._perkIconWidget.SceneObject.SetActive(false);
        return widget;

        // Includes inactive objects, so a widget that its view file hides is found too.
        T Find<T>()
            where T : Component => plate.GetComponentInChildren<T>(includeInactive: true)!;
    }

    public void AttachToPlayerTransform(Transform targetTransform) => _targetTransform = targetTransform;

    /// <summary>
    /// The player's profile must exist already, as the krobles widget throws if it is null.
    /// </summary>
    public void Initialize(IRxZaridoroFacade zaridoroFacade, GameModeCode roomIdentityGameMode, ITweenManager tweenManager, byte netPlayerId)
    {
        ArgumentNullException.ThrowIfNull(zaridoroFacade);
        (_facade, CompositeDisposable) = (zaridoroFacade, RxExtensions.CreateCompositeDisposable());
        _kroblesWidget.Initialize(tweenManager, zaridoroFacade.GetProfile(netPlayerId)!, zaridoroFacade, roomIdentityGameMode);
        // The colour is built into the blink tween here, so a later change of Color doesn't reach
        // the health bar.
        _healthWidget.Initialize(tweenManager, _color);
        _teamCircle.SceneObject.SetActive(roomIdentityGameMode.IsCoop());
    }

    /// <summary>Adds the aim and the messages for the current player. The input and the weapons must exist.</summary>
    public void ConnectSticks()
    {
        _messagesWidget = _views.ShowInWorld("PlayerInformerMessages", Transform, SortingLayer.PvPUI).GetComponentInChildren<PlayerInformerMessagesWidget>();
        var input = _facade.GetCurrentInput();
        _mainWeaponAimWidget = AddAim(input, _facade.GetCurrentPlayerMainWeapon(), PlayerInformerWeaponTypes.MainWeapon);
        _rageWeaponAimWidget = AddAim(input, _facade.GetCurrentPlayerRageWeapon(), PlayerInformerWeaponTypes.RageWeapon);
        // Only the first perk gets an aim. Without perks or a definition the field stays null, and
        // the subscription below does nothing.
        if (_facade.GetCurrentPerks()?.FirstOrDefault() is { PerkDef: { } def } perk)
        {
            // Perks aimed at a point or at their owner get the ballistic aim, the rest a sector.
            // AddAim differs for weapons, where only InPointRelease is ballistic.
            _perkAimWidget = def.AimingType is AimingType.InPointRelease or AimingType.InOwnerActor
                ? Add<PlayerInformerPerkBallisticAimWidget>()
                : Add<PlayerInformerPerkSectorAimWidget>();
            _perkAimWidget.Initialize(input, perk);
        }
        // Calls ShowWeaponAim with both values, since neither the axis nor its state alone tells
        // which aim to show.
        CompositeDisposable.Follow(input, input => input.ActiveAttackAxis, input => input.AttackAxisState, ShowWeaponAim);
        CompositeDisposable.Follow(input, input => input.PerkAxisState, state => _perkAimWidget?.SetVisible(state.IsAiming()));
    }

    /// <summary>Shows a message. Does nothing for other players.</summary>
    public void ShowMessage(PlayerInformerMessageType messageType) => _messagesWidget?.ShowMessage(messageType);

    public void ShakeClips() => _clipsWidget.Shake();

    public void StopShakingClips() => _clipsWidget.StopShaking();

    /// <summary>Shows an icon in place of the krobles. Does nothing if one is visible already.</summary>
    public void ShowPerkIcon(Sprite perkIcon)
    {
        // The first icon stays until HidePerkIcon, so a different sprite passed in the meantime is
        // ignored.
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

    /// <summary>Disposes the widget and destroys its object.</summary>
    public void Dispose()
    {
        // The aims are set to null before the subscriptions end, so an input change that still
        // arrives in between finds nothing to show.
        _mainWeaponAimWidget?.Dispose();
        _rageWeaponAimWidget?.Dispose();
        _perkAimWidget?.Dispose();
        _mainWeaponAimWidget = null;
        _rageWeaponAimWidget = null;
        _perkAimWidget = null;
        _kroblesWidget.Dispose();
        _healthWidget.Dispose();
        // Null if Initialize never ran.
        CompositeDisposable?.Dispose();
        // The object may be gone already, for instance on a second call.
        if (SceneObject.IsAlive())
            SceneObject.DestroyNow();
    }

    protected override void OnDisable()
    {
        // Without this, IsPerkIconVisible would stay true while the widget is disabled, and
        // ShowPerkIcon would ignore the next icon. The check matters during destruction, when a
        // child can be gone before this runs.
        if (_perkIconWidget.IsAlive())
            HidePerkIcon();
        if (_messagesWidget.IsAlive())
            _messagesWidget.Clear();
    }

    /// <summary>Runs after the player has moved.</summary>
    protected override void LateUpdate()
    {
        // If the player's object is destroyed, the informer stays where it was last.
        if (_targetTransform is { } target && target.SceneObject.IsAlive())
            Transform.Position = target.Position;
    }

    private IPlayerInformerWeaponAimWidget? AddAim(IRxUserInput input, IRxWeapon? weapon, PlayerInformerWeaponTypes type)
    {
        // Without a weapon or its definition there is no aim; callers use the null-conditional
        // operator on the result.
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
        // Keeps the local pose of the new object, so the aim sits at the informer's origin and
        // moves along with it.
        aim.Transform.SetParent(Transform, keepWorld: false);
        return aim.AddComponent<T>();
    }

    private void ShowWeaponAim(ActiveAttackAxis axis, InputAxisState state)
    {
        // Holding a manual shot counts as aiming for weapons, unlike for the perk, whose
        // subscription checks only IsAiming.
        var isVisible = state.IsAiming() || state == InputAxisState.ManualShootHold;
        // Both aims are set on each change, so moving from one axis to the other hides the old aim
        // as it shows the new one.
        _mainWeaponAimWidget?.SetVisible(isVisible && axis == ActiveAttackAxis.Main);
        _rageWeaponAimWidget?.SetVisible(isVisible && axis == ActiveAttackAxis.Rage);
    }

    private void SetPerkIconVisible(bool isVisible)
    {
        // Set before the last call, which reads it to hide the krobles behind the icon or bring
        // them back.
        IsPerkIconVisible = isVisible;
        _perkIconWidget.SceneObject.SetActive(isVisible);
        UpdateVisibleKrobleWidget();
    }

    /// <summary>
    /// The one place that decides on the krobles, called whenever one of its three conditions
    /// changes. All must hold: no perk icon, not hidden from outside, and a count of at least 0.
    /// </summary>
    private void UpdateVisibleKrobleWidget() =>
        _kroblesWidget.SceneObject.SetActive(!IsPerkIconVisible && !_hideKroblesWidget && CurrentKroblesCount >= 0);
}
