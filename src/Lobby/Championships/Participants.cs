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

/// <summary>A member of the group. The own row shows what the player is called now, whatever the server has heard.</summary>
public abstract partial class ParticipantModelBase<TSelf>(IUserProfileController profile, ISubModelFactory subModelFactory, ILogger log)
    : ModelWithSubModelBase<TSelf>(subModelFactory, log)
    where TSelf : class, IModel<TSelf>
{
    [Observable] public partial UserBadgesSubModel? UserBadges { get; private set; }

    /// <summary>He has enough to be ranked.</summary>
    [Observable] public partial bool IsQualified { get; private set; }

    [Observable] public partial bool IsSelf { get; private set; }

    /// <summary>From 0.</summary>
    [Observable] public partial int Place { get; set; }

    [Observable] public partial int Krobles { get; private set; }

    [Observable] public partial int RequireKrobles { get; private set; }

    /// <summary>Nobody falls out of the league.</summary>
    [Observable] public partial bool IsLeagueFrozen { get; private set; }

    [Observable] public partial string Name { get; private set; } = "";

    [Observable] public partial UserChampResultStatus CurrentStatus { get; private set; }

    [Observable] public partial int AvatarId { get; private set; }

    [Observable] public partial string CountryCode { get; private set; } = "";

    public long UserId { get; private set; }

    public void InitializeFromData(ChampBinUserEntry user, ClientChampLeagueInfo league)
    {
        ArgumentNullException.ThrowIfNull(user);
        ArgumentNullException.ThrowIfNull(league);
        Initialize();
        (IsQualified, RequireKrobles, IsLeagueFrozen) = (user.Score >= league.ScoreThreshold, league.ScoreThreshold, league.IsFrozen);
        UserId = user.UserId;
        IsSelf = user.UserId == profile.ProfileId;
        (Place, Krobles, CurrentStatus) = (user.Place, user.Score, user.Status);
        if (!IsSelf)
        {
            Name = user.UserName ?? "";
            UserBadges!.UpdateUserBadgesInfo(user.Badges);
            (AvatarId, CountryCode) = (user.AvatarId, user.CountryCode ?? "");
            return;
        }
        CompositeDisposable.Follow(profile, profile => profile.Name, name => Name = name ?? "");
        CompositeDisposable.Follow(profile, profile => profile.UserBadges, badges => UserBadges?.UpdateUserBadgesInfo(badges));
        CompositeDisposable.Follow(profile, profile => profile.AvatarId, id => AvatarId = id);
        CompositeDisposable.Follow(profile, profile => profile.CountryCode, code => CountryCode = code ?? "");
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        UserBadges = CreateSubModel<UserBadgesSubModel>().AddTo(CompositeDisposable);
    }
}

public sealed partial class ParticipantModel(IRoomController roomController, IUserProfileController profile, ISubModelFactory subModelFactory, ILogger log)
    : ParticipantModelBase<ParticipantModel>(profile, subModelFactory, log)
{
    /// <summary>How many krobles lie between him and the player, if he is next to him. Below 0 he follows.</summary>
    [Observable] public partial int? Lead { get; private set; }

    /// <summary>Of the player.</summary>
    public int OwnPlace { get; private set; }

    public void Compare(ChampBinUserEntry? own)
    {
        OwnPlace = own?.Place ?? 0;
        Lead = IsQualified && own?.Score >= RequireKrobles && Math.Abs(own.Place - Place) == 1 ? Krobles - own.Score : null;
    }

    public IObservable<(StatusCode Status, UserProfileStatsEntry? Profile)> RequestProfile() =>
        roomController.Room!.RequestContext<IChampionshipsContext>()!.GetPlayerProfileInfo(UserId);
}

public sealed class ParticipantPlaceModel(IUserProfileController profile, ISubModelFactory subModelFactory, ILogger log)
    : ParticipantModelBase<ParticipantPlaceModel>(profile, subModelFactory, log);

public sealed class ParticipantResultsModel(IUserProfileController profile, ISubModelFactory subModelFactory, ILogger log)
    : ParticipantModelBase<ParticipantResultsModel>(profile, subModelFactory, log);

/// <summary>What all rankings show of somebody.</summary>
public interface IRankedPlayer : INotifyPropertyChanged
{
    string Name { get; }

    string? PlayerAvatarSprite { get; }

    string CountryFlagSprite { get; }

    bool IsSelf { get; }

    bool IsQualified { get; }

    bool IsEvenPlace { get; }

    string PlaceLabel { get; }

    Color PlaceLabelColor { get; }

    string KroblesLabel { get; }

    Color NameLabelColor { get; }

    Vector2 PlayerAvatarSize { get; }

    Vector2 CountryFlagSize { get; }

    /// <summary>What lies below the row.</summary>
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
    protected static readonly Vector2 Small = new(50f, 50f);
    protected static readonly Vector2 Middle = new(75f, 75f);
    protected static readonly Vector2 Large = new(100f, 100f);

    protected static readonly Color White = new(1f, 1f, 1f);

    // Rows are light.
    protected static readonly Color Ink = FromBytes(42, 26, 69);

    private static readonly Color Pale = FromBytes(156, 219, 255);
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

    /// <summary>Places are only given to those who have enough.</summary>
    public virtual string PlaceLabel => Model.IsQualified ? (Model.Place + 1).ToStringInvariant() : "-";

    public virtual Color PlaceLabelColor => Model.IsSelf || !Model.IsQualified ? White : Pale;

    public virtual Color NameLabelColor => Ink;

    public virtual Vector2 PlayerAvatarSize => Middle;

    public virtual Vector2 CountryFlagSize => Small;

    public virtual string BackgroundState => Model.IsSelf ? "Player" : Model.IsQualified ? "Participant" : "Qualification";

