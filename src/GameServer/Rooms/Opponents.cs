using Game.Common.Definitions;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Profile;
using Game.Server.Definitions;
using Game.Server.Fight.Bot;
using GameServer.Players;

namespace GameServer.Rooms;

/// <summary>A participant of a match: a player, or a bot with its parameters.</summary>
internal sealed record BattleMember(UserProfileBattleEntry Entry, Player? Player, BotParameters? Bot);

/// <summary>Creates bots, and the descriptions that players of a queue, team or match see of each other.</summary>
internal static class Opponents
{
    public static UserProfileBattleEntry Describe(Player player, GameModeCode mode)
    {
        var entry = player.Profile.ToProtect<UserProfileBattleEntry>();
        entry.Boosters = [.. player.Profile.GetBoosters(mode)];
        entry.Badges = player.Profile.Badges ?? new();
        return entry;
    }

    /// <summary>Creates a bot with a character that nobody else plays, if possible, and the highest level of the others or one below.</summary>
    public static BattleMember Create(GameWorld world, HostMode mode, IReadOnlyList<BattleMember> members)
    {
        var parameters = mode.Bot
            ?? world.FindFirstBot(members.Select(static member => member.Player).OfType<Player>())
            ?? world.Random.GetItems(world.Bots, 1)[0];
        var others = members.Select(static member => member.Entry).ToArray();
        var visible = BaseDataFacade.Instance.CharacterDefs.Values.Where(static character => !character.IsHiddenInArsenal).ToArray();
        var playable = visible.Where(character => parameters.Characters.Length == 0 || parameters.Characters.Contains(character.Id)).ToArray();
        var free = playable.Where(character => others.All(other => other.InventorySlot?.Character != character.Id)).ToArray();
        var guest = visible
            .Where(character => character.Id == parameters.Guest && others.All(other => other.InventorySlot?.Character != character.Id)).ToArray();
        CharacterDef[][] choices = [guest, free, playable, visible];
        var character = world.Random.GetItems(choices.First(static choice => choice.Length > 0), 1)[0];
        var worn = NewPlayers.CreateCharacter(character, world.Now);
        worn.Level = (byte)Math.Max(0, others.Max(static other => other.Character!.Level) - world.Random.Next(2));
        return new(
            new()
            {
                Id = world.CreateBotId(),
                Name = NewPlayers.CreateName(world.Random, others.Select(static other => other.Name)),
                InventorySlot = new() { Character = character.Id },
                Character = worn,
                Badges = new(),
            },
            null,
            parameters);
    }
}
