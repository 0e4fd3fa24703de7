/*
 * Pictures the championship and its windows with a made-up group of players. CreateSeason turns
 * the leagues of the host's game data into the client's form, and CreateUsers builds a ranking for
 * one of them in which the player has a chosen place. The main view receives both in the answer to
 * its request for the championship, the results scene pushes them as a server message, and other
 * windows take them directly through their models.
 */
using Game.Common.Entities.Badges;
using Game.Common.Entities.Champ;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using Lobby.Championships;

namespace Visual.Lobby;

/// <summary>The championship in the middle of a week. The detail is the player's place, "monday" (the first day) or "over" (the pause).</summary>
public class ChampionshipScene : LobbyScene
{
    private const int League = 2;

    private static readonly string[] Names = ["Sticky Pickle", "Royal Noodle", "Turbo Sock", "Wobbly Teapot", "Muddy Crayon", "Secret Turnip"];

    /// <summary>
    /// Mixes upper and lower case, an empty code and "xx" to show how the list copes with them.
    /// With 7 codes against 6 names, a pair of name and code repeats after 42 rows.
    /// </summary>
    private static readonly string[] Countries = ["fr", "IT", "pl", "jp", "", "de", "xx"];

    public override float PictureTime => 1.5f;

    /// <summary>
    /// Counts from 1, whereas CreateUsers counts from 0. Details that are no number, such as
    /// "monday", leave the player at place 14.
    /// </summary>
    protected int Place => int.TryParse(Detail, out var place) ? place : 14;

    protected ClientChampSeasonInfo Season { get; } = CreateSeason();

    public override void Open(VisualStage stage) => stage.Manager.ShowView<ChampionshipViewModel>();

    protected override UserProfileEntry CreateProfile()
    {
        var profile = base.CreateProfile();
        profile.Champ = new() { LeagueCur = League, LeagueMax = League };
        return profile;
    }

    /// <summary>
    /// During the pause, the answer has no users and 7.5 hours left; otherwise the ranking is sent
    /// with 60 hours left. Other requests go on to the base scene.
    /// </summary>
    protected override RpcPlayerMessage? Answer(RpcPlayerMessage request) => request is PlayerMessage.GetChampInfoC2S
        ? new PlayerMessage.GetChampInfoS2C
        {
            ChampUid = 1,
            IsRunning = Detail != "over",
            TimeLeft = TimeSpan.FromHours(Detail == "over" ? 7.5 : 60),
            League = League,
            TopLeague = 8,
            Users = Detail == "over" ? [] : CreateUsers(Place - 1),
            Def = Season,
        }
        : base.Answer(request);

    /// <summary>
    /// Expects a place counted from 0. If it lies outside the league's group size, no row belongs
    /// to the player.
    /// </summary>
    protected ChampBinUserEntry[] CreateUsers(int own)
    {
        // The list is indexed from 0, so League 2 selects the third league, whose Id is 3.
        var league = Season.Leagues![League]!;
        return [.. Enumerable.Range(0, league.BinSize).Select(place =>
        {
            // Scores shrink by a fifth per place and are cut to whole numbers: 900, 720, 576, 460.
            // On "monday", the leader alone has points.
            var score = Detail == "monday" && place > 0 ? 0 : (int)(900 * Math.Pow(0.8, place));
            // The player has the user id 1 and the others get distinct negative ids, from -1 for
            // place 0 downwards, so they cannot clash. For the status, a score under the threshold
            // wins over the place. After that, Places holds group sizes that are added up: with
            // sizes 3, 5 and 10, places 0 to 2 are winners, 3 to 7 awardees, 8 to 17 participants
            // and the rest losers.
            return new ChampBinUserEntry
            {
                Place = (byte)place,
                UserId = place == own ? 1 : -1 - place,
                UserName = Names[place % Names.Length],
                Score = score,
                AvatarId = 1 + place % 12,
                CountryCode = Countries[place % Countries.Length],
                Badges = place % 3 == 0
                    ? new() { Flags = UserBadgesFlags.VipPass, VipMonthsCount = place, KillAssistCount = place * 100, ChampionCount = place == 0 ? 3 : 0 }
                    : new(),
                Status = score < league.ScoreThreshold ? UserChampResultStatus.None
                    : place < league.Places![0] ? UserChampResultStatus.Winner
                    : place < league.Places[0] + league.Places[1] ? UserChampResultStatus.Awardee
                    : place < league.Places[0] + league.Places[1] + league.Places[2] ? UserChampResultStatus.Participant
                    : UserChampResultStatus.Loser,
            };
        })];
    }

