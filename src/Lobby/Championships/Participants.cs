/*
 * Holds the rows of the championship rankings: the running one, the one for changes of place, and
 * the results. Each ranking has a model and a view model that derive from shared generic bases.
 * InitializeFromData fills a model from the server's entry and the league, and the view model
 * derives texts, colours and sizes from it. For the running championship, Compare then relates a
 * row to the own player's entry, which yields the labels for the neighbours ahead and behind. A
 * click on such a row opens the own profile or requests that of the other player.
 */
using System.ComponentModel;
using System.Globalization;
using System.Numerics;
using Client.Profile.Badges;
using Client.Skeletons;
using Core.Client.Vellum.UI.Extensions;
using Engine.Graphics;
using Game.Common.Entities.Champ;
using Game.Common.Entities.Profile;
using Lobby.Profile;
using Screens.Formatting;

namespace Lobby.Championships;

/// <summary>A player in a ranking. The own row follows the profile, since the server's list may be older.</summary>
public abstract partial class ParticipantModelBase<TSelf>(IUserProfileController profile, ISubModelFactory subModelFactory, ILogger log)
    : ModelWithSubModelBase<TSelf>(subModelFactory, log)
    where TSelf : class, IModel<TSelf>
{
    /// <summary>
    /// Null until OnInitialize has created it.
    /// </summary>
    [Observable] public partial UserBadgesSubModel? UserBadges { get; private set; }

    /// <summary>Whether the player has enough krobles to be ranked.</summary>
    [Observable] public partial bool IsQualified { get; private set; }

    /// <summary>
    /// Decides in InitializeFromData where name, badges, avatar and country come from, and gives
    /// the row its own colours.
    /// </summary>
    [Observable] public partial bool IsSelf { get; private set; }

    /// <summary>Counted from 0.</summary>
    [Observable] public partial int Place { get; set; }

    [Observable] public partial int Krobles { get; private set; }

    /// <summary>
    /// The league's score threshold, kept beside the score so that rows can show progress and
    /// Compare can check the own player.
    /// </summary>
    [Observable] public partial int RequireKrobles { get; private set; }

    /// <summary>Whether nobody is relegated from the league.</summary>
    [Observable] public partial bool IsLeagueFrozen { get; private set; }

    [Observable] public partial string Name { get; private set; } = "";

    [Observable] public partial UserChampResultStatus CurrentStatus { get; private set; }

    [Observable] public partial int AvatarId { get; private set; }

    [Observable] public partial string CountryCode { get; private set; } = "";

    /// <summary>
    /// Not observable, as it is only read when a profile is requested. It is 0 before
    /// InitializeFromData.
    /// </summary>
    public long UserId { get; private set; }

    public void InitializeFromData(ChampBinUserEntry user, ClientChampLeagueInfo league)
    {
        ArgumentNullException.ThrowIfNull(user);
        ArgumentNullException.ThrowIfNull(league);
        // Has to come before the badges are updated, since OnInitialize creates the sub-model that
        // is used below without a null check.
        Initialize();
        // The threshold itself is enough: with 500 required, a score of 500 qualifies and 499
        // doesn't.
        IsQualified = user.Score >= league.ScoreThreshold;
        RequireKrobles = league.ScoreThreshold;
        IsLeagueFrozen = league.IsFrozen;
        UserId = user.UserId;
        IsSelf = user.UserId == profile.ProfileId;
        Place = user.Place;
        // Score, place and status come from the server's entry for the own row too. Only the name,
        // badges, avatar and country follow the profile.
        Krobles = user.Score;
        CurrentStatus = user.Status;
        // Other players have no live source here, so their details are copied once and the method
        // ends. Missing names and country codes become empty texts.
        if (!IsSelf)
        {
            Name = user.UserName ?? "";
            UserBadges!.UpdateUserBadgesInfo(user.Badges);
            (AvatarId, CountryCode) = (user.AvatarId, user.CountryCode ?? "");
            return;
        }
        // These subscriptions belong to the model and end with it. They let a change in the
        // profile, such as a new name, appear in the row without a new list from the server.
        CompositeDisposable.Follow(profile, profile => profile.Name, name => Name = name ?? "");
        CompositeDisposable.Follow(profile, profile => profile.UserBadges, badges => UserBadges?.UpdateUserBadgesInfo(badges));
        CompositeDisposable.Follow(profile, profile => profile.AvatarId, id => AvatarId = id);
        CompositeDisposable.Follow(profile, profile => profile.CountryCode, code => CountryCode = code ?? "");
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // Added to the model's disposables, so the badges are disposed of together with the row.
        UserBadges = CreateSubModel<UserBadgesSubModel>().AddTo(CompositeDisposable);
    }
}

