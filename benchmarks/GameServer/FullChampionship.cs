using System.Diagnostics;
using ContentBuilder;
using Game.Common.Definitions;
using Game.Common.Entities.Account;
using GameServer.Players;

namespace Benchmarks.GameServer;

/// <summary>Measures how long a championship week with many players keeps the server's thread busy.</summary>
internal static class FullChampionship
{
    private static readonly DateTime Monday = new(2027, 2, 8, 0, 0, 0, DateTimeKind.Utc);

    public static void Run(int count)
    {
        var content = ContentCompiler.Compile(ContentCompiler.FindFolder(AppContext.BaseDirectory));
        BaseDataFacade.Instance.InitFromDto(content.Definitions);
        var folder = Directory.CreateTempSubdirectory("kroble-championship").FullName;
        using (var store = PlayerStore.Open(folder))
        {
            var random = new Random(1);
            var players = Enumerable.Range(0, count).Select(i =>
            {
                var save = NewPlayers.Create(Monday, random);
                var league = (short)(i % content.Host.Leagues.Count);
                save.Profile.Champ = new() { LeagueCur = league, LeagueMax = league };
                store.Add(AccountTypeCode.Device, $"{i}", save);
                return new Player(save);
            }).ToArray();

            Console.WriteLine($"{count} players; milliseconds per player: median, 99 %, maximum; seconds for all");
            Measure("join", player => Update(player, Monday));
            Measure("end a match", player =>
            {
                var change = new ProfileChange(player);
                Championship.Count(change.Save, random.Next(1, 3000), Monday.AddDays(3));
                store.Save(player.Save = change.Save);
            });
            Measure("look at the ranking", player => Championship.GetGroup(player.Save, content.Host.Leagues, store, Monday.AddDays(5)));
            Measure("the next week", player => Update(player, Monday.AddDays(7)));

            void Update(Player player, DateTime now)
            {
                var change = new ProfileChange(player);
                Championship.Update(change, content.Host, store, now, random);
                store.Save(player.Save = change.Save);
            }

            void Measure(string name, Action<Player> action)
            {
                var times = players.Select(player =>
                {
                    var start = Stopwatch.GetTimestamp();
                    action(player);
                    return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
                }).Order().ToArray();
                Console.WriteLine($"{name,-20} {times[count / 2],8:0.00} {times[count * 99 / 100],8:0.00} {times[^1],8:0.00} {times.Sum() / 1000,8:0.0}");
            }
        }
        Directory.Delete(folder, recursive: true);
    }
}
