/*
 * Lets bots fight matches with every main weapon and checks that none has an extreme average
 * place. Play deals the weapons into matches and runs these in parallel, and PlayMatch simulates
 * one match to its end and adds the places to placesByWeapon. A first series is enough if all
 * averages are within the limits; otherwise a longer one is added, and the average over both
 * decides.
 */
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Server.Fight.Bot;
using GameServer.Matches;

namespace GameServer.Tests;

/// <summary>
/// Detects gross mistakes in the balance, such as a digit too many. Finer differences need a thousand matches, see "Characters" in the content's
/// README.
/// </summary>
public sealed class BalanceTests
{
    /// <summary>
    /// With 8 results, the sum of the places has to be from 11 to 29, since 1.3 * 8 = 10.4 and 3.7
    /// * 8 = 29.6.
    /// </summary>
    private const int MatchesForEach = 8;

    // The total number if the first matches look unbalanced, because that may have been luck.
    private const int MatchesInDoubt = 40;

    // Places go from 1 to 4.
    private const double MinAveragePlace = 1.3;
    /// <summary>
    /// A weapon that always came last would have an average of 4, and one that always won an
    /// average of 1.
    /// </summary>
    private const double MaxAveragePlace = 3.7;

    [Fact]
    public void NoMainWeaponAlwaysWinsOrLoses()
    {
        var factory = TestContent.Load();
        var mode = factory.GetMode((long)GameModeCode.BattleForKrobles);
        var definitions = BaseDataFacade.Instance;
        var weapons = definitions.WeaponDefs.Values.Where(static def => def.WeaponType == WeaponType.Main).OrderBy(static def => def.Id).ToArray();
        var placesByWeapon = weapons.ToDictionary(GetName, static _ => new List<int>());
        var rnd = new Rnd(1);
        // This has to come before the check, because Average throws for an empty list.
        Play(MatchesForEach);
        // Only the missing 32 rounds are played, and their places are added to the first 8.
        if (!placesByWeapon.Values.All(static weapon => weapon.Average() is > MinAveragePlace and < MaxAveragePlace))
            Play(MatchesInDoubt - MatchesForEach);
        Assert.All(placesByWeapon, static weapon => Assert.InRange(weapon.Value.Average(), MinAveragePlace, MaxAveragePlace));

        // Several characters may have the same weapon.
        string GetName(WeaponDef weapon) => $"{weapon.Name} of {definitions.CharacterDefs[weapon.CharacterId].Name}";

        void Play(int rounds)
        {
            // Each round adds every weapon once in a new order, so each one gets the same number
            // of places, however the deck is cut into matches. The shuffling is done before the
            // parallel part, because the random generator is shared.
            var deck = new List<WeaponDef>();
            for (var round = 0; round < rounds; round++)
            {
                rnd.Shuffle(weapons);
                deck.AddRange(weapons);
            }
            // The seed depends on the number of rounds, so the second series, from 32000, doesn't
            // repeat the matches of the first, from 8000.
            Parallel.ForEach(deck.Chunk(mode.PlayerCount), (players, _, match) => PlayMatch(players, rounds * 1000 + (int)match));
        }

        void PlayMatch(WeaponDef[] players, int seed)
        {
            // Bots get negative ids: index 0 becomes -1 and index 2 becomes -3. The name is also
            // the key of placesByWeapon.
            var participants = players.Select((weapon, i) =>
                MatchFactory.CreateParticipant(-i - 1, mode.GetTeamId(i), GetName(weapon), definitions.CharacterDefs[weapon.CharacterId]) with
                {
                    MainWeaponDefId = weapon.Id,
                    Bot = new BotParameters(),
                }).ToArray();
            using var host = factory.CreateFor(participants, mode, mode.LocationId, seed);
            // Ticks are run without waiting in between, so a match takes only as long as its
            // computation.
            while (!host.IsOver)
                host.Tick();
            // Matches end on several threads, which add to the same lists.
            lock (placesByWeapon)
            {
                foreach (var row in host.Match.Results!)
                    placesByWeapon[participants[-row.ProfileId - 1].Name].Add(row.Place);
            }
        }
    }
}