public sealed partial class ParticipantModel(IRoomController roomController, IUserProfileController profile, ISubModelFactory subModelFactory, ILogger log)
    : ParticipantModelBase<ParticipantModel>(profile, subModelFactory, log)
{
    /// <summary>How many krobles this participant is ahead of the own player, or null if they aren't neighbours. Negative if behind.</summary>
    [Observable] public partial int? Lead { get; private set; }

    /// <summary>The own player's place.</summary>
    public int OwnPlace { get; private set; }

    /// <summary>
    /// Call it after InitializeFromData, as it reads the place and score stored there. Both players
    /// must be qualified and exactly one place apart. If the own player is in place 5 with 300
    /// krobles, a rival in place 4 with 340 gets a lead of 40, and one in place 6 with 280 gets
    /// -20. Without an own entry the comparison with null is false, so Lead is null. The label for
    /// the rival ahead then says 41, since 40 would only draw level.
    /// </summary>
    public void Compare(ChampBinUserEntry? ownEntry)
    {
        // Set before Lead, because it raises no notification itself: whoever reacts to Lead also
        // reads OwnPlace to tell ahead from behind.
        OwnPlace = ownEntry?.Place ?? 0;
        Lead = IsQualified && ownEntry?.Score >= RequireKrobles && Math.Abs(ownEntry.Place - Place) == 1 ? Krobles - ownEntry.Score : null;
    }

    /// <summary>
    /// Needs a room that offers the championship context; neither is checked here. The answer can
    /// have a status other than Ok or no profile, so the caller has to test both.
    /// </summary>
    public IObservable<(StatusCode Status, UserProfileStatsEntry? Profile)> RequestProfile() =>
        roomController.Room!.RequestContext<IChampionshipsContext>()!.GetPlayerProfileInfo(UserId);
}

/// <summary>
/// Adds nothing to the base. The separate type ties this ranking's model to its own view model.
/// </summary>
public sealed class ParticipantPlaceModel(IUserProfileController profile, ISubModelFactory subModelFactory, ILogger log)
    : ParticipantModelBase<ParticipantPlaceModel>(profile, subModelFactory, log);

public sealed class ParticipantResultsModel(IUserProfileController profile, ISubModelFactory subModelFactory, ILogger log)
    : ParticipantModelBase<ParticipantResultsModel>(profile, subModelFactory, log);

/// <summary>What all rankings show of a player.</summary>
public interface IRankedPlayer : INotifyPropertyChanged
{
    string Name { get; }

    string? PlayerAvatarSprite { get; }

    string CountryFlagSprite { get; }

    bool IsSelf { get; }

    bool IsQualified { get; }

    /// <summary>
    /// Places count from 0, so the first place, shown as 1, is even.
    /// </summary>
    bool IsEvenPlace { get; }

    string PlaceLabel { get; }

    Color PlaceLabelColor { get; }

    string KroblesLabel { get; }

    Color NameLabelColor { get; }

    Vector2 PlayerAvatarSize { get; }

    Vector2 CountryFlagSize { get; }

    /// <summary>The name of the row's background.</summary>
    string BackgroundState { get; }

    Color ResourcesBackgroundColor { get; }

    UserBadgesSubViewModel? UserBadges { get; }
}

