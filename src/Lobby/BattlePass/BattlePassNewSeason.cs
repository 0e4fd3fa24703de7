/*
 * Presents up to three main rewards of the current season in a popup that can lead on to the
 * season's own screen. BattlePassNewSeasonModel reads the season from the room's battle pass
 * context and fills three slots with sub-models, and its view model binds a sub-view model to each
 * slot. A slot shows its reward as a skeleton figure, a pedestal sprite or a template instance.
 * GetFigure decides on the first, and the template is the fallback when neither of the others
 * applies.
 */
using Client.Events.Analytics;
using Client.Rewards;
using Client.Skeletons;
using Core.Time;
using Engine;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.BattlePass;
using Screens.Formatting;
using Screens.Skeletons;

namespace Lobby.BattlePass;

/// <summary>The main rewards of a new season.</summary>
public sealed partial class BattlePassNewSeasonModel(IRoomController roomController, ISubModelFactory subModelFactory, ILogger log)
    : ModelWithSubModelBase<BattlePassNewSeasonModel>(subModelFactory, log)
{
    /// <summary>The earliest main reward, which is shown in the middle.</summary>
    [Observable] public partial GreatPresentSubModel? First { get; private set; }

    [Observable] public partial GreatPresentSubModel? Second { get; private set; }

    [Observable] public partial GreatPresentSubModel? Third { get; private set; }

    /// <summary>The season's screen, if the player has opened it from here.</summary>
    public BattlePassScreenModel? OpenedSeason { get; set; }

    protected override void OnInitialize()
    {
        // Without a room, a context or a definition of the season, the three slots stay null and
        // no analytics event is sent.
        if (roomController.Room?.RequestContext<IBattlePassContext>() is not { CurrentSeasonDef: { } season } context)
            return;
        // The position is taken before filtering, so each main reward keeps its place among all
        // tiers: main rewards at positions 4 and 9 become levels 5 and 10.
        var levels = season.Tiers.Index().Where(static tier => tier.Item.IsMainReward).ToArray();
        First = Create(0);
        Second = Create(1);
        Third = Create(2);
        // The count goes through this season's tiers because TiersStates may still hold those of
        // earlier seasons.
        new GameViewEventBattlePassNewSeasonPopupAppear(
            season.Id, season.GetDaysFromStart(), season.Tiers.Count(tier => context.TiersStates.ContainsKey(tier.Id))).Publish();

        GreatPresentSubModel? Create(int index)
        {
            // With two main rewards, Create(2) ends here and Third stays null.
            if (levels.Length <= index)
                return null;
            var present = CreateSubModel<GreatPresentSubModel>();
            CompositeDisposable.Add(present);
            present.InitializeFromData(levels[index].Item, levels[index].Index + 1);
            return present;
        }
    }
}

public sealed partial class BattlePassNewSeasonViewModel(
    ITopControlsController topControls,
    IUIManager uiManager,
    BattlePassNewSeasonModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log) : ViewModelWithSubViewModelBase<BattlePassNewSeasonModel, BattlePassNewSeasonViewModel>(model, subViewModelFactory, log)
{
    [Observable] public partial GreatPresentSubViewModel? First { get; private set; }

    [Observable] public partial GreatPresentSubViewModel? Second { get; private set; }

    [Observable] public partial GreatPresentSubViewModel? Third { get; private set; }

    /// <summary>Replaces this screen by that of the season.</summary>
    public void LookClickHandler()
    {
        // The opened model is stored before closing, so code that holds this popup's model can go
        // on with that screen. It stays null after a plain close.
        Model.OpenedSeason = uiManager.ShowView<BattlePassViewModel, BattlePassScreenModel>();
        CloseScreen();
    }

    public void CloseClickHandler() => CloseScreen();

    protected override void OnInitialize()
    {
        base.OnInitialize();
        BindSubViewModel(model => model.First, viewModel => viewModel.First);
        BindSubViewModel(model => model.Second, viewModel => viewModel.Second);
        BindSubViewModel(model => model.Third, viewModel => viewModel.Third);
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.None);
    }
}

