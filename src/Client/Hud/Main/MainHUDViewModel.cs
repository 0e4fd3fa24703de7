/*
 * Decides which parts of the HUD a match shows and binds the timer, the two team scores and the
 * players. The base class calls BindOthers during its initialization, after binding the shared
 * sub-view-models. There, HideParts clears bits in a mask that starts with all parts visible.
 * MainHudVisibilityPartsController tests a mask of the same type against its own target to switch
 * a scene object on or off.
 */
using Core.Client.UI;
using Game.Common.Definitions.Models.GameModes;
using Microsoft.Extensions.Logging;
using Screens.Resources;
using Screens.Skeletons;

namespace Client.Hud.Main;

/// <summary>The HUD of all matches except those for the flag. Hides the parts that a mode doesn't have.</summary>
public sealed partial class MainHUDViewModel(
    IResourcesLocator resources,
    ISkeltaSkeletonManager skeletonManager,
    ViewModelCollection<MainHUDDeathReasonViewModel, MainHUDDeathReasonModel> deathReasons,
    ViewModelCollection<MainHUDPlayerViewModel, MainHUDPlayerModel> players,
    MainHUDModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log)
    : MatchHUDViewModelBase<MainHUDModel, MainHUDViewModel>(resources, skeletonManager, deathReasons, model, subViewModelFactory, log)
{
    /// <summary>
    /// Each part is one bit, so that masks can be combined. A new part needs the next free power of
    /// two, 4096, and the numeric masks in HideParts then have to be checked as well.
    /// </summary>
    [Flags]
    public enum MainHudPartsEnum
    {
        /// <summary>
        /// A controller with this target is active for any mask, since (value &amp; 0) == 0.
        /// </summary>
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
        /// <summary>
        /// Sets every bit, even those without a name, so a part added later starts visible.
        /// </summary>
        All = -1,
    }

    public ViewModelCollection<MainHUDPlayerViewModel, MainHUDPlayerModel> Players { get; } = players;

    [Observable] public partial MainHUDTimerSubViewModel? Timer { get; private set; }

    [Observable] public partial MainHUDCoopTeamScoreSubViewModel? CoopTeamScore { get; private set; }

    [Observable] public partial MainHUDLamaTeamScoreSubViewModel? LamaTeamScore { get; private set; }

    [Observable] public partial MainHudPartsEnum MainHudPartsVisibility { get; private set; } = MainHudPartsEnum.All;

    [Observable] public partial bool IsUiToggleForHeaderActive { get; private set; }

    /// <summary>
    /// Takes one part or several at once and leaves the other bits alone. Repeating a call changes
    /// nothing.
    /// </summary>
    public void ChangeHUDPartsVisibility(MainHudPartsEnum part, bool isVisible) =>
        MainHudPartsVisibility = isVisible ? MainHudPartsVisibility | part : MainHudPartsVisibility & ~part;

    protected override void BindOthers()
    {
        HideParts(Model.RoomIdentity.GameMode);
        BindSubViewModel(model => model.Timer, viewModel => viewModel.Timer);
        BindSubViewModel(model => model.CoopTeamScore, viewModel => viewModel.CoopTeamScore);
        BindSubViewModel(model => model.LamaTeamScore, viewModel => viewModel.LamaTeamScore);
        Players.Bind(Model.Players);
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        // Counterpart of the Bind call in BindOthers.
        Players.Unbind();
    }

    private void HideParts(GameModeCode mode)
    {
        // 4095 is the sum of all twelve bits, so no named part stays. 3559 is 4095 - 512 - 16 - 8,
        // so only RageMode, AttackStick and MovementStick stay. The other modes hide at least the
        // team score that they don't use.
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
}