/// <summary>A row of a ranking.</summary>
public abstract partial class ParticipantViewModelBase<TModel, TViewModel>(TModel model, ISubViewModelFactory subViewModelFactory, ILogger log)
    : ViewModelWithSubViewModelBase<TModel, TViewModel>(model, subViewModelFactory, log), IRankedPlayer
    where TModel : ParticipantModelBase<TModel>
    where TViewModel : ParticipantViewModelBase<TModel, TViewModel>, IViewModel<TViewModel, TModel>
{
    /// <summary>
    /// The sizes for avatars and flags. By default an avatar is middle and a flag small; rows in
    /// front go one size up for both.
    /// </summary>
    protected static readonly Vector2 Small = new(50f, 50f);
    protected static readonly Vector2 Middle = new(75f, 75f);
    protected static readonly Vector2 Large = new(100f, 100f);

    protected static readonly Color White = new(1f, 1f, 1f);

    // Dark, since the rows are light.
    protected static readonly Color Ink = FromBytes(42, 26, 69);

    private static readonly Color LightBlue = FromBytes(156, 219, 255);
    private static readonly Color Own = FromBytes(8, 94, 37);
    private static readonly Color Other = FromBytes(16, 57, 105);
    private static readonly Color OtherEven = FromBytes(25, 69, 109);
    private static readonly Color Unranked = FromBytes(99, 16, 66);

    public string Name => Model.Name;

    public string? PlayerAvatarSprite => PlayerPictures.GetAvatar(Model.AvatarId);

    public string CountryFlagSprite => PlayerPictures.GetFlag(Model.CountryCode);

    public bool IsSelf => Model.IsSelf;

    public bool IsQualified => Model.IsQualified;

    public bool IsEvenPlace => Model.Place % 2 == 0;

    /// <summary>Players without enough krobles have no place.</summary>
    public virtual string PlaceLabel => Model.IsQualified ? (Model.Place + 1).ToStringInvariant() : "-";

    /// <summary>
    /// The own row and unqualified rows have other backgrounds than the rest, and their place is
    /// white instead of light blue.
    /// </summary>
    public virtual Color PlaceLabelColor => Model.IsSelf || !Model.IsQualified ? White : LightBlue;

    public virtual Color NameLabelColor => Ink;

    public virtual Vector2 PlayerAvatarSize => Middle;

    public virtual Vector2 CountryFlagSize => Small;

    /// <summary>
    /// The own row is tested first, so it stays Player even if the player isn't qualified yet.
    /// </summary>
    public virtual string BackgroundState => Model.IsSelf ? "Player" : Model.IsQualified ? "Participant" : "Qualification";

    public virtual string KroblesLabel => Model.Krobles.ToStringInvariant();

    /// <summary>The colour behind the krobles.</summary>
    public virtual Color ResourcesBackgroundColor =>
        Model.IsSelf ? Own : !Model.IsQualified ? Unranked : Model.Place % 2 == 0 ? OtherEven : Other;

    [Observable] public partial UserBadgesSubViewModel? UserBadges { get; protected set; }

    /// <summary>
    /// Maps 0 to 255 onto 0 to 1, so 94 becomes about 0.37. The divisor is a float, as integer
    /// division would turn all values below 255 into 0.
    /// </summary>
    protected static Color FromBytes(byte red, byte green, byte blue) => new(red / 255f, green / 255f, blue / 255f);

    /// <summary>
    /// Keeps the view model of the badges in step with the model's sub-model, which is only created
    /// during initialization.
    /// </summary>
    protected override void OnInitialize() => BindSubViewModel(model => model.UserBadges, viewModel => viewModel.UserBadges);
}

