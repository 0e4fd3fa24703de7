/*
 * Drives the screen shown while the current player waits to respawn. The model's OnInitialize
 * creates the badges, fills the ranking for the modes that show one and follows the respawn timer;
 * only after that can InitFromProfile store who the killer was. The view-model follows the mode,
 * the perk icon and the descriptor, and turns them into labels, sprites and the killer's figure.
 * The figure and its pedestal arrive through callbacks and are released by UnloadFigure, which
 * runs before each new figure and on disposal.
 */
using System.Numerics;
using Client.App;
using Client.Hud.Main;
using Client.Profile;
using Client.Profile.Badges;
using Client.Skeletons;
using Core.Client.UI;
using Core.Client.Vellum;
using Core.Client.Vellum.UI;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Engine.Graphics;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Definitions.Models.GameModes;
using Microsoft.Extensions.Logging;
using Screens.Formatting;
using Screens.Resources;
using Screens.Skeletons;

namespace Client.Hud.Overlays;

public enum HatredMode
{
    /// <summary>
    /// The value until InitFromProfile runs. The view-model gives it the same label as a death by a
    /// zombie.
    /// </summary>
    None = 0,
    KilledByPlayer = 1,
    KilledByZombie = 2,
}

/// <summary>The screen after the current player's death: the killer, the killer's reward, and the time until the respawn.</summary>
public sealed partial class MainHUDHatredModel(
    IRxZaridoroFacade rxZaridoroFacade,
    IRoomIdentity roomIdentity,
    ModelCollection<MainHUDPlayerModel> players,
    ISubModelFactory subModelFactory,
    ILogger log)
    : ModelWithSubModelBase<MainHUDHatredModel>(subModelFactory, log)
{
    [Observable] public partial HatredMode Mode { get; private set; }

    [Observable] public partial PlayerDescriptor? PlayerDescriptor { get; private set; }

    [Observable] public partial string? PlayerName { get; private set; }

    [Observable] public partial string? PerkIconName { get; private set; }

    /// <summary>The time until the respawn in whole seconds.</summary>
    [Observable] public partial float RespawnTimer { get; private set; }

    /// <summary>The initial value of <see cref="RespawnTimer"/>.</summary>
    [Observable] public partial float LongestRespawnTimer { get; private set; }

    [Observable] public partial int AchievedKroblePoints { get; private set; }

    [Observable] public partial int PedestalId { get; private set; }

    [Observable] public partial bool IsFlagRewards { get; private set; }

    /// <summary>Whether the player keeps krobles that don't count until the respawn. Only in matches for the flag.</summary>
    [Observable] public partial bool HasWaitingKrobles { get; private set; }

    [Observable] public partial UserBadgesSubModel? UserBadges { get; private set; }

    /// <summary>The ranking of the players. Only filled in battles for krobles and in the first two matches of new players.</summary>
    public ModelCollection<MainHUDPlayerModel> Players { get; } = players;

    /// <param name="killerPlayerId">The net id of the killer, or 255 for nobody.</param>
    /// <param name="perkIconName">The icon of the perk that led to the death, or null.</param>
    /// <param name="scores">The reward of the killer.</param>
    public void InitFromProfile(byte killerPlayerId, string? perkIconName, int scores)
    {
        // Any id without a profile counts as a zombie, not just 255. The name then becomes empty,
        // the pedestal 0, and the descriptor and badges null.
        var profile = rxZaridoroFacade.GetProfile(killerPlayerId);
        Mode = profile is null ? HatredMode.KilledByZombie : HatredMode.KilledByPlayer;
        // Set before the descriptor, whose change makes the view-model load the figure and the pedestal.
        PedestalId = profile?.PedestalId ?? 0;
        PlayerDescriptor = profile?.PlayerDescriptor;
        PlayerName = profile?.Name ?? "";
        PerkIconName = perkIconName;
        AchievedKroblePoints = scores;
        // UserBadges is created in OnInitialize, so calling this method earlier fails here with a
        // NullReferenceException.
        UserBadges!.Show(profile?.UserBadges);
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        UserBadges = CreateSubModel<UserBadgesSubModel>().AddTo(CompositeDisposable);
        IsFlagRewards = roomIdentity.GameMode == GameModeCode.FlagCapture;
        if (roomIdentity.GameMode is GameModeCode.BattleNewbieLocation0 or GameModeCode.BattleNewbieLocation1
            or GameModeCode.BattleForKrobles or GameModeCode.BattleForKroblesHardcore)
        {
            var ranking = new PlayerRanking(Players);
            ranking.UpdatePlayers(rxZaridoroFacade, CompositeDisposable);
            // Sorted at once, since the player reads the list now, not after the next score.
            ranking.ReorderPlayersByScores();
        }
        // Needs an existing current player: the facade throws if there is none, and the lines
        // below use the mirror without a null check.
        var currentPlayer = rxZaridoroFacade.GetCurrentPlayer()!;
        // Read once, so krobles that change while the screen is open don't alter it. A player
        // without an entity has none waiting.
        HasWaitingKrobles = IsFlagRewards && currentPlayer.Entity is { Krobles: > 0 };
        CompositeDisposable.Follow(currentPlayer, player => player.RespawnTimerProgress, UpdateRespawnTimerAmount);
    }

    protected override void OnDispose()
    {
        Players.Clear();
        base.OnDispose();
    }

    private void UpdateRespawnTimerAmount(float respawnTimerAmount)
    {
        // Raised before RespawnTimer is set, so the share computed from both doesn't go above 1.
        // Values of 5, 4 and 3 keep the longest at 5 and give shares of 1, 0.8 and 0.6.
        LongestRespawnTimer = Math.Max(LongestRespawnTimer, respawnTimerAmount);
        RespawnTimer = respawnTimerAmount;
    }
}

