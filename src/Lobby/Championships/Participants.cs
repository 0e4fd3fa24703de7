using System.ComponentModel;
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
            AvatarId = user.AvatarId;
            return;
        }
        profile.When(profile => profile.Name).StartWith(profile.Name).Subscribe(name => Name = name ?? "").AddTo(CompositeDisposable);
        profile.When(profile => profile.UserBadges).StartWith(profile.UserBadges).Subscribe(badges => UserBadges?.UpdateUserBadgesInfo(badges))
            .AddTo(CompositeDisposable);
        profile.When(profile => profile.AvatarId).StartWith(profile.AvatarId).Subscribe(id => AvatarId = id).AddTo(CompositeDisposable);
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        UserBadges = CreateSubModel<UserBadgesSubModel>().AddTo(CompositeDisposable);
    }
}

public sealed class ParticipantModel(IRoomController roomController, IUserProfileController profile, ISubModelFactory subModelFactory, ILogger log)
    : ParticipantModelBase<ParticipantModel>(profile, subModelFactory, log)
{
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

    bool IsSelf { get; }

    bool IsQualified { get; }

    bool IsEvenPlace { get; }

    string PlaceLabel { get; }

    string KroblesLabel { get; }

    Color ResourcesBackgroundColor { get; }

    UserBadgesSubViewModel? UserBadges { get; }
}

/// <summary>A row of a ranking.</summary>
public abstract partial class ParticipantViewModelBase<TModel, TViewModel>(TModel model, ISubViewModelFactory subViewModelFactory, ILogger log)
    : ViewModelWithSubViewModelBase<TModel, TViewModel>(model, subViewModelFactory, log), IRankedPlayer
    where TModel : ParticipantModelBase<TModel>
    where TViewModel : ParticipantViewModelBase<TModel, TViewModel>, IViewModel<TViewModel, TModel>
{
    private static readonly Color Own = new(0.03f, 0.37f, 0.15f);
    private static readonly Color Other = new(0.06f, 0.22f, 0.41f);
    private static readonly Color OtherEven = new(0.1f, 0.27f, 0.43f);
    private static readonly Color Unranked = new(0.39f, 0.06f, 0.26f);

    public string Name => Model.Name;

    public string? PlayerAvatarSprite => PlayerPictures.GetAvatar(Model.AvatarId);

    public bool IsSelf => Model.IsSelf;

    public bool IsQualified => Model.IsQualified;

    public bool IsEvenPlace => Model.Place % 2 == 0;

    /// <summary>Places are only given to those who have enough.</summary>
    public virtual string PlaceLabel => Model.IsQualified ? (Model.Place + 1).ToStringInvariant() : "-";

    public virtual string KroblesLabel => Model.Krobles.ToStringInvariant();

    /// <summary>Of what lies behind the krobles.</summary>
    public virtual Color ResourcesBackgroundColor =>
        Model.IsSelf ? Own : !Model.IsQualified ? Unranked : Model.Place % 2 == 0 ? OtherEven : Other;

    [Observable] public partial UserBadgesSubViewModel? UserBadges { get; protected set; }

    protected override void OnInitialize() => BindSubViewModel(model => model.UserBadges, viewModel => viewModel.UserBadges);
}

/// <summary>One of those who compete now.</summary>
public sealed partial class ParticipantViewModel(IUIManager uiManager, ParticipantModel model, ISubViewModelFactory subViewModelFactory, ILogger log)
    : ParticipantViewModelBase<ParticipantModel, ParticipantViewModel>(model, subViewModelFactory, log)
{
    private static readonly Color Winner = new(0.89f, 0.43f, 0.17f);
    private static readonly Color Awardee = new(0.21f, 0.47f, 0.75f);

    // Those in front stand higher.
    private static readonly Vector2 Large = new(350f, 100f);
    private static readonly Vector2 Small = new(350f, 75f);

    /// <summary>Whoever is far down the list comes when somebody looks there.</summary>
    [Observable] public partial bool WasInView { get; private set; }

    public Vector2 BackgroundSpriteHeight => IsInFront ? Large : Small;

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
