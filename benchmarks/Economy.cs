/*
 * Plays simulated players through the game's economy and prints the results to the console as
 * tables. Run compiles the content into a temporary folder and loads its definitions into the
 * shared BaseDataFacade.Instance, which has to happen before the other methods read prices,
 * characters or boosters from it. One PlayedMatches supplies the match results both for the tables
 * on payment and goods and for the simulated lives. Each life is an EconomyPlayer that leaves
 * behind an EconomyDiary, and the tables on evenings, characters and resources are computed from
 * these diaries alone.
 */
using Benchmarks.Fight;
using Benchmarks.GameServer;
using ContentBuilder;
using Core.Logging;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Stuff;
using Game.Server.Definitions;
using GameServer.Matches;
using GameServer.Players;
using GameServer.Rooms;

namespace Benchmarks;

/// <summary>
/// Shows the effects of the game design on players who differ in how much and how well they play: on their first evening, in their first month and in
/// their first year. <see cref="EconomyPlayer"/> describes which part of it the server's own code does.
/// </summary>
internal static class Economy
{
    /// <summary>
    /// The seeds run from 1 to 48, so each of the three favourites gets 16 evenings. Keep this a
    /// multiple of the number of favourites, or one of them weighs more in the shares and medians.
    /// </summary>
    private const int Evenings = 48;
    /// <summary>
    /// Replaces the habit's own matches per day on the first evening, and is also the number of
    /// entries that PrintEvening reads from each diary.
    /// </summary>
    private const int MatchesOfEvening = 10;
    private const int DaysOfMonth = 30;
    private const int DaysOfYear = 365;
    /// <summary>
    /// Each good is bought this often by one buyer and the sums are divided by it, so that random
    /// rewards approach their average.
    /// </summary>
    private const int Purchases = 1000;

    // The price of a diamond in the shop. The tables call diamonds gold.
    private const int KroblesForGold = 15;

    // How many of a hundred matches end in each quarter of all results, the best quarter first.
    private static readonly int[] Beginner = [15, 20, 30, 35];
    /// <summary>
    /// Like the other two rows, this adds up to 100, one number for each quarter.
    /// </summary>
    private static readonly int[] Average = [25, 25, 25, 25];
    private static readonly int[] Good = [50, 30, 15, 5];

    /// <summary>
    /// The order matters: the first evening takes the first three entries, and its table prints
    /// only the part of a name before the comma.
    /// </summary>
    private static readonly Habit[] Habits =
    [
        new("beginner, 3 a day", 3, Beginner), new("average, 10 a day", 10, Average), new("good, 10 a day", 10, Good),
        new("fanatic, 40 a day", 40, Good), new("saver, 10 a day", 10, Average) { IsSaving = true },
    ];

    // The favourite characters. For players who differ only in this, the tables show either the median or the player with the second one.
    private static readonly string[] Favourites = ["blotta", "flurry", "dotsy"];