public sealed partial class MainHUDHatredViewModel(
    ISkeltaSkeletonManager skeletonManager,
    IResourcesLocator resources,
    ILocalizer localizer,
    IAtlasProvider atlasProvider,
    ViewModelCollection<MainHUDPlayerViewModel, MainHUDPlayerModel> players,
    MainHUDHatredModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log)
    : ViewModelWithSubViewModelBase<MainHUDHatredModel, MainHUDHatredViewModel>(model, subViewModelFactory, log)
{
    private const string KroblesRewardsGroupName = "Kroble-Img";
    private const string FlagRewardsGroupName = "FlagReward-Img";
    private const float PedestalScale = 0.73f;
    private const int PedestalsPerKind = 1000;

    /// <summary>
    /// Kept apart from Model.CompositeDisposable, so that UnloadFigure can drop a pending atlas
    /// request without ending the subscriptions held there.
    /// </summary>
    private ICompositeDisposable _pedestalRequest = null!;

    public ViewModelCollection<MainHUDPlayerViewModel, MainHUDPlayerModel> Players { get; } = players;

    public string PlayerAnimationName => "hate";

    [Observable] public partial string IconState { get; private set; } = "";

    [Observable] public partial bool IsKilledByPlayer { get; private set; }

    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkelta { get; private set; }

    [Observable] public partial Sprite? PerkIcon { get; private set; }

    [Observable] public partial Sprite? PedestalIcon { get; private set; }

    [Observable] public partial Vector2 PedestalIconSize { get; private set; }

    public string EnemyName => Model.PlayerName ?? "";

    public string KroblePointsLabel => "+" + Model.AchievedKroblePoints.ToStringInvariant();

    public bool IsRewarded => Model.AchievedKroblePoints > 0;

    [Observable] public partial string TimerLabel { get; private set; } = "";

    public string TimerValueLabel => Model.RespawnTimer.ToStringInvariant();

    /// <summary>The share of the waiting time that is left, from 0 to 1.</summary>
    public float TimerShare => Model.LongestRespawnTimer > 0f ? Model.RespawnTimer / Model.LongestRespawnTimer : 0f;

    public bool HasWaitingKrobles => Model.HasWaitingKrobles;

    public string RewardedTypeName => Model.IsFlagRewards ? FlagRewardsGroupName : KroblesRewardsGroupName;

    [Observable] public partial UserBadgesSubViewModel? UserBadges { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // Has to exist before the descriptor is followed below, since UpdateFigure starts with
        // UnloadFigure, which clears it.
        _pedestalRequest = RxExtensions.CreateCompositeDisposable();
        BindSubViewModel(model => model.UserBadges, viewModel => viewModel.UserBadges);
        Players.Bind(Model.Players);
        Model.CompositeDisposable.Follow(Model, model => model.Mode, UpdateMode);
        Model.CompositeDisposable.Follow(Model, model => model.PerkIconName, UpdateIcon);
        Model.CompositeDisposable.Follow(Model, model => model.PlayerDescriptor, UpdateFigure);
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        Players.Unbind();
        UnloadFigure();
        _pedestalRequest.Dispose();
    }

    private void UpdateMode(HatredMode mode)
    {
        // Set first, because the label below is chosen by it. Every mode but KilledByPlayer gets
        // the zombie label.
        IsKilledByPlayer = mode == HatredMode.KilledByPlayer;
        TimerLabel = localizer.Localize(
            IsKilledByPlayer ? "HATRED_SCREEN_PROGRESS_BAR_LABEL_ENEMY" : "HATRED_SCREEN_PROGRESS_BAR_LABEL_ZOMBIE");
    }

    private void UpdateIcon(string? name)
    {
        // The state depends on the name alone and is set before the atlas arrives. A death without
        // a perk requests nothing.
        IconState = string.IsNullOrEmpty(name) ? "ZombieState" : "PerkState";
        if (string.IsNullOrEmpty(name))
            return;
        // Turns the name of an assist icon into that of the enabled one, such as shield_assist
        // into shield_enabled. Names without _assist stay as they are.
        var enabled = name.Replace("_assist", "_enabled", StringComparison.Ordinal);
        resources.Request<SpriteAtlasAsset>(atlasProvider.CommonPvPAtlas, Model.CompositeDisposable)
            .OnSuccess((SpriteAtlasAsset atlas) =>
            {
                PerkIcon = atlas.GetSpriteSafe(enabled, out var icon) ? icon : null;
                resources.Free(atlasProvider.CommonPvPAtlas);
            })
            .Start();
    }

    private void UpdateFigure(PlayerDescriptor? descriptor)
    {
        // Runs even for a null descriptor, so that the previous figure disappears when there is no
        // new one.
        UnloadFigure();
        if (descriptor is null)
            return;
        var notifier = skeletonManager.GetNotifier(Model.CompositeDisposable)
            .OnSuccess((ISkeltaSkeletonBuilderResult result) => PlayerSkelta = result)
            .OnFail(() => Log.Error("Unable to create skelta"));
        skeletonManager.Create(PlayerSkeltaSkeletonDescriptor.FromDescription(descriptor, SkeltaSkeletonType.Front, true), notifier);
        // The atlas isn't freed as soon as the sprite is found, because the pedestal on display
        // comes from it. UnloadFigure frees it when the pedestal goes.
        resources.Request<SpriteAtlasAsset>(atlasProvider.PedestalsAtlas, _pedestalRequest)
            .OnSuccess((SpriteAtlasAsset atlas) => ShowPedestal(atlas))
            .Start();
    }

    private void ShowPedestal(SpriteAtlasAsset atlas)
    {
        // Only the remainder picks the sprite, so the ids 7, 1007 and 2007 all use pedestal_7.
        if (!atlas.GetSpriteSafe($"pedestal_{Model.PedestalId % PedestalsPerKind}", out var pedestal))
        {
            // PedestalIcon is still null here, so UnloadFigure wouldn't free the atlas later.
            resources.Free(atlasProvider.PedestalsAtlas);
            return;
        }
        PedestalIcon = pedestal;
        PedestalIconSize = pedestal.Rect.Size * PedestalScale;
    }

    private void UnloadFigure()
    {
        // Drops a request that is still running, so its pedestal doesn't appear after the figure
        // is gone.
        _pedestalRequest.Clear();
        if (PlayerSkelta is { } figure)
        {
            // The descriptor is taken from the loaded figure, because Model.PlayerDescriptor
            // already holds the next one when this runs on a change.
            skeletonManager.Release(figure.Descriptor);
            figure.Dispose();
            PlayerSkelta = null;
        }
        // A set icon is the sign that the atlas is still held. It is cleared together with the
        // release, so a second call doesn't free the atlas twice.
        if (PedestalIcon is null)
            return;
        PedestalIcon = null;
        resources.Free(atlasProvider.PedestalsAtlas);
    }
}
