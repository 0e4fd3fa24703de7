using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Account;
using Game.Server.Definitions;
using GameServer.Players;

namespace Benchmarks.GameServer;

/// <summary>Creates players who have played for weeks. They have larger profiles than newcomers, and rewards to take.</summary>
internal static class RegularPlayers
{
    private const int MaxLevels = 6;
    private const int GoalsTaken = 20;
    private const int GoalsWaiting = 6;
    private const int TiersWaiting = 8;
    private const int Krobles = 20_000;
    private const int Gold = 1_000;

    /// <summary>Adds the players to a store. The server must not have opened it yet.</summary>
    /// <param name="folder">The folder of the store.</param>
    /// <param name="tokens">The tokens with which the players sign in.</param>
    public static void Add(string folder, HostTable rules, IEnumerable<string> tokens)
    {
        using var store = PlayerStore.Open(folder);
        var random = new Random(1);
        foreach (var token in tokens)
            store.Add(AccountTypeCode.Device, token, Create(rules, random));
    }

    private static PlayerSave Create(HostTable rules, Random random)
    {
        var data = BaseDataFacade.Instance;
        var now = DateTime.UtcNow;
        var save = NewPlayers.Create(now, random);
        var profile = save.Profile;
        foreach (var character in data.CharacterDefs.Values)
        {
            profile.Characters.TryAdd(character.Id, NewPlayers.CreateCharacter(character, now));
            profile.Characters[character.Id].Level = (byte)random.Next(MaxLevels);
        }
        profile.Resources[ResourceType.Krobles] = Krobles;
        profile.Resources[ResourceType.GoldKrobles] = Gold;
        foreach (var (i, goal) in data.TrophyRoadDef.GoalsByIds.Keys.Order().Take(GoalsTaken + GoalsWaiting).Index())
            profile.ReachedTrGoals[goal] = i < GoalsTaken;
        ProfileUpkeep.Apply(save, now, rules);
        SeasonPass.AddTiers(profile, TiersWaiting);
        return save;
    }
}