    public static void Run()
    {
        LogManager.Initialize(new NoLogging());
        // The simulated players get this folder too, so it can be deleted only after the last of
        // them has finished.
        var folder = Directory.CreateTempSubdirectory("kroble-economy").FullName;
        var content = ContentCompiler.CompileTo(ContentCompiler.FindFolder(Environment.CurrentDirectory), folder);
        BaseDataFacade.Instance.InitFromDto(content.Definitions);
        var matches = new PlayedMatches(new MatchFactory(content.Host));
        PrintMatches(matches);
        PrintGoods(matches, content.Host);

        PrintHead(
            "first evening", "players who can take or buy something after each match, %",
            "first upgrade after match", "second character", "third character");
        foreach (var habit in Habits[..3])
        {
            var evening = habit with { Matches = MatchesOfEvening };
            // The seed also picks the favourite by its remainder: seed 1 gives "flurry", seed 2
            // "dotsy", seed 3 "blotta", and so on.
            PrintEvening(habit, Live(Enumerable.Range(1, Evenings).Select(seed => (evening, Favourites[seed % Favourites.Length], seed)), days: 1));
        }

        // All habits come first without videos, then once more with them. PrintPurses relies on
        // this order when it takes only the first Habits.Length entries for its second table.
        var habits = new[] { false, true }.SelectMany(static hasVideos => Habits.Select(habit => habit with { HasVideos = hasVideos })).ToArray();
        // The three favourites of a habit follow each other, so that each chunk of three holds the
        // lives of one habit, and lives[i] belongs to habits[i]. The print methods pair them by
        // position.
        var lives = Live(habits.SelectMany(static habit => Favourites.Select(favourite => (habit, favourite, 1))), DaysOfYear)
            .Chunk(Favourites.Length).ToArray();
        PrintFriends(habits, lives);
        PrintPurses(habits, lives);
        Directory.Delete(folder, recursive: true);

        // Runs the players in parallel, though AsOrdered returns the diaries in the order of the
        // players, which the chunks need. The collection expression runs all of them before it
        // returns, so no player is still at work when the folder is deleted. The threads share the
        // content, the folder and the matches.
        EconomyDiary[] Live(IEnumerable<(Habit Habit, string Favourite, int Seed)> players, int days) =>
        [
            .. players.AsParallel().AsOrdered().Select(person =>
            {
                using var player = new EconomyPlayer(person.Habit, content, folder, matches, person.Favourite, person.Seed);
                player.Play(days);
                return player.Diary;
            }),
        ];
    }

    private static void PrintMatches(PlayedMatches matches)
    {
        PrintHead(
            "match of bots", "krobles of the best tenth, the best quarter, half, the worst quarter, the worst tenth", "on average", "seconds",
            "insurance adds to the worst tenth");
        foreach (var (mode, rows) in matches.Modes)
        {
            // Sorted from the best payment to the worst, which both the worst tenth and the
            // positions below depend on.
            var paid = rows.Select(match => (Krobles: MatchPayment.CountKrobles(match.Row, mode), match.Row.MaxKrobles))
                .OrderByDescending(static row => row.Krobles).ToArray();
            // A match that already paid more than the insured amount counts as 0 here, not as a
            // loss. The mode needs at least ten matches, because Average throws on an empty
            // sequence.
            var insured = paid.TakeLast(paid.Length / 10)
                .Average(row => Math.Max(0, BaseDataFacade.Instance.BattleBoosterModel.GetInsuredKrobles(row.MaxKrobles) - row.Krobles));
            // The five values are single matches at these positions, not averages of a group: of
            // 200 matches, 0.1 reads index 20, which has 20 matches before it.
            PrintRow(
                mode,
                string.Join(", ", new[] { 0.1, 0.25, 0.5, 0.75, 0.9 }.Select(share => paid[(int)(share * paid.Length)].Krobles)),
                $"{paid.Average(static row => row.Krobles):0}",
                $"{rows.Average(static match => match.Time.TotalSeconds):0}",
                $"{insured:0.0}");
        }
    }

