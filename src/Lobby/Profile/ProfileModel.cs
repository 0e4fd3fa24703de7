using Client.Profile.Badges;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Profile;
using Lobby.Championships;

namespace Lobby.Profile;

/// <summary>The statistics of a player.</summary>
/// <param name="UnlockedCharacters">The number of characters that the player owns.</param>
/// <param name="BattlesCount">The number of matches played.</param>
/// <param name="VictoriesCount">The number of matches in which the player came first.</param>
/// <param name="TrophiesCount">The highest reputation that the player has reached.</param>
/// <param name="MaxLeague">The highest league that the player has reached.</param>
public readonly record struct PlayerFigures(int UnlockedCharacters, int BattlesCount, int VictoriesCount, int TrophiesCount, int MaxLeague)
{
    public static PlayerFigures Of(IUserProfileController profile)
    {
        ArgumentNullException.ThrowIfNull(profile);
        return new(
            profile.Characters.Count, Get(ResourceType.BattleCount), Get(ResourceType.BattleFirstPlaceCount), Get(ResourceType.TotalReputationMax),
            profile.ProfileChamp?.LeagueMax ?? 0);

        int Get(ResourceType type) => profile.Resources.GetValueOrDefault(type);
    }

    /// <param name="topLeague">The highest league of the season, or 0 until the server has reported it.</param>
    public PlayerFigures Within(int topLeague) => topLeague == 0 ? this : this with { MaxLeague = Math.Min(MaxLeague, topLeague) };
}

/// <summary>The public profile of a player.</summary>
public abstract partial class ProfileModelBase<TSelf>(IRoomController roomController, ISubModelFactory subModelFactory, ILogger log)
    : ModelWithSubModelBase<TSelf>(subModelFactory, log)
    where TSelf : class, IModel<TSelf>
{
    [Observable] public partial UserBadgesSubModel? UserBadges { get; private set; }

    [Observable] public partial string Name { get; protected set; } = "";

    [Observable] public partial long ProfileId { get; protected set; }

    [Observable] public partial int AvatarId { get; protected set; }

    [Observable] public partial string CountryCode { get; protected set; } = "";

    [Observable] public partial PlayerFigures Figures { get; protected set; }

    /// <summary>The number of characters that players can own.</summary>
    public int TotalCharactersCount { get; } = BaseDataFacade.Instance.CharacterDefs.Values.Count(static character => !character.IsHiddenInArsenal);

    protected override void OnInitialize() => UserBadges = CreateSubModel<UserBadgesSubModel>().AddTo(CompositeDisposable);

    /// <summary>The highest league of the season, or 0 until the server has reported it. Higher ones in old profiles no longer exist.</summary>
    protected int TopLeague => roomController.Room?.RequestContext<IChampionshipsContext>()?.TopLeagueId ?? 0;

    /// <summary>Keeps the highest league of the own player up to date.</summary>
    protected void FollowLeague(IUserProfileController profile, Action<int> update)
    {
        profile.When(profile => profile.ProfileChamp).Subscribe(_ => Update()).AddTo(CompositeDisposable);
        if (roomController.Room?.RequestContext<IChampionshipsContext>() is { } championships)
            championships.When(context => context.TopLeagueId).Subscribe(_ => Update()).AddTo(CompositeDisposable);
        Update();

        void Update() => update(PlayerFigures.Of(profile).Within(TopLeague).MaxLeague);
    }
}

public sealed partial class ProfileModel(IRoomController roomController, IUserProfileController profile, ISubModelFactory subModelFactory, ILogger log)
    : ProfileModelBase<ProfileModel>(roomController, subModelFactory, log)
{
    [Observable] public partial bool IsChampionshipUnlocked { get; private set; }

    /// <summary>Whether the player can invite others, which isn't possible during the first matches.</summary>
    [Observable] public partial bool IsShareAvailable { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        (ProfileId, Figures) = (profile.ProfileId, PlayerFigures.Of(profile));
        FollowLeague(profile, league => Figures = Figures with { MaxLeague = league });
        CompositeDisposable.Follow(profile, profile => profile.IsOnboardInProgress, isLearning => IsShareAvailable = !isLearning);
        IsChampionshipUnlocked = profile.AvailableFeatures.Contains(FeatureCode.Champs);
        CompositeDisposable.Follow(profile, profile => profile.Name, name => Name = name ?? "");
        CompositeDisposable.Follow(profile, profile => profile.AvatarId, id => AvatarId = id);
        CompositeDisposable.Follow(profile, profile => profile.CountryCode, code => CountryCode = code ?? "");
        CompositeDisposable.Follow(profile, profile => profile.UserBadges, UserBadges!.UpdateUserBadgesInfo);
    }
}

/// <summary>The profile of another player, with the own statistics for comparison.</summary>
public sealed partial class OtherProfileModel(IRoomController roomController, IUserProfileController profile, ISubModelFactory subModelFactory, ILogger log)
    : ProfileModelBase<OtherProfileModel>(roomController, subModelFactory, log)
{
    [Observable] public partial PlayerFigures Self { get; private set; }

    public void InitializeFromData(UserProfileStatsEntry player)
    {
        ArgumentNullException.ThrowIfNull(player);
        Name = player.Name ?? "";
        ProfileId = player.Id;
        AvatarId = player.AvatarId;
        CountryCode = player.CountryCode ?? "";
        Figures = new(player.UnlockedCharacters, player.BattleCount, player.BattleWinCount, player.TotalReputationMax, player.MaxChampLeague);
        Figures = Figures.Within(TopLeague);
        UserBadges?.UpdateUserBadgesInfo(player.Badges);
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        Self = PlayerFigures.Of(profile);
        FollowLeague(profile, league => Self = Self with { MaxLeague = league });
    }
}
