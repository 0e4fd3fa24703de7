using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Account;
using Game.Server.Definitions;
using GameServer.Players;

namespace Benchmarks.GameServer;

/// <summary>People who have played for weeks. There is more to store and send of them than of newcomers, and they have something to take and to spend.</summary>
internal static class RegularPlayers
{
    private const int MostLevels = 6;
    private const int GoalsTaken = 20;
    private const int GoalsWaiting = 6;
    private const int TiersWaiting = 8;
    private const int Krobles = 20_000;
    private const int Gold = 1_000;

    /// <summary>Before the server opens the store.</summary>
    /// <param name="folder">Of the store.</param>
    /// <param name="rules">The server's.</param>
    /// <param name="tokens">They sign in with them.</param>
    public static void Add(string folder, HostTable rules, IEnumerable<string> tokens)
    {
        using var store = PlayerStore.Open(folder);
        var random = new Random(1);
        foreach (var token in tokens)
            store.Add(AccountTypeCode.Device, token, Create(rules, random));
    }

    private static PlayerSave Create(HostTable rules, Random random)
    {
        var (data, now) = (BaseDataFacade.Instance, DateTime.UtcNow);
        var save = NewPlayers.Create(now, random);
        var profile = save.Profile;
        foreach (var character in data.CharacterDefs.Values)
        {
            profile.Characters.TryAdd(character.Id, NewPlayers.CreateCharacter(character, now));
            profile.Characters[character.Id].Level = (byte)random.Next(MostLevels);
        }
        (profile.Resources[ResourceType.Krobles], profile.Resources[ResourceType.GoldKrobles]) = (Krobles, Gold);
        foreach (var (i, goal) in data.TrophyRoadDef.GoalsByIds.Keys.Order().Take(GoalsTaken + GoalsWaiting).Index())
            profile.ReachedTrGoals[goal] = i < GoalsTaken;
        ProfileUpkeep.Apply(save, now, rules);
        SeasonPass.AddTiers(profile, TiersWaiting);
        return save;
    }
}