    /// <summary>
    /// Prints which share of a price comes back. If it were more than 100 %, players could get rich without limit. A pass counts with all of its
    /// tiers.
    /// </summary>
    private static void PrintGoods(PlayedMatches matches, HostTable rules)
    {
        var usual = matches.Modes[GameModeCode.BattleForKrobles].Select(static match => match.Row.KroblesTakenAway).OrderDescending().ToArray();
        var won = matches.Modes[GameModeCode.BattleForKroblesHardcore].Select(static match => match.Row).Where(static row => row.Place == 1);
        // The krobles that a multiplier can act on: the average match, the average of the best
        // quarter, and the average hard match that was won. The order has to fit the last column's
        // title.
        double[] brought = [usual.Average(), usual.Take(usual.Length / 4).Average(), won.Average(static row => row.KroblesTakenAway)];
        PrintHead(
            "good", "price", "krobles, gold, cards",
            $"share that comes back, with {KroblesForGold} krobles for a gold: in an average match, in a good one, when a hard one is won");
        // Free goods and those for other currencies are left out. The price is a divisor later, so
        // it must be above zero.
        foreach (var good in BaseDataFacade.Instance.Shop.Goods.Values
            .Where(static good => good is { IsFree: false, CurrencyAmount: > 0, Currency: ResourceType.Krobles or ResourceType.GoldKrobles }))
        {
            var stuff = BaseDataFacade.Instance.StuffDefs[good.StuffId];
            StuffRewardDescription[] rewards = stuff.TypeId == StuffTypeCode.BattlePassPremium
                ? [.. BaseDataFacade.Instance.BattlePassDef.SeasonsByIds[stuff.EntityId].Tiers.Select(static tier => tier.PaidReward)]
                : [new() { StuffId = good.StuffId, Amount = good.Amount }];
            // A new buyer for each good, so that nothing from the previous good is counted. The
            // fixed date and seeds keep the table comparable between runs.
            var buyer = new ProfileChange(new Player(NewPlayers.Create(DateTime.UnixEpoch, new Random(1))));
            for (var i = 0; i < Purchases; i++)
            {
                foreach (var reward in rewards)
                    buyer.Grant(reward, rules, DateTime.UnixEpoch, new Random(i));
            }
            var (krobles, gold) = (Get(ResourceType.Krobles) + Get(ResourceType.KrobleMultipliers), Get(ResourceType.GoldKrobles));
            // A multiplier returns only what it adds to a match. If a purchase brings three
            // boosters with a multiplier of 2, this is 3 * (2 - 1) = 3, or three further times the
            // krobles of a match.
            var multiples = Enum.GetValues<BattleBoosterType>().Where(static booster => booster.IsKroblePercent())
                .Sum(booster => Get(booster.ConvertToResourceType()) * (booster.ConvertToMultiplierValue() - 1));
            // Goods that return neither krobles, gold nor multipliers, such as those with only
            // cards, have no share to show.
            if (krobles + gold + multiples == 0)
                continue;
            // Everything is compared in krobles: a price of 10 gold counts as 150.
            var price = good.CurrencyAmount * (good.Currency == ResourceType.Krobles ? 1 : KroblesForGold);
            // Cards are only printed. They don't enter the share that comes back.
            var cards = (buyer.Profile.Characters.Values.Sum(static friend => friend.Cards) + buyer.Save.EarlyCards.Values.Sum()) / (double)Purchases;
            // Without multipliers the kind of match makes no difference, so one share is enough.
            // For a price of 100, a return of 20 krobles and 2 gold gives (20 + 30) / 100 = 50 %.
            // If multiples were 0.5 and the match brought 60, another 30 would make it 80 %.
            PrintRow(
                $"{good.Amount} {(stuff.TypeId == StuffTypeCode.Resources ? (ResourceType)stuff.EntityId : $"{stuff.TypeId} {stuff.EntityId}")}",
                $"{good.CurrencyAmount} {good.Currency}",
                $"{krobles:0}, {gold:0}, {cards:0}",
                string.Join(
                    ", ",
                    (multiples > 0 ? brought : brought[..1]).Select(match => $"{((multiples * match) + krobles + (gold * KroblesForGold)) / price:0 %}")));

            double Get(ResourceType resource) => buyer[resource] / (double)Purchases;
        }
    }

    /// <summary>
    /// The shares are whole numbers, rounded down: 31 of 48 evenings print 64. The first entry of
    /// Friends is skipped, as the columns start with the second character. The median of 48
    /// evenings is at index 24 after sorting, so "never" appears as soon as 24 players haven't got
    /// there.
    /// </summary>
    private static void PrintEvening(Habit habit, EconomyDiary[] evenings) => PrintRow(
        habit.Name.Split(',')[0],
        string.Join(" ", Enumerable.Range(0, MatchesOfEvening).Select(match => 100 * evenings.Count(evening => evening.Taken[match] > 0) / evenings.Length)),
        GetMiddle(evenings, static evening => evening.FirstUpgrade),
        GetMiddle(evenings, static evening => evening.Friends.Count > 1 ? evening.Friends[1].Match : null),
        GetMiddle(evenings, static evening => evening.Friends.Count > 2 ? evening.Friends[2].Match : null));

