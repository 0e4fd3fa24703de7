/*
 * Connects the shared model of a match HUD to what the view draws. OnInitialize starts the
 * minimap, binds the shared sub-view-models, lets the derived class bind more in BindOthers, and
 * then follows the ink, the visibility and the dead zone of the model. The minimap has two layers:
 * a picture loaded for the location and a texture captured by the controller. The ink is a
 * skeleton overlay, driven by lists of animation names. OnDispose gives both back and clears the
 * minimap properties before their sources go.
 */
using System.Numerics;
using Client.Hud.Sticks;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Rx;
using Engine.Graphics;
using Game.Common.Definitions.Models.GameModes;
using Microsoft.Extensions.Logging;
using Screens.Resources;
using Screens.Skeletons;

namespace Client.Hud.Main;

/// <summary>Base class of the HUD in a match, with the minimap and the ink on the screen.</summary>
public abstract partial class MatchHUDViewModelBase<TModel, TSelf>(
    IResourcesLocator resources,
    ISkeltaSkeletonManager skeletonManager,
    ViewModelCollection<MainHUDDeathReasonViewModel, MainHUDDeathReasonModel> deathReasons,
    TModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log)
    : ViewModelWithSubViewModelBase<TModel, TSelf>(model, subViewModelFactory, log)
    where TModel : MatchHUDModelBase<TModel>
    where TSelf : MatchHUDViewModelBase<TModel, TSelf>
{
    private const string InkSkeltaResourceId = "skeltas_effects_overlays_ink";

    /// <summary>
    /// Used both to create and to release the overlay, so the manager gets the same descriptor each
    /// time.
    /// </summary>
    private static readonly StaticSkeltaSkeletonDescriptor Ink = StaticSkeltaSkeletonDescriptor.FromResourceId(InkSkeltaResourceId, true, 0.01f, false);

    /// <summary>
    /// Null in tutorial and newbie modes, where ShowMiniMap isn't called.
    /// </summary>
    private MainHUDMiniMapController? _miniMapController;
    /// <summary>
    /// Set only when the picture has loaded, so OnDispose doesn't free one that failed or never
    /// arrived.
    /// </summary>
    private string? _miniMapId;

    [Observable] public partial Sprite? MiniMapBackground { get; private set; }

    [Observable] public partial Texture? MiniMapRenderTexture { get; private set; }

    public ViewModelCollection<MainHUDDeathReasonViewModel, MainHUDDeathReasonModel> DeathReasons { get; } = deathReasons;

    [Observable] public partial MainHUDMoveStickSubViewModel? MoveStick { get; private set; }

    [Observable] public partial MainHUDMainAttackStickSubViewModel? MainAttackStick { get; private set; }

    [Observable] public partial MainHUDRageAttackStickSubViewModel? RageAttackStick { get; private set; }

    [Observable] public partial MainHUDPerkStickSubViewModel? PerkStick { get; private set; }

    [Observable] public partial MainHUDPlayerTargetSubViewModel? PlayerTarget { get; private set; }

    [Observable] public partial MainHUDProgressSubViewModel? Progress { get; private set; }

    [Observable] public partial MainHUDMarkersSubViewModel? Markers { get; private set; }

    [Observable] public partial MainHUDHintsSubViewModel? Hints { get; private set; }

    [Observable] public partial float DeadZoneSize { get; private set; }

    [Observable] public partial ISkeltaSkeletonBuilderResult? PerkOverlaySkeltaResult { get; private set; }

    [Observable] public partial string[] PerkOverlaySkeltaAnimations { get; private set; } = [];

    /// <summary>
    /// Passes straight through to the model, which also sets this value whenever the player's
    /// CannotAct changes. The last write wins.
    /// </summary>
    public bool IsEnableInput
    {
        get => Model.IsEnableInput;
        set => Model.IsEnableInput = value;
    }

    public bool IsBadConnection => Model.IsBadConnection;

    /// <summary>
    /// This and ManualAimIsAvailable are plain properties without change notification; both turn
    /// true at the end of OnInitialize.
    /// </summary>
    public bool AutoAimIsAvailable { get; private set; }

    public bool ManualAimIsAvailable { get; private set; }

    public IMatchCursor? Cursor => Model.Cursor;

    /// <summary>Whether the match receives keys and mouse.</summary>
    public bool HearsKeys => Model.IsEnableInput && IsFocused && IsShown;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        if (!Model.RoomIdentity.GameModeIdent.IsTutorialOrNewbieMode())
            ShowMiniMap();
        BindSubViewModel(model => model.MoveStick, viewModel => viewModel.MoveStick);
        BindSubViewModel(model => model.MainAttackStick, viewModel => viewModel.MainAttackStick);
        BindSubViewModel(model => model.RageAttackStick, viewModel => viewModel.RageAttackStick);
        BindSubViewModel(model => model.PerkStick, viewModel => viewModel.PerkStick);
        BindSubViewModel(model => model.PlayerTarget, viewModel => viewModel.PlayerTarget);
        BindSubViewModel(model => model.Markers, viewModel => viewModel.Markers);
        BindSubViewModel(model => model.Progress, viewModel => viewModel.Progress);
        BindSubViewModel(model => model.Hints, viewModel => viewModel.Hints);
        // The hints are bound after the markers.
        When(viewModel => viewModel.Hints).Subscribe(hints => hints?.Marker = Markers).AddTo(Model.CompositeDisposable);
        // Comes after the shared bindings, so an override can build on them.
        BindOthers();
        DeathReasons.Bind(Model.DeathReasons);
        Model.When(model => model.IsInkVisible).Subscribe(ShowInk).AddTo(Model.CompositeDisposable);
        Model.CompositeDisposable.Follow(Model, model => model.IsVisible, Show);
        Model.CompositeDisposable.Follow(Model, model => model.WeaponAttackStickDeadZone, size => DeadZoneSize = size);
        AutoAimIsAvailable = ManualAimIsAvailable = true;
    }

    /// <summary>Binds sub-view-models that only some modes have.</summary>
    protected virtual void BindOthers()
    {
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        // The sprite is dropped before its texture is freed, so the view isn't left with a picture
        // whose resource is gone.
        MiniMapBackground = null;
        if (_miniMapId is not null)
            resources.Free(_miniMapId);
        _miniMapId = null;
        DeathReasons.Unbind();
        // Cleared before the capture stops, for the same reason as the background.
        MiniMapRenderTexture = null;
        _miniMapController?.StopCapturing();
        // The overlay is created only on demand, so there may be nothing to release.
        if (PerkOverlaySkeltaResult is { } ink)
        {
            skeletonManager.Release(Ink);
            ink.Dispose();
            PerkOverlaySkeltaResult = null;
        }
        ClearInk();
    }

    private void ShowMiniMap()
    {
        // The name is built from the location: an id of 12 would give
        // textures_scenes_12_base_minimap.
        var id = $"textures_scenes_{Model.RoomIdentity.LocationId}_base_minimap";
        var controller = _miniMapController = new MainHUDMiniMapController(Model.RoomIdentity);
        // The request is tied to the model's CompositeDisposable. On success, id and sprite are
        // set together, so a loaded picture on display has an id to free later. On failure, a
        // white sprite takes its place and the id stays null.
        resources.Request<Texture2D>(id, Model.CompositeDisposable)
            .OnSuccess((Texture2D picture) => (_miniMapId, MiniMapBackground) =
                (id, new Sprite(picture.Name, picture, new Rect(0f, 0f, picture.Width, picture.Height), new Vector2(0.5f))))
            .OnFail(() => MiniMapBackground = Sprite.White)
            .Start();
        // Doesn't wait for the picture, so the captured layer is there even while the background
        // loads or if it fails.
        MiniMapRenderTexture = controller.StartCapturing();
    }

    private void Show(bool isVisible)
    {
        // Emptying the overlay when the HUD hides keeps an old ink animation from reappearing when
        // it is shown again.
        if (!isVisible)
            ClearInk();
        IsShown = isVisible;
    }

    private void ShowInk(bool isVisible)
    {
        // Created at the first call that succeeds and then kept for later ink. If creation fails,
        // the property stays null and the next change of the ink tries again.
        if (PerkOverlaySkeltaResult is null && skeletonManager.TryCreateNow(Ink, out var ink))
            PerkOverlaySkeltaResult = ink;
        // On a visible HUD, ink enters with "appear" and goes on with "idle", or leaves with
        // "disappear". On a hidden one, nobody would see it leave, so the overlay is emptied
        // directly.
        if (IsShown)
            PerkOverlaySkeltaAnimations = isVisible ? ["appear", "idle"] : ["disappear"];
        else if (!isVisible)
            ClearInk();
    }

    /// <summary>
    /// Removes the ink at once, without playing "disappear". It only replaces the animation list;
    /// the skeleton stays until OnDispose.
    /// </summary>
    private void ClearInk() => PerkOverlaySkeltaAnimations = ["empty"];
}
