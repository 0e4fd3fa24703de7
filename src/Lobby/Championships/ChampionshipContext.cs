using Client.Platform;
using Core.Time;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Champ;
using Game.Common.Entities.Profile;

namespace Lobby.Championships;

/// <summary>The player's result in a championship that has ended.</summary>
/// <param name="RewardsToDisplay">The rewards to show with the result. Losers see what they have missed.</param>
/// <param name="RewardsToReceive">The rewards that the player has received.</param>
public sealed record ChampionshipFinishedData(
    int LeagueId,
    IReadOnlyList<ChampBinUserEntry> Users,
    ChampBinUserEntry User,
    ClientChampLeagueInfo ChampLeagueInfo,
    IReadOnlyList<StuffRewardDescription> RewardsToDisplay,
    IReadOnlyList<StuffRewardDescription>? RewardsToReceive)
{
    /// <summary>Whether there is no higher league.</summary>
    public bool IsLastLeague { get; init; }
}

/// <summary>A change of the player's place in the ranking. Places count from 0, and users are in their new order.</summary>
public sealed record ChampionshipPlaceChangedData(
    int LeagueId, int PlaceOld, int PlaceNew, IReadOnlyList<ChampBinUserEntry> Users, ClientChampSeasonInfo SeasonInfo);

/// <summary>The weekly championship, as last reported by the server.</summary>
public interface IChampionshipsContext : IReactiveObject<IChampionshipsContext>, ICommunicationContext
{
    /// <summary>Whether a championship is running. Otherwise the next one hasn't begun yet.</summary>
    bool IsChampionshipActive { get; }

    /// <summary>The player's league, as an index into the leagues of the season.</summary>
    int LeagueId { get; }

    int TopLeagueId { get; }

    /// <summary>When the championship ends, or the next one begins, by the server's clock.</summary>
    DateTime ExpireTime { get; }

    /// <summary>0 until the server has reported it.</summary>
    long ChampionshipId { get; }

    /// <summary>Null if there is nothing new to show to the player.</summary>
    ChampionshipFinishedData? ChampionshipFinishedData { get; }

    /// <inheritdoc cref="ChampionshipFinishedData"/>
    ChampionshipPlaceChangedData? ChampionshipPlaceChangedData { get; }

    void MarkChampionshipFinishedDataSeen();

    void MarkChampionshipPlaceChangedDataSeen();

    /// <summary>Requests the profile of any player in the ranking. Yields one result or one error.</summary>
    IObservable<(StatusCode Status, UserProfileStatsEntry? Profile)> GetPlayerProfileInfo(long userId);

    /// <summary>Yields one result or one error.</summary>
    IObservable<PlayerMessage.GetChampInfoS2C> GetChampionshipInfo(bool withUsers, bool withDefs);
}