    private static void PrintFriends(Habit[] habits, EconomyDiary[][] lives)
    {
        var all = BaseDataFacade.Instance.CharacterDefs.Count;
        PrintHead(
            "characters", "new on days", "complete on day", "favourite at the top level after match (day)",
            "krobles, cards left then", "all at the top level on day");
        foreach (var (habit, players) in habits.Zip(lives))
        {
            // Each median is found on its own, so the match, the day, the krobles and the cards in
            // one row can come from different players.
            PrintRow(
                habit,
                string.Join(" ", players[1].Friends.Skip(1).Select(static friend => friend.Day)),
                GetMiddle(players, player => player.Friends.Count == all ? player.Friends[^1].Day : null),
                $"{GetMiddle(players, static player => player.Top?.Match)} ({GetMiddle(players, static player => player.Top?.Day)})",
                $"{GetMiddle(players, static player => player.Top?.Krobles)}, {GetMiddle(players, static player => player.Top?.Cards)}",
                GetMiddle(players, static player => player.DayOfAllAtTop));
        }
    }

    private static void PrintPurses(Habit[] habits, EconomyDiary[][] lives)
    {
        PrintHead(
            "resources", "krobles, gold per day", "lost to an empty piggy bank in the first month: krobles, points", "empty days in the first month",
            "pass is full on day", "league, place in the last ten weeks", "krobles, gold after a month", "after a year", "cards without use");
        foreach (var (habit, players) in habits.Zip(lives))
        {
            var player = players[1];
            var weeks = player.Championships.TakeLast(10).ToArray();
            // The losses of the month are read from the entry of day 30 alone, at index 29, while
            // the empty days are counted over all 30 entries. The daily krobles and gold add up
            // all sources and are rounded down by the integer division.
            PrintRow(
                habit,
                $"{player.Gains.Values.Sum(static gain => gain.Krobles) / DaysOfYear}, {player.Gains.Values.Sum(static gain => gain.Gold) / DaysOfYear}",
                $"{player.Days[DaysOfMonth - 1].KroblesLost:0 %}, {player.Days[DaysOfMonth - 1].PointsLost:0 %}",
                player.Days.Take(DaysOfMonth).Count(static day => day.Taken == 0),
                string.Join(" ", player.Seasons.Skip(1)),
                $"{weeks.Average(static week => week.League):0.0}, {weeks.Average(static week => week.Place):0}",
                $"{player.Days[DaysOfMonth - 1].Krobles}, {player.Days[DaysOfMonth - 1].Gold}",
                $"{player.Days[^1].Krobles}, {player.Days[^1].Gold}",
                player.Days[^1].UselessCards);
        }
        PrintHead("sources and uses in a year: krobles, gold, cards");
        // Only the habits without videos, which are the first ones.
        foreach (var (habit, players) in habits.Zip(lives).Take(Habits.Length))
        {
            PrintRow($"{habit}: got {List(players[1].Gains)}; paid {List(players[1].Payments)}");

            // Tuples compare their items in order, so the entries are sorted by krobles, then by
            // gold, then by cards.
            static string List(Dictionary<string, (int Krobles, int Gold, int Cards)> amounts) => string.Join("; ", amounts
                .OrderByDescending(static amount => amount.Value)
                .Select(static amount => $"{amount.Key} {amount.Value.Krobles}, {amount.Value.Gold}, {amount.Value.Cards}"));
        }
    }

    /// <summary>Returns the median. Players who never reached the value come last.</summary>
    private static string GetMiddle(EconomyDiary[] players, Func<EconomyDiary, int?> read) =>
        players.Select(read).OrderBy(static value => value ?? int.MaxValue).ElementAt(players.Length / 2)?.ToString() ?? "never";

    /// <summary>
    /// The empty line ends the table before, and the row of dashes makes the first row a heading in
    /// Markdown.
    /// </summary>
    private static void PrintHead(params string[] columns)
    {
        Console.WriteLine();
        PrintRow([.. columns]);
        PrintRow([.. columns.Select(static _ => "---")]);
    }

    /// <summary>
    /// Cells are converted with ToString, and null becomes an empty cell.
    /// </summary>
    private static void PrintRow(params object[] cells) => Console.WriteLine($"| {string.Join(" | ", cells)} |");
}