    private static ClientChampSeasonInfo CreateSeason()
    {
        // The rewards keep the order promotion, winner, awardee, participant, and RewardCounts
        // must follow the same order. A missing reward becomes the id 0, and a missing promotion
        // also gets the count 0.
        var rewards = GameData.Load().Host.Leagues;
        return new()
        {
            Leagues =
            [
                .. rewards.Select(static (league, index) => new ClientChampLeagueInfo
                {
                    Id = (short)(index + 1),
                    IsFrozen = league.IsFrozen,
                    BinSize = league.PlayerCount,
                    Places = league.Places,
                    ScoreThreshold = league.ScoreThreshold,
                    // Leagues may have no rewards.
                    Rewards = [league.Promotion?.StuffId ?? 0, league.Winner?.StuffId ?? 0, league.Awardee?.StuffId ?? 0, league.Participant?.StuffId ?? 0],
                    RewardCounts = [league.Promotion?.Amount ?? 0, 1, 1, 1],
                }),
            ],
        };
    }
}

/// <summary>The player moves from the 15th place to the 4th. The detail is another new place.</summary>
public sealed class ChampionshipPlaceChangedScene : ChampionshipScene
{
    public override float PictureTime => 4f;

    public override void Open(VisualStage stage)
    {
        // The detail counts from 1 and the model from 0, so "5" becomes 4, and the default 3 is
        // the fourth place. The old place 14 below is the fifteenth in the same way.
        var place = int.TryParse(Detail, out var wanted) ? wanted - 1 : 3;
        stage.Manager.ShowView<ChampionshipPlaceChangedViewModel, ChampionshipPlaceChangedModel>()!
            .InitializeFromData(new(2, 14, place, CreateUsers(place), Season));
    }
}

public sealed class ChampionshipLeaguesScene : ChampionshipScene
{
    /// <summary>
    /// The league constant of the base class is private, so the 2 has to be kept equal to it by
    /// hand, here and in the sibling scenes.
    /// </summary>
    public override void Open(VisualStage stage) =>
        stage.Manager.ShowView<ChampionshipLeaguesViewModel, ChampionshipLeaguesModel>()!.InitializeFromData(2, Season);
}

/// <summary>The results of the last week. The detail is the player's place.</summary>
public sealed class ChampionshipResultsScene : ChampionshipScene
{
    public override void Open(VisualStage stage)
    {
        // Without a number in the detail, the player has index 1, the second place.
        var users = CreateUsers(int.TryParse(Detail, out var place) ? place - 1 : 1);
        // Pushed before the view is shown, so that the finished week is known when the view opens.
        Push(new PlayerMessage.ChampFinishedS2C { ChampUid = 1, League = 2, Users = users, Def = Season, Rewards = [] });
        stage.Manager.ShowView<ChampionshipViewModel>();
    }
}

public sealed class ChampionshipRulesScene : ChampionshipScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<ChampionshipRulesViewModel>();
}

public sealed class ChampionshipScheduleScene : ChampionshipScene
{
    public override void Open(VisualStage stage) =>
        stage.Manager.ShowView<ChampionshipScheduleViewModel, ChampionshipScheduleModel>()!.SetTime(TimeSpan.FromHours(7.5));
}
