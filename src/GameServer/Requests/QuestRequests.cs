/*
 * Lists a player's quests, pays their rewards and counts special quest events. Renew and
 * SendUpdates are public, so other code can roll new quests or report progress too. Renew stores
 * its own result, which is why the list request can use Answer, while finishing a quest goes
 * through Change.
 */
using Game.Common.Entities.Enums;
using Game.Common.Entities.Quest;
using Game.Common.Protocol;
using GameServer.Players;
using GameServer.Rooms;

namespace GameServer.Requests;

/// <summary>Requests for quests and their rewards.</summary>
internal static class QuestRequests
{
    public static void Register(RequestTable requests)
    {
        var world = requests.World;
        requests.Answer((Player player, PlayerMessage.QuestGetAllC2S _) =>
        {
            // Clients in the lobby send this at midnight, when a season may end, too.
            if (player.Room is LobbyRoom)
                world.Refresh(player);
            Renew(player, world);
            // Read from player.Save only now, because Renew may just have replaced it.
            return new PlayerMessage.QuestGetAllS2C
            {
                UserQuests = [.. player.Save.Quests.Quests.Where(static quest => quest.State != UserQuestState.Finished)],
            };
        });
        requests.Change((ProfileChange change, PlayerMessage.QuestFinishC2S request) =>
        {
            // Null means there is no reward to take for this id, and the change is left
            // unaccepted.
            if (QuestBook.Take(change.Save, request.QuestId) is not { } reward)
                return new PlayerMessage.QuestFinishS2C { Rewards = [] };
            change.Type = UserProfileChangeType.Quest;
            change.Accept();
            return new PlayerMessage.QuestFinishS2C { Rewards = [.. change.Grant(reward, world)] };
        });
        requests.On((Player player, PlayerMessage.QuestTriggerSpecialC2S message) =>
        {
            var change = new ProfileChange(player);
            // Events that don't count for any quest cause no write and no message to the client.
            if (QuestCounting.CountSpecial(change.Save, message.QuestType))
                world.Apply(change);
        });
    }

    /// <summary>Assigns today's quests, unless the player already has them.</summary>
    public static void Renew(Player player, GameWorld world)
    {
        // Roll edits the save it is given, so it works on a copy that is dropped if there is
        // nothing to assign.
        var save = player.Save.Copy();
        if (!QuestBook.Roll(save, world.Schedule, world.Now, world.Random))
            return;
        // Stored before the player gets it: if saving throws, the player keeps the old quests in
        // memory, which match the store.
        world.Store.Save(save);
        player.Save = save;
    }

    /// <summary>Sends all quests that have changed.</summary>
    public static void SendUpdates(Player player, QuestSave before)
    {
        // The earlier save must be a separate copy, or nothing would differ. A quest whose counter
        // went from 3 to 4 is sent, and so is one with a new id. Quests that have disappeared are
        // not reported.
        foreach (var quest in player.Save.Quests.Quests)
        {
            if (!before.Quests.Exists(other => (other.Id, other.State, other.Counter) == (quest.Id, quest.State, quest.Counter)))
                player.Send(new PlayerMessage.QuestUpdatedS2C { UserQuest = quest });
        }
    }
}
