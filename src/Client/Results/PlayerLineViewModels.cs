/*
 * Turns the participants of a finished match into bindable lines for the result screens. The base
 * class shows the character and follows the model's descriptor, but leaves scale, animation and
 * the visibility of the reputation to its subclasses. These call the base OnInitialize first and
 * then subscribe to the two model values that decide the look: place or victory, and whether the
 * line belongs to the current player. One handler derives the dependent properties from that pair,
 * so they stay consistent with each other. The subscriptions are handed to the model's
 * CompositeDisposable and therefore end with it, not with the view model.
 */
using System.Numerics;
using Client.Profile.Badges;
using Client.Rewards;
using Client.Skeletons;
using Client.Themes;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Rx;
using Game.Common.Definitions.Enums;
using Microsoft.Extensions.Logging;
using Screens.Formatting;
using Screens.Skeletons;

namespace Client.Results;

/// <summary>A participant on the result screens: the character on its pedestal, with what the player has achieved.</summary>
public abstract partial class BaseMatchResultsPlayerViewModel<TModel, TViewModel>(
    TModel model, ISkeltaSkeletonManager skeletons, ISubViewModelFactory subViewModelFactory, ILogger log)
    : ViewModelWithSubViewModelBase<TModel, TViewModel>(model, subViewModelFactory, log), IStandingPlayer
    where TModel : BaseMatchResultsPlayerModel<TModel>
    where TViewModel : BaseMatchResultsPlayerViewModel<TModel, TViewModel>, IViewModel<TViewModel, TModel>
{
    protected const float WinnerScale = 1f;
    protected const float OtherScale = 0.8f;

    /// <summary>
    /// Created in OnInitialize, so it is still null if the view model is disposed without having
    /// been initialized. OnDispose allows for that.
    /// </summary>
    private PlayerFigure? _figure;

    public string Name => Model.Name;

    public bool IsCurrent => Model.IsCurrent;

    public string LevelValue => Model.Level.ToStringInvariant("D");

    [Observable] public partial string PlaceValue { get; protected set; } = "";

    /// <summary>
    /// The format has separate sections for positive, negative and zero values: 5 becomes "+5", -3
    /// becomes "-3" and 0 becomes "0" without a sign.
    /// </summary>
    public string ReputationValue =>
        $"{Model.ReputationCount.ToStringInvariant("+#;-#;0")} <size=50><sprite=\"CommonFontIcons\" name=\"Icons-Reputation\"></size>";

    [Observable] public partial bool IsReputationGroupEnable { get; protected set; }

    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    /// <summary>
    /// Has no initial value of its own, so it is the zero vector until the handler of a subclass
    /// sets it.
    /// </summary>
    [Observable] public partial Vector3 Scale { get; protected set; }

    [Observable] public partial string PlayerAnimationName { get; protected set; } = "";

    public string? PedestalImageTexture => PlayerPictures.FindPedestal(Model.PedestalId, Log);

    [Observable] public partial UserBadgesSubViewModel? UserBadges { get; protected set; }

    protected override void OnInitialize()
    {
        // Has to exist before Follow is called below, because _figure.Show is bound to this
        // instance. The callback passes each finished figure on to the observable property.
        _figure = new PlayerFigure(skeletons, Log, figure => PlayerSkeltaSkeletonBuilderResult = figure);
        BindSubViewModel(model => model.UserBadges, viewModel => viewModel.UserBadges);
        Model.CompositeDisposable.Follow(Model, model => model.PlayerDescriptor, _figure.Show);
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        // The property is emptied before Show(null), so the view model no longer exposes the
        // skeleton when the figure is told to show nothing.
        PlayerSkeltaSkeletonBuilderResult = null;
        _figure?.Show(null);
    }
}

