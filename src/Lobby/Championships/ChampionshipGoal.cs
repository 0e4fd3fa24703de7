using System.Globalization;
using Client.Rewards;
using Game.Common.Entities.Champ;
using Screens.Formatting;

namespace Lobby.Championships;

/// <summary>The reward for the player's place, and what they need for the next better one.</summary>
public sealed partial class ChampionshipGoalSubModel(
    IStuffExtractorService stuffs,
    IUserProfileController profile,
    ModelCollection<RewardModel> ownRewards,
    ModelCollection<RewardModel> nextRewards,
    ILogger log) : SubModelBase<ChampionshipGoalSubModel>(log)
{
    private const int WinnerReward = 1;
    private const int ParticipantReward = 3;

    /// <summary>Whether the player takes part in the championship.</summary>
    [Observable] public partial bool IsShown { get; private set; }

    /// <summary>Whether the player's place wins a reward.</summary>
    [Observable] public partial bool HasOwnReward { get; private set; }

    /// <summary>Counted from 0.</summary>
    [Observable] public partial int Place { get; private set; }

    /// <summary>The place to reach, counted from 0, or -1 if the player has to qualify first. It is 0 for the first player too.</summary>
    [Observable] public partial int NextPlace { get; private set; }

    [Observable] public partial int Krobles { get; private set; }

    /// <summary>The krobles needed for <see cref="NextPlace"/>, or to qualify. For the first player, the krobles of the second one.</summary>
    [Observable] public partial int NextKrobles { get; private set; }

    /// <summary>The league to which <see cref="NextPlace"/> promotes, or -1.</summary>
    [Observable] public partial int NextLeague { get; private set; } = -1;

    public ModelCollection<RewardModel> OwnRewards => ownRewards;

    public ModelCollection<RewardModel> NextRewards => nextRewards;

    public void Show(ClientChampSeasonInfo? season, int leagueId, IReadOnlyList<ChampBinUserEntry> users)
    {
        ArgumentNullException.ThrowIfNull(users);
        ownRewards.Clear();
        nextRewards.Clear();
        IsShown = false;
        HasOwnReward = false;
        if (season.GetLeague(leagueId) is not { } league || users.FirstOrDefault(user => user.UserId == profile.ProfileId) is not { } ownEntry)
            return;
        Place = ownEntry.Place;
        Krobles = ownEntry.Score;
        var isRanked = ownEntry.Score >= league.ScoreThreshold;
        // The first place after the winners, after the awardees, who are promoted too, and after the participants with a reward.
        int[] ends = [league.GetPlaces(0), league.GetPlaces(0) + league.GetPlaces(1), league.GetPlaces(0) + league.GetPlaces(1) + league.GetPlaces(2)];
        var band = Array.FindIndex(ends, end => ownEntry.Place < end);
        var next = !isRanked ? 2 : band < 0 ? 2 : Math.Max(0, band - 1);
        NextPlace = !isRanked ? -1 : band == 0 ? 0 : ends[next] - 1;
        NextKrobles = !isRanked ? league.ScoreThreshold
            : ownEntry.Place == 0 ? users.FirstOrDefault(static user => user.Place == 1)?.Score ?? 0
            // One kroble more, since the other player may keep the place in a tie: the lower id comes first.
            : Math.Max(league.ScoreThreshold, (users.FirstOrDefault(user => user.Place == NextPlace)?.Score ?? 0) + 1);
        if (isRanked && band >= 0)
            Fill(ownRewards, league, WinnerReward + band);
        Fill(nextRewards, league, isRanked ? WinnerReward + next : ParticipantReward);
        var isGoingUp = isRanked && next < 2;
        var promotion = stuffs.GetData(league.GetReward(0));
        if (isGoingUp && promotion is not null && !LeagueRewardsSubModel.IsReceived(profile, promotion, league.GetReward(0), leagueId))
            nextRewards.AddNew(promotion, static (reward, tile) => tile.InitializeFromData(reward));
        NextLeague = isGoingUp && season.GetLeague(leagueId + 1) is not null ? leagueId + 1 : -1;
        IsShown = true;
        HasOwnReward = ownRewards.Count > 0;
    }

    protected override void OnDispose()
    {
        ownRewards.Clear();
        nextRewards.Clear();
    }

    private void Fill(ModelCollection<RewardModel> tiles, ClientChampLeagueInfo league, int slot) =>
        tiles.AddRange(stuffs.GetParts(league.GetReward(slot)), static (reward, tile) => tile.InitializeFromData(reward));
}

/// <inheritdoc cref="ChampionshipGoalSubModel"/>
public sealed partial class ChampionshipGoalSubViewModel(
    ChampionshipGoalSubModel model,
    ILocalizer localizer,
    IChampionshipResourceHelper pictures,
    ViewModelCollection<RewardViewModel, RewardModel> ownRewards,
    ViewModelCollection<RewardViewModel, RewardModel> nextRewards,
    ILogger log) : SubViewModelBase<ChampionshipGoalSubModel, ChampionshipGoalSubViewModel>(model, log)
{
    public bool IsAvailable => Model.IsShown;

    /// <summary>How many krobles are missing, or how far ahead the first player is.</summary>
    public string NextLabel => Model.NextPlace < 0 ? Format("CHAMPIONSHIP_TO_RANKING", Model.NextKrobles - Model.Krobles)
        : IsFirst ? Format("CHAMPIONSHIP_AHEAD", Model.Krobles - Model.NextKrobles)
        : Format("CHAMPIONSHIP_TO_PLACE", Model.NextKrobles - Model.Krobles, Model.NextPlace + 1);

    public string ProgressLabel =>
        IsFirst ? Model.Krobles.ToStringInvariant() : $"{Model.Krobles.ToStringInvariant()}/{Model.NextKrobles.ToStringInvariant()}";

    public float Progress => IsFirst || Model.NextKrobles < 1 ? 1f : (float)Model.Krobles / Model.NextKrobles;

    public bool HasOwnReward => Model.HasOwnReward;

    public string PlaceLabel => Format("CHAMPIONSHIP_PLACE_WINS", Model.Place + 1);

    public bool HasNextLeague => Model.NextLeague >= 0;

    public string? NextLeagueSprite => HasNextLeague ? pictures.GetSpriteForLeague(Model.NextLeague) : null;

    public string NextLeagueLabel => HasNextLeague ? localizer.Localize($"LEAGUE_{Model.NextLeague.ToStringInvariant()}_HEADER") : "";

    public ViewModelCollection<RewardViewModel, RewardModel> OwnRewards => ownRewards;

    public ViewModelCollection<RewardViewModel, RewardModel> NextRewards => nextRewards;

    private bool IsFirst => Model.Place == 0 && Model.NextPlace == 0;

    protected override void OnInitialize()
    {
        ownRewards.Bind(Model.OwnRewards);
        nextRewards.Bind(Model.NextRewards);
    }

    protected override void OnDispose()
    {
        ownRewards.Unbind();
        nextRewards.Unbind();
    }

    private string Format(string key, params object[] numbers) => string.Format(CultureInfo.InvariantCulture, localizer.Localize(key), numbers);
}