/// <summary>A main reward of the season.</summary>
public sealed partial class GreatPresentSubModel(IStuffExtractorService stuffs, ILogger log) : SubModelBase<GreatPresentSubModel>(log)
{
    /// <summary>Counted from 1.</summary>
    [Observable] public partial int Level { get; private set; }

    [Observable] public partial StuffData? Present { get; private set; }

    /// <summary>
    /// The paid reward is preferred, and the free one is used only if the tier has no paid reward.
    /// </summary>
    public void InitializeFromData(BattlePassTier tier, int level)
    {
        ArgumentNullException.ThrowIfNull(tier);
        (Level, Present) = (level, stuffs.GetData(tier.PaidReward ?? tier.FreeReward));
    }
}

/// <summary>Shows characters and skins as figures, and other rewards as pictures.</summary>
public sealed partial class GreatPresentSubViewModel(
    ISkeltaSkeletonManager skeletons, IStuffTemplateProcessor templates, ILocalizer localizer, GreatPresentSubModel model, ILogger log)
    : SubViewModelBase<GreatPresentSubModel, GreatPresentSubViewModel>(model, log)
{
    /// <summary>
    /// Set in OnInitialize before Present is followed, because Show dereferences it.
    /// </summary>
    private PlayerFigure? _figure;

    public string LevelLabel => Model.Level.ToStringInvariant();

    public string NameLabel => localizer.Localize(Model.Present?.LabelLocalizationKey);

    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    [Observable] public partial SceneObject? StuffTemplateInstance { get; private set; }

    /// <summary>The sprite of the pedestal, or null if the reward isn't one. A pedestal needs no other picture.</summary>
    public string? PedestalSprite => Model.Present is { Type: ClientStuffType.InventoryPedestal } pedestal
        ? PlayerPictures.GetPedestal(pedestal.Data.GetValueOrDefault("Id") as int? ?? 0)
        : null;

    protected override void OnInitialize()
    {
        _figure = new PlayerFigure(skeletons, Log, figure => PlayerSkeltaSkeletonBuilderResult = figure);
        Model.CompositeDisposable.Follow(Model, model => model.Present, Show);
    }

    /// <summary>
    /// Passing null clears the figure and gives up the template, whatever Model.Present still
    /// holds.
    /// </summary>
    protected override void OnDispose() => Show(null);

    private void Show(StuffData? present)
    {
        var figure = present.GetFigure();
        // The old result goes first, so it doesn't linger until the callback delivers the next
        // figure, or for good if there is none.
        PlayerSkeltaSkeletonBuilderResult = null;
        _figure!.Show(figure);
        // A template is wanted only if there is neither a figure nor a pedestal. Otherwise null is
        // passed, so that none is shown beside them.
        StuffTemplateInstance = templates.Replace(
            StuffTemplateInstance, StuffContextType.Common, figure is null && PedestalSprite is null ? present : null);
    }
}

internal static class GreatPresents
{
    /// <summary>Returns the figure of a character or skin, or null for other rewards.</summary>
    public static PlayerDescriptor? GetFigure(this StuffData? present)
    {
        // A missing reward, a missing entry or one that isn't an int all give 0.
        var id = present?.Data.GetValueOrDefault("Id") as int? ?? 0;
        // A character is shown in its default skin, while the id of a skin reward is used
        // directly. Anything else gives 0.
        var skin = present?.Type switch
        {
            ClientStuffType.Character => BaseDataFacade.Instance.CharacterDefs.GetValueOrDefault(id)?.DefaultItems.Skin ?? 0,
            ClientStuffType.InventorySkin => id,
            _ => 0,
        };
        // Since 0 is looked up like any other id, the null result for other rewards relies on no
        // skin being defined under 0.
        return BaseDataFacade.Instance.InventoryModel.CharacterSkinDefs.TryGetValue(skin, out var skinDef) ? PlayerDescriptor.FromSkin(skinDef) : null;
    }

    /// <summary>Returns the number of full days since the season began, for analytics.</summary>
    public static int GetDaysFromStart(this BattlePassSeasonDef season) => (int)(PreciseDateTime.Now - season.StartedAt).TotalDays;
}