public sealed partial class MatchResultsPlayerViewModel(
    ITextEffectConfigs textEffects,
    MatchResultsPlayerModel model,
    ISkeltaSkeletonManager skeletons,
    ISubViewModelFactory subViewModelFactory,
    ILogger log)
    : BaseMatchResultsPlayerViewModel<MatchResultsPlayerModel, MatchResultsPlayerViewModel>(model, skeletons, subViewModelFactory, log)
{
    public string KroblesCountValue =>
        $"<size=40><sprite=\"CommonFontIcons\" name=\"Icons-{ResourceType.Krobles.CurrencyIconName()}\"></size> {Model.KroblesCount.ToStringInvariant("D")}";

    public int KroblesCount => Model.KroblesCount;

    public bool IsFirstPlace => Model.Place == 1;

    /// <summary>The kind of the line: <c>FirstPlayer</c>, <c>CurrentPlayer</c> or <c>OtherPlayer</c>.</summary>
    [Observable] public partial string PlaceGroupName { get; private set; } = "";

    public ITextEffectTheme? PlayerNameTheme => textEffects.GetNameTheme(Model.IsVipPassActive, Model.Place == 1);

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // StartWith delivers the present pair on subscribing, so the derived properties are filled
        // without waiting for the first change.
        Model.WhenAny(model => model.Place, model => model.IsCurrent)
            .StartWith((Model.Place, Model.IsCurrent))
            .Subscribe(((int Place, bool IsCurrent) player) => UpdatePlaceAndIsCurrent(player.Place, player.IsCurrent))
            .AddTo(Model.CompositeDisposable);
    }

    /// <summary>
    /// For place 3 and the current player this gives "CurrentPlayer", a visible reputation, the
    /// animation "3rd", the text "3" and the scale 0.8. For place 1 it gives "FirstPlayer", a
    /// hidden reputation, "1st", "1" and the scale 1, whoever the player is.
    /// </summary>
    private void UpdatePlaceAndIsCurrent(int place, bool isCurrent)
    {
        // First place is tested before the current player, so a current player who has won is
        // shown as "FirstPlayer".
        PlaceGroupName = place == 1 ? "FirstPlayer" : isCurrent ? "CurrentPlayer" : "OtherPlayer";
        // The title above the winner already contains the winner's reputation.
        IsReputationGroupEnable = place != 1 && isCurrent;
        PlayerAnimationName = AnimationsByPlaces.Get(place);
        PlaceValue = place.ToStringInvariant("D");
        Scale = Vector3.One * (place == 1 ? WinnerScale : OtherScale);
    }
}

/// <summary>A participant of a match with teams.</summary>
public abstract partial class TeamResultsPlayerViewModel<TModel, TViewModel>(
    ITextEffectConfigs textEffects, TModel model, ISkeltaSkeletonManager skeletons, ISubViewModelFactory subViewModelFactory, ILogger log)
    : BaseMatchResultsPlayerViewModel<TModel, TViewModel>(model, skeletons, subViewModelFactory, log), ITeamPlayer
    where TModel : TeamResultsPlayerModel<TModel>
    where TViewModel : TeamResultsPlayerViewModel<TModel, TViewModel>, IViewModel<TViewModel, TModel>
{
    /// <summary>
    /// Follows the victory of the team instead of a place, so several lines can be first at once.
    /// </summary>
    public bool IsFirstPlace => Model.IsWinner;

    public ITextEffectTheme? PlayerNameTheme => textEffects.GetNameTheme(Model.IsVipPassActive, Model.IsWinner);

    protected override void OnInitialize()
    {
        base.OnInitialize();
        Model.WhenAny(model => model.IsWinner, model => model.IsCurrent)
            .StartWith((Model.IsWinner, Model.IsCurrent))
            .Subscribe(UpdatePlaceAndIsCurrent)
            .AddTo(Model.CompositeDisposable);
    }

    /// <summary>
    /// Unlike in a match without teams, a current player who has won keeps the reputation visible.
    /// PlaceValue is left untouched here.
    /// </summary>
    private void UpdatePlaceAndIsCurrent((bool IsWinner, bool IsCurrent) player)
    {
        IsReputationGroupEnable = player.IsCurrent;
        // There are only two outcomes, mapped to the ends of the table: winners get "1st", the
        // others "4th".
        PlayerAnimationName = AnimationsByPlaces.Get(player.IsWinner ? 1 : 4);
        Scale = Vector3.One * (player.IsWinner ? WinnerScale : OtherScale);
    }
}

/// <summary>
/// Adds no behaviour. It only fixes the type parameters, so that the inherited handlers work on the
/// model of this mode.
/// </summary>
public sealed class CoopMatchResultsPlayerViewModel(
    ITextEffectConfigs textEffects,
    CoopMatchResultsPlayerModel model,
    ISkeltaSkeletonManager skeletons,
    ISubViewModelFactory subViewModelFactory,
    ILogger log)
    : TeamResultsPlayerViewModel<CoopMatchResultsPlayerModel, CoopMatchResultsPlayerViewModel>(textEffects, model, skeletons, subViewModelFactory, log);

public sealed class LamaMatchResultsPlayerViewModel(
    ITextEffectConfigs textEffects,
    LamaMatchResultsPlayerModel model,
    ISkeltaSkeletonManager skeletons,
    ISubViewModelFactory subViewModelFactory,
    ILogger log)
    : TeamResultsPlayerViewModel<LamaMatchResultsPlayerModel, LamaMatchResultsPlayerViewModel>(textEffects, model, skeletons, subViewModelFactory, log);

/// <summary>The animations of characters on their pedestals, by place.</summary>
internal static class AnimationsByPlaces
{
    private static readonly string[] Names = ["1st", "2nd", "3rd", "4th"];

    /// <summary>
    /// Places count from 1 and the array from 0, so place 2 reads index 1 and gives "2nd". Places
    /// outside 1 to 4, such as 0 or 5, give "idle" instead of an exception.
    /// </summary>
    public static string Get(int place) => place >= 1 && place <= Names.Length ? Names[place - 1] : "idle";
}