    public virtual string KroblesLabel => Model.Krobles.ToStringInvariant();

    /// <summary>Of what lies behind the krobles.</summary>
    public virtual Color ResourcesBackgroundColor =>
        Model.IsSelf ? Own : !Model.IsQualified ? Unranked : Model.Place % 2 == 0 ? OtherEven : Other;

    [Observable] public partial UserBadgesSubViewModel? UserBadges { get; protected set; }

    protected static Color FromBytes(byte red, byte green, byte blue) => new(red / 255f, green / 255f, blue / 255f);

    protected override void OnInitialize() => BindSubViewModel(model => model.UserBadges, viewModel => viewModel.UserBadges);
}

/// <summary>One of those who compete now.</summary>
public sealed partial class ParticipantViewModel(
    IUIManager uiManager, ILocalizer localizer, ParticipantModel model, ISubViewModelFactory subViewModelFactory, ILogger log)
    : ParticipantViewModelBase<ParticipantModel, ParticipantViewModel>(model, subViewModelFactory, log)
{
    private static readonly Color Winner = FromBytes(226, 110, 43);
    private static readonly Color WinnerName = FromBytes(199, 91, 31);
    private static readonly Color Awardee = FromBytes(53, 120, 192);

    // Those in front stand higher.
    private static readonly Vector2 LargeRow = new(350f, 100f);
    private static readonly Vector2 SmallRow = new(350f, 75f);

    /// <summary>Whoever is far down the list comes when somebody looks there.</summary>
    [Observable] public partial bool WasInView { get; private set; }

    public Vector2 BackgroundSpriteHeight => IsInFront ? LargeRow : SmallRow;

    public override Vector2 PlayerAvatarSize => IsInFront ? Large : Middle;

    public override Vector2 CountryFlagSize => IsInFront ? Middle : Small;

    public override Color NameLabelColor => Model.IsSelf ? White : Model.CurrentStatus == UserChampResultStatus.Winner ? WinnerName : Ink;

    public override string BackgroundState => Model.CurrentStatus switch
    {
        _ when Model.IsSelf => "Player",
        UserChampResultStatus.Winner => "Champion",
        UserChampResultStatus.Awardee => "Top",
        _ => base.BackgroundState,
    };

    /// <summary>Of what it takes to be ranked.</summary>
    public float ProgressBarFillValue => Model.RequireKrobles < 1 ? 0f : (float)Model.Krobles / Model.RequireKrobles;

    public bool IsCrowned => Model.CurrentStatus == UserChampResultStatus.Winner;

    /// <summary>The player could pass him soon.</summary>
    public bool IsNextTarget => Model.Lead >= 0 && Model.Place < Model.OwnPlace;

    /// <summary>He could pass the player soon.</summary>
    public bool IsPursuer => Model.Lead is not null && !IsNextTarget;

    /// <summary>How near he is.</summary>
    public string LeadLabel => Model.Lead is not { } lead ? "" : string.Format(
        CultureInfo.InvariantCulture, localizer.Localize(IsNextTarget ? "CHAMPIONSHIP_ONLY_MORE" : "CHAMPIONSHIP_BEHIND_YOU"), Math.Abs(lead) + (IsNextTarget ? 1 : 0));

    public bool IsInFront => Model.CurrentStatus is UserChampResultStatus.Awardee or UserChampResultStatus.Winner;

    /// <summary>He would go down a league.</summary>
    public bool IsLeaving => Model.IsQualified && !Model.IsLeagueFrozen && Model.CurrentStatus is UserChampResultStatus.None or UserChampResultStatus.Loser;

    public override string PlaceLabel => Model.IsQualified ? (Model.Place + 1).ToStringInvariant() : "";

    /// <summary>For those who aren't ranked yet with what it takes.</summary>
    public override string KroblesLabel =>
        Model.IsQualified ? Model.Krobles.ToStringInvariant() : $"{Model.Krobles.ToStringInvariant()}/{Model.RequireKrobles.ToStringInvariant()}";

    public override Color ResourcesBackgroundColor => !Model.IsSelf && Model.CurrentStatus is UserChampResultStatus.Winner ? Winner
        : !Model.IsSelf && Model.CurrentStatus is UserChampResultStatus.Awardee ? Awardee
        : base.ResourcesBackgroundColor;

    public void ComeIntoView() => WasInView = true;

    public void OpenProfileClickHandler()
    {
        if (IsSelf)
        {
            uiManager.ShowView<ProfileViewModel>();
            return;
        }
        Model.RequestProfile().Subscribe(
            answer =>
            {
                if (answer is (StatusCode.Ok, { } player))
                    uiManager.ShowView<OtherProfileViewModel, OtherProfileModel>()?.InitializeFromData(player);
                else
                    uiManager.NonCriticalErrorNotification();
            },
            _ => uiManager.NonCriticalErrorNotification()).AddTo(Model.CompositeDisposable);
    }
}

/// <summary>One whose place may change while the player looks.</summary>
public sealed partial class ParticipantPlaceViewModel(ParticipantPlaceModel model, ISubViewModelFactory subViewModelFactory, ILogger log)
    : ParticipantViewModelBase<ParticipantPlaceModel, ParticipantPlaceViewModel>(model, subViewModelFactory, log)
{
    [Observable] public partial bool IsPlaceChangedEffectActive { get; private set; }

    public void ActivatePlaceChangedEffect() => IsPlaceChangedEffectActive = true;
}

/// <summary>One of those who have competed.</summary>
public sealed class ParticipantResultsViewModel(ParticipantResultsModel model, ISubViewModelFactory subViewModelFactory, ILogger log)
    : ParticipantViewModelBase<ParticipantResultsModel, ParticipantResultsViewModel>(model, subViewModelFactory, log);
