using Game.Common.Entities.Enums;
using Game.Common.Entities.Quest;
using Game.Common.Protocol;
using GameServer.Players;
using GameServer.Rooms;

namespace GameServer.Requests;

/// <summary>What players are asked to do, and what it brings.</summary>
internal static class QuestRequests
{
    public static void Register(RequestTable requests)
    {
        var world = requests.World;
        // Whoever asks is shown those of today.
        requests.Answer((Player player, PlayerMessage.QuestGetAllC2S _) =>
        {
            // In the lobby that is at midnight, when a season may end as well.
            if (player.Room is LobbyRoom)
                world.Refresh(player);
            Renew(player, world);
            return new PlayerMessage.QuestGetAllS2C { UserQuests = [.. player.Save.Quests.Quests.Where(static quest => quest.State != UserQuestState.Finished)] };
        });
        requests.Change((ProfileChange change, PlayerMessage.QuestFinishC2S request) =>
        {
            if (QuestBook.Take(change.Save, request.QuestId) is not { } reward)
                return new PlayerMessage.QuestFinishS2C { Rewards = [] };
            change.Type = UserProfileChangeType.Quest;
            change.Accept();
            return new PlayerMessage.QuestFinishS2C { Rewards = [.. change.Grant(reward, world)] };
        });
        requests.On((Player player, PlayerMessage.QuestTriggerSpecialC2S message) =>
        {
            var change = new ProfileChange(player);
            if (QuestCounting.CountSpecial(change.Save, message.QuestType))
                world.Apply(change);
        });
    }

    /// <summary>Gives the player those of today, if he hasn't got them yet.</summary>
    public static void Renew(Player player, GameWorld world)
    {
        var save = player.Save.Copy();
        if (!QuestBook.Roll(save, world.Schedule, world.Now, world.Random))
            return;
        world.Store.Save(save);
        player.Save = save;
    }

    /// <summary>Tells how far each has come that isn't as it was.</summary>
    public static void Tell(Player player, QuestSave before)
    {
        foreach (var quest in player.Save.Quests.Quests)
        {
            if (!before.Quests.Exists(known => (known.Id, known.State, known.Counter) == (quest.Id, quest.State, quest.Counter)))
                player.Send(new PlayerMessage.QuestUpdatedS2C { UserQuest = quest });
        }
    }
}