public sealed partial class ChampionshipContext(
    IUserProfileController profile,
    IAnalyticSystem analytics,
    IGameServerApi gameServerApi,
    IRoomController roomController,
    IGameServerState serverState,
    IChampionshipInfoIO reminder,
    ILogger log) : ContextBase<IChampionshipsContext>(gameServerApi, roomController, log), IChampionshipsContext
{
    // Players in the first two leagues get no reminders.
    private const int LastQuietLeague = 1;

    [Observable] public partial bool IsChampionshipActive { get; private set; }

    [Observable] public partial int LeagueId { get; private set; }

    [Observable] public partial int TopLeagueId { get; private set; }

    [Observable] public partial DateTime ExpireTime { get; private set; }

    [Observable] public partial long ChampionshipId { get; private set; }

    [Observable] public partial ChampionshipFinishedData? ChampionshipFinishedData { get; private set; }

    [Observable] public partial ChampionshipPlaceChangedData? ChampionshipPlaceChangedData { get; private set; }

    public void MarkChampionshipFinishedDataSeen() => ChampionshipFinishedData = null;

    public void MarkChampionshipPlaceChangedDataSeen() => ChampionshipPlaceChangedData = null;

    public IObservable<PlayerMessage.GetChampInfoS2C> GetChampionshipInfo(bool withUsers, bool withDefs)
    {
        var answer = RxExtensions.CreateSubject<PlayerMessage.GetChampInfoS2C>();
        GameServerApi.Request(new PlayerMessage.GetChampInfoC2S { WithUsers = withUsers, WithDefs = withDefs }).SetBlocking(withUsers || withDefs).Send(
            reply =>
            {
                Apply(reply);
                answer.OnNext(reply);
                answer.OnCompleted();
            },
            answer.OnError);
        return answer;
    }

    public IObservable<(StatusCode Status, UserProfileStatsEntry? Profile)> GetPlayerProfileInfo(long userId) =>
        Ask(new PlayerMessage.GetAnotherUserProfileC2S { UserId = userId }, static reply => (reply.Status, reply.Profile));

    protected override void OnInitialize()
    {
        GameServerApi.Subscribe<PlayerMessage.ChampFinishedS2C>(OnFinished).AddTo(CompositeDisposable!);
        GameServerApi.Subscribe<PlayerMessage.ChampPlaceChangedS2C>(OnPlaceChanged).AddTo(CompositeDisposable!);
        reminder.Reset();
    }

    private static IEnumerable<StuffRewardDescription> GetRewardsToDisplay(ClientChampLeagueInfo league, UserChampResultStatus status)
    {
        // Slot 0 is the reward for promotion. The others are those of winners, awardees and participants.
        int[] slots = status switch
        {
            UserChampResultStatus.Loser => [0],
            UserChampResultStatus.Participant => [3],
            UserChampResultStatus.Awardee => [0, 2],
            UserChampResultStatus.Winner => [0, 1],
            _ => [],
        };
        return slots.Select(league.GetReward).OfType<StuffRewardDescription>();
    }

    private void Apply(PlayerMessage.GetChampInfoS2C reply)
    {
        IsChampionshipActive = reply.IsRunning;
        ExpireTime = PreciseDateTime.Now + (serverState.ServerDatetime - serverState.ClientDatetime) + reply.TimeLeft;
        if (profile.AvailableFeatures.Contains(FeatureCode.Champs) && LeagueId != reply.League)
        {
            LeagueId = reply.League;
            analytics.Properties.Set(SharedProperty.CurrentLeagueId, LeagueId);
        }
        TopLeagueId = reply.TopLeague;
        ChampionshipId = reply.ChampUid;
        if (LeagueId > LastQuietLeague)
            reminder.WriteChampionshipInfo(IsChampionshipActive, ExpireTime);
    }

    private void OnFinished(PlayerMessage.ChampFinishedS2C message)
    {
        ChampBinUserEntry[] users = [.. (message.Users ?? []).OfType<ChampBinUserEntry>()];
        if (message.Def.GetLeague(message.League) is not { } league || Array.Find(users, user => user.UserId == profile.ProfileId) is not { } ownEntry)
        {
            Log.Error("The player is missing in the result of a championship");
            return;
        }
        ChampionshipFinishedData = new(
            message.League,
            users,
            ownEntry,
            league,
            [.. GetRewardsToDisplay(league, ownEntry.Status)],
            message.Rewards?.OfType<StuffRewardDescription>().ToArray())
        {
            IsLastLeague = message.Def.GetLeague(message.League + 1) is null,
        };
    }

    private void OnPlaceChanged(PlayerMessage.ChampPlaceChangedS2C message)
    {
        ChampBinUserEntry[] users = [.. (message.Users ?? []).OfType<ChampBinUserEntry>()];
        // The ranking can't be shown if a place is outside the list.
        if (message.ClientDef.GetLeague(message.League) is null || (uint)message.PlaceNew >= users.Length || (uint)message.PlaceOld >= users.Length)
        {
            Log.Error("Ignored a change of places in the championship, since the list of players doesn't contain them");
            return;
        }
        ChampionshipPlaceChangedData = new(message.League, message.PlaceOld, message.PlaceNew, users, message.ClientDef!);
    }
}

internal static class SeasonExtensions
{
    extension(ClientChampSeasonInfo? season)
    {
        public ClientChampLeagueInfo? GetLeague(int id) => season?.Leagues?.ElementAtOrDefault(id);

        /// <summary>Whether nobody is relegated from this league, but players are from the next higher one, if there is one.</summary>
        public bool IsFireproof(int id) => season.GetLeague(id) is { IsFrozen: true } && season.GetLeague(id + 1) is not { IsFrozen: true };
    }

    extension(ClientChampLeagueInfo league)
    {
        /// <summary>Returns null if the slot is empty.</summary>
        public StuffRewardDescription? GetReward(int slot) => league.Rewards?.ElementAtOrDefault(slot) is > 0 and var id
            ? new() { StuffId = id, Amount = league.RewardCounts?.ElementAtOrDefault(slot) ?? 1 }
            : null;

        public int GetPlaces(int band) => league.Places?.ElementAtOrDefault(band) ?? 0;
    }
}
