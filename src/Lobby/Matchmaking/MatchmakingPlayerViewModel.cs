/*
 * Turns one queue slot into what its card displays: name or loader, figure, level, boosters,
 * badges and sticker. Most values are read straight from the model, while those that need loading,
 * localizing or animating are updated through subscriptions made in OnInitialize. These belong to
 * the model's CompositeDisposable and so live as long as the slot. The level stays hidden behind a
 * question mark until the queue's view model calls PlayLevelAnimation.
 */
using System.Globalization;
using System.Numerics;
using Client.Profile.Badges;
using Client.Skeletons;
using Client.Themes;
using Client.Widgets;
using Core.Coroutines;
using Game.Client.Vellum.GameViewEvents.Screens;
using Lobby.Matchmaking;
using Screens.Skeletons;
using Screens.Widgets.Tweens;

namespace Game.Client.Vellum.UI.ViewModels.Matchmaking;

/// <summary>The card of a player in the queue, or of a free slot.</summary>
public sealed partial class MatchmakingPlayerViewModel(
    ILocalizer localizer,
    ICoroutineManager coroutineManager,
    ISkeltaSkeletonManager skeletons,
    ITweenManager tweenManager,
    ITextEffectConfigs textEffects,
    MatchmakingPlayerModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log) : ViewModelWithSubViewModelBase<MatchmakingPlayerModel, MatchmakingPlayerViewModel>(model, subViewModelFactory, log)
{
    private const float LevelAnimationSeconds = 0.25f;

    private readonly StickerBubble _sticker = new(skeletons, coroutineManager, log);
    /// <summary>
    /// Created in OnInitialize, before the model is followed, because UpdatePlayer uses it without
    /// a null check.
    /// </summary>
    private PlayerFigure? _figure;
    /// <summary>
    /// Built once in OnInitialize and played on request.
    /// </summary>
    private ITweenChain? _levelAnimation;

    [Observable] public partial string Name { get; private set; } = "";

    /// <summary>The visible part of the card: the player, or a loading animation.</summary>
    [Observable] public partial string PlayerItemGroups { get; private set; } = "";

    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    [Observable] public partial ISkeltaSkeletonBuilderResult? StickerSkeltaSkeletonBuilderResult { get; private set; }

    [Observable] public partial bool StickerShown { get; private set; }

    /// <summary>
    /// Stays "?" until the level animation runs and writes the real level.
    /// </summary>
    [Observable] public partial string LevelValue { get; private set; } = "?";

    [Observable] public partial float LevelAlpha { get; private set; } = 1f;

    [Observable] public partial Vector3 LevelScale { get; private set; } = Vector3.One;

    [Observable] public partial string? PerkSlotIcon { get; private set; }

    [Observable] public partial UserBadgesSubViewModel? UserBadges { get; private set; }

    public bool IsCurrent => Model.IsCurrent;

    public bool IsOnOwnSide => Model.IsOnOwnSide;

    /// <summary>Mirrored for the other team, so that both teams face each other.</summary>
    public Vector3 FigureScale => Model.LooksLeft ? new(-1f, 1f, 1f) : Vector3.One;

    public int SiblingIndex => Model.SortIndex;

    public string PlayerAnimationName => Model.PlayerAnimationName;

    /// <summary>
    /// An id of 0, which Clear sets, means no pedestal and gives no texture.
    /// </summary>
    public string? PedestalImageTexture => Model.PedestalId == 0 ? null : PlayerPictures.GetPedestal(Model.PedestalId);

    public string StickerSkinName => Model.StickerSkinName;

    public string StickerAnimationName => Model.StickerAnimationName;

    /// <summary>
    /// Lists the states that apply: both names if the player has both kinds of booster, and an
    /// empty array for none.
    /// </summary>
    public string[] BoosterStates =>
        [.. Get(Model.HasInsuranceBooster, "Insurance-State"), .. Get(Model.HasPercentBooster, "Percent-State")];

    public string PercentBoosterLabel => $"x{Model.BattleBoosterPercentValue.ToString(CultureInfo.InvariantCulture)}";

    public ITextEffectTheme? PlayerNameTheme => textEffects.GetNameTheme(Model.IsVipPassActive);

    public bool IsVipPassActive => Model.IsVipPassActive;

    /// <summary>
    /// Does nothing before initialization or after disposal, when there is no animation.
    /// </summary>
    public void PlayLevelAnimation() => _levelAnimation?.Play();

    protected override void OnInitialize()
    {
        base.OnInitialize();
        _figure = new PlayerFigure(skeletons, Log, result => PlayerSkeltaSkeletonBuilderResult = result);
        BindSubViewModel(model => model.UserBadges, viewModel => viewModel.UserBadges);
        _sticker.Load(Model.CompositeDisposable, result => StickerSkeltaSkeletonBuilderResult = result);
        // Drops a flag left on the model before it is followed below, so that the card does not
        // open with an old sticker.
        Model.StickerShown = false;
        // The steps run in parallel: the level appears while it fades in and shrinks from five
        // times its size to normal. The level is read when the chain plays, not when it is built,
        // so it is that of the player then in the slot.
        _levelAnimation = tweenManager.BuildTweenChain()
            .TweenAction(static () => new GameViewEventMatchmakingCharacterLevel().Publish())
            .TweenAction(() => LevelValue = Model.Level.ToString(CultureInfo.InvariantCulture))
            .Float(0f, 1f, LevelAnimationSeconds, alpha => LevelAlpha = alpha, Ease.EaseOutQuint)
            .Vector3(new Vector3(5f), Vector3.One, LevelAnimationSeconds, scale => LevelScale = scale, Ease.EaseOutBack)
            .Parallel();

        var owner = Model.CompositeDisposable;
        // Name and placeholder state change one after the other, and a free slot can be renumbered
        // without changing its state. Following both makes the last update see the final pair.
        owner.Follow(Model, model => model.Name, _ => UpdateName());
        owner.Follow(Model, model => model.IsPlaceholder, _ => UpdateName());
        owner.Follow(Model, model => model.PlayerDescriptor, UpdatePlayer);
        owner.Follow(Model, model => model.StickerShown, UpdateStickerShown);
        // Keeps the icon until there is a new one.
        owner.Follow(Model, model => model.PerkSlotIconName, icon => PerkSlotIcon = string.IsNullOrEmpty(icon) ? PerkSlotIcon : icon);
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        _levelAnimation?.Dispose();
        _levelAnimation = null;
        // Removes the figure through the same path as a slot that becomes free.
        UpdatePlayer(null);
        StickerSkeltaSkeletonBuilderResult = null;
        _sticker.Dispose();
    }

    private static string[] Get(bool isThere, string state) => isThere ? [state] : [];

    private void UpdateName()
    {
        PlayerItemGroups = Model.IsPlaceholder ? "Loader" : "PlayerInfo";
        // Only the text of a free slot contains a key to localize; a player's name is shown as it
        // is.
        Name = Model.IsPlaceholder ? localizer.Localize(Model.Name) : Model.Name;
    }

    private void UpdatePlayer(PlayerDescriptor? player)
    {
        // Takes the old figure off the card first, so that it does not remain while another is
        // prepared or when there is no player.
        PlayerSkeltaSkeletonBuilderResult = null;
        _figure!.Show(player);
    }

    private void UpdateStickerShown(bool isShown)
    {
        StickerShown = isShown;
        // The callback resets the flag on the model, not here. The change comes back through the
        // subscription as false, and the own player can then send the next sticker.
        _sticker.SetShown(isShown, () => Model.StickerShown = false);
    }
}
