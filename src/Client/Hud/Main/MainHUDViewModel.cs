using Client.Hud.Sticks;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Reactive;
using Core.Rx;
using Engine.Graphics;
using Game.Common.Definitions.Models.GameModes;
using Microsoft.Extensions.Logging;
using Screens.Resources;
using Screens.Skeletons;

namespace Client.Hud.Main;

/// <summary>Says which parts of the interface each mode has, and draws the small map and the ink.</summary>
public sealed partial class MainHUDViewModel(
    IResourcesLocator resources,
    ISkeltaSkeletonManager skeletonManager,
    ViewModelCollection<MainHUDDeathReasonViewModel, MainHUDDeathReasonModel> deathReasons,
    ViewModelCollection<MainHUDPlayerViewModel, MainHUDPlayerModel> players,
    MainHUDModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log)
    : ViewModelWithSubViewModelBase<MainHUDModel, MainHUDViewModel>(model, subViewModelFactory, log)
{
    private const string InkSkeltaResourceId = "skeltas_effects_overlays_ink";

    private static readonly StaticSkeltaSkeletonDescriptor Ink = StaticSkeltaSkeletonDescriptor.FromResourceId(InkSkeltaResourceId, true, 0.01f, false);

    private MainHUDMiniMapController? _miniMapController;
    private string? _miniMapId;

    [Flags]
    public enum MainHudPartsEnum
    {
        None = 0,
        Minimap = 1,
        Timer = 2,
        Avatar = 4,
        MovementStick = 8,
        AttackStick = 16,
        WeaponSwitching = 32,
        Perk1 = 64,
        Perk2 = 128,
        WeaponAmmo = 256,
        RageMode = 512,
        CoopTeamScore = 1024,
        LamaTeamScore = 2048,
        All = -1,
    }

    [Observable] public partial Sprite? MiniMapBackground { get; private set; }

    [Observable] public partial Texture? MiniMapRenderTexture { get; private set; }

    public ViewModelCollection<MainHUDDeathReasonViewModel, MainHUDDeathReasonModel> DeathReasons { get; } = deathReasons;

    public ViewModelCollection<MainHUDPlayerViewModel, MainHUDPlayerModel> Players { get; } = players;

    [Observable] public partial MainHUDMoveStickSubViewModel? MoveStick { get; private set; }

    [Observable] public partial MainHUDMainAttackStickSubViewModel? MainAttackStick { get; private set; }

    [Observable] public partial MainHUDRageAttackStickSubViewModel? RageAttackStick { get; private set; }

    [Observable] public partial MainHUDPerkStickSubViewModel? PerkStick { get; private set; }

    [Observable] public partial MainHUDTimerSubViewModel? Timer { get; private set; }

    [Observable] public partial MainHUDPlayerTargetSubViewModel? PlayerTarget { get; private set; }

    [Observable] public partial MainHUDMarkersSubViewModel? Markers { get; private set; }

    [Observable] public partial MainHUDCoopTeamScoreSubViewModel? CoopTeamScore { get; private set; }

    [Observable] public partial MainHUDLamaTeamScoreSubViewModel? LamaTeamScore { get; private set; }

    [Observable] public partial float DeadZoneSize { get; private set; }

    [Observable] public partial ISkeltaSkeletonBuilderResult? PerkOverlaySkeltaResult { get; private set; }

    [Observable] public partial string[] PerkOverlaySkeltaAnimations { get; private set; } = [];

    public bool IsEnableInput
    {
        get => Model.IsEnableInput;
        set => Model.IsEnableInput = value;
    }

    public bool IsBadConnection => Model.IsBadConnection;

    [Observable] public partial MainHudPartsEnum MainHudPartsVisibility { get; private set; } = MainHudPartsEnum.All;

    [Observable] public partial bool IsUiToggleForHeaderActive { get; private set; }

    public bool AutoAimIsAvailable { get; private set; }

    public bool ManualAimIsAvailable { get; private set; }

    public IMatchCursor? Cursor => Model.Cursor;

    /// <summary>Keys and mouse belong to the match.</summary>
    public bool HearsKeys => Model.IsEnableInput && IsFocused && IsShown;

    public void ChangeHUDPartsVisibility(MainHudPartsEnum part, bool isVisible) =>
        MainHudPartsVisibility = isVisible ? MainHudPartsVisibility | part : MainHudPartsVisibility & ~part;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        if (!Model.RoomIdentity.GameModeIdent.IsTutorialOrNewbieMode())
            ShowMiniMap();
        HideParts(Model.RoomIdentity.GameMode);
        BindSubViewModel(model => model.MoveStick, viewModel => viewModel.MoveStick);
        BindSubViewModel(model => model.MainAttackStick, viewModel => viewModel.MainAttackStick);
        BindSubViewModel(model => model.RageAttackStick, viewModel => viewModel.RageAttackStick);
        BindSubViewModel(model => model.PerkStick, viewModel => viewModel.PerkStick);
        BindSubViewModel(model => model.Timer, viewModel => viewModel.Timer);
        BindSubViewModel(model => model.PlayerTarget, viewModel => viewModel.PlayerTarget);
        BindSubViewModel(model => model.Markers, viewModel => viewModel.Markers);
        BindSubViewModel(model => model.CoopTeamScore, viewModel => viewModel.CoopTeamScore);
        BindSubViewModel(model => model.LamaTeamScore, viewModel => viewModel.LamaTeamScore);
        DeathReasons.Bind(Model.DeathReasons);
        Players.Bind(Model.Players);
        Model.When(model => model.IsInkVisible).Subscribe(ShowInk).AddTo(Model.CompositeDisposable);
        Model.CompositeDisposable.Follow(Model, model => model.IsVisible, Show);
        Model.CompositeDisposable.Follow(Model, model => model.WeaponAttackStickDeadZone, size => DeadZoneSize = size);
        AutoAimIsAvailable = ManualAimIsAvailable = true;
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        MiniMapBackground = null;
        if (_miniMapId is not null)
            resources.Free(_miniMapId);
        _miniMapId = null;
        DeathReasons.Unbind();
        Players.Unbind();
        MiniMapRenderTexture = null;
        _miniMapController?.StopCapturing();
        if (PerkOverlaySkeltaResult is { } ink)
        {
            skeletonManager.Release(Ink);
            ink.Dispose();
            PerkOverlaySkeltaResult = null;
        }
        ClearInk();
    }

    private void HideParts(GameModeCode mode)
    {
        var hidden = mode switch
        {
            GameModeCode.Tutorial or GameModeCode.TutorialBattle => (MainHudPartsEnum)4095,
            GameModeCode.BattleNewbieLocation0 or GameModeCode.BattleNewbieLocation1 => (MainHudPartsEnum)3559,
            GameModeCode.BattleNewbieLocation2 => MainHudPartsEnum.Minimap | MainHudPartsEnum.LamaTeamScore,
            GameModeCode.CoopHotSpot => MainHudPartsEnum.Avatar | MainHudPartsEnum.LamaTeamScore,
            GameModeCode.CoopLama => MainHudPartsEnum.Avatar | MainHudPartsEnum.CoopTeamScore,
            _ => MainHudPartsEnum.CoopTeamScore | MainHudPartsEnum.LamaTeamScore,
        };
        ChangeHUDPartsVisibility(hidden, isVisible: false);
        IsUiToggleForHeaderActive = !mode.IsTutorialOrNewbieMode() && mode is not (GameModeCode.CoopHotSpot or GameModeCode.CoopLama);
    }

    private void ShowMiniMap()
    {
        var id = $"textures_scenes_{Model.RoomIdentity.LocationId}_base_minimap";
        resources.Request<Texture2D>(id, Model.CompositeDisposable)
            .OnSuccess((Texture2D picture) => (_miniMapId, MiniMapBackground) = (id, new Sprite(picture)))
            .OnFail(() => MiniMapBackground = Sprite.White)
            .Start();
        _miniMapController = new MainHUDMiniMapController(Model.RoomIdentity);
        MiniMapRenderTexture = _miniMapController.StartCapturing();
    }

    private void Show(bool isVisible)
    {
        if (!isVisible)
            ClearInk();
        IsShown = isVisible;
    }

    private void ShowInk(bool isVisible)
    {
        if (PerkOverlaySkeltaResult is null && skeletonManager.TryCreateNow(Ink, out var ink))
            PerkOverlaySkeltaResult = ink;
        if (IsShown)
            PerkOverlaySkeltaAnimations = isVisible ? ["appear", "idle"] : ["disappear"];
        else if (!isVisible)
            ClearInk();
    }

    private void ClearInk() => PerkOverlaySkeltaAnimations = ["empty"];
}