/// <summary>A row of the running championship.</summary>
public sealed partial class ParticipantViewModel(
    IUIManager uiManager, ILocalizer localizer, ParticipantModel model, ISubViewModelFactory subViewModelFactory, ILogger log)
    : ParticipantViewModelBase<ParticipantModel, ParticipantViewModel>(model, subViewModelFactory, log)
{
    private static readonly Color Winner = FromBytes(226, 110, 43);
    private static readonly Color WinnerName = FromBytes(199, 91, 31);
    private static readonly Color Awardee = FromBytes(53, 120, 192);

    // Winners and awardees have higher rows.
    private static readonly Vector2 LargeRow = new(350f, 100f);
    /// <summary>
    /// The heights equal SmallRow and LargeRow in ChampionshipViewModel, which reports the height
    /// of the own row from them. Change them together.
    /// </summary>
    private static readonly Vector2 SmallRow = new(350f, 75f);

    /// <summary>Whether the row has ever been visible. Its contents aren't created before.</summary>
    [Observable] public partial bool WasInView { get; private set; }

    /// <summary>
    /// The full size of the background, not only its height; the width is the same for both kinds
    /// of rows.
    /// </summary>
    public Vector2 BackgroundSpriteHeight => IsInFront ? LargeRow : SmallRow;

    public override Vector2 PlayerAvatarSize => IsInFront ? Large : Middle;

    public override Vector2 CountryFlagSize => IsInFront ? Middle : Small;

    /// <summary>
    /// White for the own row comes before the winner's colour, so a winning player still sees their
    /// own style.
    /// </summary>
    public override Color NameLabelColor => Model.IsSelf ? White : Model.CurrentStatus == UserChampResultStatus.Winner ? WinnerName : Ink;

    public override string BackgroundState => Model.CurrentStatus switch
    {
        _ when Model.IsSelf => "Player",
        UserChampResultStatus.Winner => "Champion",
        UserChampResultStatus.Awardee => "Top",
        _ => base.BackgroundState,
    };

    /// <summary>The share of the krobles that are needed to be ranked.</summary>
    public float ProgressBarFillValue => Model.RequireKrobles < 1 ? 0f : (float)Model.Krobles / Model.RequireKrobles;

    /// <summary>
    /// Unlike the colours and the background, the crown makes no exception for the own row.
    /// </summary>
    public bool IsCrowned => Model.CurrentStatus == UserChampResultStatus.Winner;

    /// <summary>Whether this participant is directly ahead of the own player.</summary>
    public bool IsNextTarget => Model.Lead >= 0 && Model.Place < Model.OwnPlace;

    /// <summary>Whether this participant is directly behind the own player.</summary>
    public bool IsPursuer => Model.Lead is not null && !IsNextTarget;

    /// <summary>The distance to the own player.</summary>
    public string LeadLabel => Model.Lead is not { } lead ? "" : string.Format(
        CultureInfo.InvariantCulture,
        localizer.Localize(IsNextTarget ? "CHAMPIONSHIP_ONLY_MORE" : "CHAMPIONSHIP_BEHIND_YOU"),
        Math.Abs(lead) + (IsNextTarget ? 1 : 0));

    /// <summary>
    /// The one test behind the larger background, avatar and flag, so that the three sizes always
    /// change together.
    /// </summary>
    public bool IsInFront => Model.CurrentStatus is UserChampResultStatus.Awardee or UserChampResultStatus.Winner;

    /// <summary>Whether the participant is ranked, but would be relegated.</summary>
    public bool IsLeaving => Model.IsQualified && !Model.IsLeagueFrozen && Model.CurrentStatus is UserChampResultStatus.None or UserChampResultStatus.Loser;

    /// <summary>
    /// Leaves the place empty for unqualified players, where the base shows a dash.
    /// </summary>
    public override string PlaceLabel => Model.IsQualified ? (Model.Place + 1).ToStringInvariant() : "";

    /// <summary>For players who aren't ranked yet, the krobles that they need are included.</summary>
    public override string KroblesLabel =>
        Model.IsQualified ? Model.Krobles.ToStringInvariant() : $"{Model.Krobles.ToStringInvariant()}/{Model.RequireKrobles.ToStringInvariant()}";

    /// <summary>
    /// The own row skips both special colours and falls through to the base, which gives it the own
    /// colour. Other players without a front status get the base's colours too, by qualification
    /// and by even or odd place.
    /// </summary>
    public override Color ResourcesBackgroundColor => !Model.IsSelf && Model.CurrentStatus is UserChampResultStatus.Winner ? Winner
        : !Model.IsSelf && Model.CurrentStatus is UserChampResultStatus.Awardee ? Awardee
        : base.ResourcesBackgroundColor;

    /// <summary>
    /// Nothing here sets it back, so a row that scrolls out of view keeps its contents.
    /// </summary>
    public void ComeIntoView() => WasInView = true;

    public void OpenProfileClickHandler()
    {
        // The own profile needs no request to the server.
        if (IsSelf)
        {
            uiManager.ShowView<ProfileViewModel>();
            return;
        }
        // The subscription ends with the model, so an answer that arrives after the row is gone
        // opens no screen.
        Model.RequestProfile().Subscribe(
            answer =>
            {
                // Both the status and the profile have to be right. An Ok without a profile is
                // reported like a failed request.
                if (answer is (StatusCode.Ok, { } player))
                    uiManager.ShowView<OtherProfileViewModel, OtherProfileModel>()?.InitializeFromData(player);
                else
                    uiManager.NonCriticalErrorNotification();
            },
            _ => uiManager.NonCriticalErrorNotification()).AddTo(Model.CompositeDisposable);
    }
}

/// <summary>A row that moves when the player's place changes.</summary>
public sealed partial class ParticipantPlaceViewModel(ParticipantPlaceModel model, ISubViewModelFactory subViewModelFactory, ILogger log)
    : ParticipantViewModelBase<ParticipantPlaceModel, ParticipantPlaceViewModel>(model, subViewModelFactory, log)
{
    /// <summary>
    /// Starts as false and is only switched on, by ActivatePlaceChangedEffect.
    /// </summary>
    [Observable] public partial bool IsPlaceChangedEffectActive { get; private set; }

    public void ActivatePlaceChangedEffect() => IsPlaceChangedEffectActive = true;
}

/// <summary>A row in the result of a championship.</summary>
public sealed class ParticipantResultsViewModel(ParticipantResultsModel model, ISubViewModelFactory subViewModelFactory, ILogger log)
    : ParticipantViewModelBase<ParticipantResultsModel, ParticipantResultsViewModel>(model, subViewModelFactory, log);
