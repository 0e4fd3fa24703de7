/*
 * Turns match statistics, profile changes and client-reported actions into progress on a player's
 * running quests. Each of the three counting entry points hands the private loop a function that
 * maps a quest's definition to an amount, and the loop skips quests for which that amount isn't
 * positive. What a quest measures depends on its ClientTextId, looked up in one switch for matches
 * and another for profiles, so a description that a switch lacks gives 0 there. Progress is
 * written straight into the save's quest list, and QuestBook.AddTasks runs afterwards if anything
 * counted.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Inventory;
using Game.Common.Entities.MatchResult;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Quest;

namespace GameServer.Players;

/// <summary>
/// Counts the progress of quests, from the statistics of matches, from changes of the profile, and from actions that clients report. A quest's
/// relations may restrict it, for example to a character or a mode.
/// </summary>
internal static class QuestCounting
{
    private static BaseDataFacade Definitions => BaseDataFacade.Instance;

    /// <summary>
    /// Both relations are tested before any statistic is read, so a quest tied to character 3 gets
    /// 0 from a row of character 5, however good the match was.
    /// </summary>
    public static void CountMatch(PlayerSave save, PlayerBattleRawStatsDto row, GameModeCode mode) =>
        Count(save, quest => IsAbout(quest, QuestRelation.Character, row.CharacterId) && IsAbout(quest, QuestRelation.GameMode, (int)mode)
            ? GetOfMatch(quest, row)
            : 0);

    /// <summary>
    /// Measures both states of the profile and counts the difference, so the earlier state must be
    /// a snapshot that the change hasn't touched. A fall counts as 0: going from 3 worn items to 1
    /// doesn't take progress away.
    /// </summary>
    public static void CountChange(PlayerSave save, UserProfileEntry before) =>
        Count(save, quest => Math.Max(0, GetOfProfile(quest, save.Profile) - GetOfProfile(quest, before)));

    /// <summary>Counts an action that only the client can observe.</summary>
    /// <returns>Whether it has counted for any quest.</returns>
    public static bool CountSpecial(PlayerSave save, SpecialQuestType type) => Count(save, quest => type != 0 && quest.SpecialType == type ? 1 : 0);

    /// <summary>Returns the initial count of a quest. Tasks include what the player has achieved before.</summary>
    public static int GetStart(QuestClientInfo quest, UserProfileEntry profile) => quest.Type == QuestType.Task ? GetOfProfile(quest, profile) : 0;

    /// <summary>
    /// Expects a running quest and a positive count, which the loop in Count ensures; neither is
    /// checked here. With an Amount of 10, a counter of 8 and a count of 5 end at 10, and the quest
    /// is completed.
    /// </summary>
    public static UserQuestDto Advance(UserQuestDto quest, QuestClientInfo info, int count)
    {
        // Quests of a single match keep their best result, the others a sum: matches with 4 and
        // then 7 leave 7 in the first case and 11 in the second.
        quest.Counter = IsOfSingleMatch(info) ? Math.Max(quest.Counter, count) : quest.Counter + count;
        quest.Counter = Math.Min(quest.Counter, info.Amount);
        if (quest.Counter >= info.Amount)
            quest.State = UserQuestState.Completed;
        return quest;
    }

    private static bool Count(PlayerSave save, Func<QuestClientInfo, int> count)
    {
        var (quests, isCounted) = (save.Quests.Quests, false);
        // Goes by index because entries are assigned during the walk, which would make a foreach
        // over the list throw.
        for (var i = 0; i < quests.Count; i++)
        {
            // The order matters: the counting function needs a definition, so it is called only
            // for running quests whose id is still defined. The last pattern also binds the
            // positive amount that Advance receives below.
            if (quests[i].State != UserQuestState.Running
                || !Definitions.QuestClientDefs.TryGetValue(quests[i].Id, out var info) || count(info) is not (> 0 and var more))
            {
                continue;
            }
            quests[i] = Advance(quests[i], info, more);
            isCounted = true;
        }
        // Waits until the loop is done, so that the list isn't extended while it is being walked,
        // and is skipped when no counter has moved.
        if (isCounted)
            QuestBook.AddTasks(save);
        return isCounted;
    }

    /// <summary>
    /// A quest without relations, or without this one, is unrestricted and matches any id. Only a
    /// relation that is present and names another id excludes it.
    /// </summary>
    public static bool IsAbout(QuestClientInfo quest, QuestRelation relation, int id) =>
        quest.Relations?.TryGetValue(relation, out var wanted) != true || wanted == id;

    /// <summary>
    /// Variants of a description share an arm, because CountMatch has already checked character and
    /// mode. A win needs a score above 0 as well as first place, so finishing first with 0 points
    /// doesn't count.
    /// </summary>
    private static int GetOfMatch(QuestClientInfo quest, PlayerBattleRawStatsDto row) => quest.ClientTextId switch
    {
        QuestDescription.Play or QuestDescription.Play_Mode => 1,
        QuestDescription.Win or QuestDescription.Win_Kid or QuestDescription.Win_Mode or QuestDescription.First_Kid => row is { Place: 1, Score: > 0 } ? 1 : 0,
        QuestDescription.Collector or QuestDescription.Collector_Kid or QuestDescription.Collector_Mode or QuestDescription.Collector_Mode_In_Single =>
            row.KroblesPutIntoCollector,
        QuestDescription.Kill_Zombie or QuestDescription.Kill_Zombie_Kid => row.ZombiesKilled,
        QuestDescription.Kill_Zombie_Current or QuestDescription.Kill_Zombie_Current_Kid or QuestDescription.Kill_Zombie_Current_Mode
            or QuestDescription.Kill_Zombie_Current_Mode_In_Single => GetOfToy(quest, row.ZombiesKilledByTags),
        QuestDescription.Damage_Zombie => row.DamageToZombies,
        QuestDescription.Damage_Zombie_Current => GetOfToy(quest, row.DamageToZombiesByTags),
        QuestDescription.Perk or QuestDescription.Perk_Kid => row.PerkUsages,
        QuestDescription.Rage or QuestDescription.Rage_Kid or QuestDescription.Rage_Kid_In_Single => row.RageUsages,
        QuestDescription.Trap or QuestDescription.Trap_Kid or QuestDescription.Trap_Kid_In_Single => row.KillAssists,
        QuestDescription.Trap_By_Zombie => row.KillAssistsByTags.GetValueOrDefault(KillAssistTag.Enemy),
        QuestDescription.Drop_Kroble or QuestDescription.Drop_Kroble_Kid_In_Single => row.CollectedResources.GetValueOrDefault(ArenaResourceType.Krobles),
        // Batteries and plasters count together.
        QuestDescription.Drop_Aid =>
            row.CollectedResources.GetValueOrDefault(ArenaResourceType.Health) + row.CollectedResources.GetValueOrDefault(ArenaResourceType.RageEnergy),
        QuestDescription.Grave_Kid => row.KroblesFromGraves,
        QuestDescription.Steal_Kid => row.KroblesByPerk,
        QuestDescription.Leader_Kid_Mode => row.TimesBecomeLeader,
        _ => 0,
    };

    /// <summary>
    /// Unlike in IsAbout, a missing relation gives 0 here, because there is no toy whose count
    /// could be looked up.
    /// </summary>
    private static int GetOfToy(QuestClientInfo quest, Dictionary<int, int> counts) =>
        quest.Relations?.TryGetValue(QuestRelation.Zombie, out var toy) == true ? counts.GetValueOrDefault(toy) : 0;

    /// <summary>
    /// A description listed here also needs its arm in GetOfMatch. If it is only there, Advance
    /// adds up its matches instead of keeping the best one.
    /// </summary>
    private static bool IsOfSingleMatch(QuestClientInfo quest) => quest.ClientTextId
        is QuestDescription.Collector_Mode_In_Single or QuestDescription.Kill_Zombie_Current_Mode_In_Single or QuestDescription.Rage_Kid_In_Single
        or QuestDescription.Trap_Kid_In_Single or QuestDescription.Drop_Kroble_Kid_In_Single;

    /// <summary>
    /// Returns a total, not a change: GetStart uses it as it is, while CountChange subtracts two of
    /// them. Fixed offsets cancel out there, so going from 3 characters to 4 gives 3 - 2 = 1.
    /// </summary>
    private static int GetOfProfile(QuestClientInfo quest, UserProfileEntry profile)
    {
        var characters = profile.Characters.Where(character => IsAbout(quest, QuestRelation.Character, character.Key));
        // The highest rank falls back to 0 if no character matches, where Max alone would throw.
        // Unlocking the wanted character at rank 0 therefore raises the total from 0 to 1.
        return quest.ClientTextId switch
        {
            QuestDescription.Upgrade_Character or QuestDescription.Upgrade_Characters => characters.Sum(static character => character.Value.Level),
            // The first character doesn't count, because everybody has it.
            QuestDescription.Unlock_Characters => characters.Count() - 1,
            // Ranks start with 0.
            QuestDescription.Rank or QuestDescription.Rank_Character => characters.Select(static character => character.Value.Rank + 1).DefaultIfEmpty().Max(),
            QuestDescription.Customize => characters.Sum(static character => CountWorn(character.Key, character.Value)),
            QuestDescription.Unlock_Skin or QuestDescription.Unlock_Skins => CountFound(InventoryItemType.Skin),
            QuestDescription.Unlock_Stand or QuestDescription.Unlock_Stands => CountFound(InventoryItemType.Pedestal),
            QuestDescription.Unlock_Grave or QuestDescription.Unlock_Graves => CountFound(InventoryItemType.Grave),
            _ => 0,
        };

        // An entry with level 0 isn't owned yet. Items that the inventory model doesn't know have
        // no type and are left out.
        int CountFound(InventoryItemType type) => profile.CustomizationItems.Count(item => item.Value.Level > 0
            && !IsFirstLook(item.Key)
            && IsAbout(quest, QuestRelation.CustomizationItem, item.Key)
            && Definitions.InventoryModel.InventoryItems.GetValueOrDefault(item.Key)?.ItemType == type);
    }

    /// <summary>Whether the item is a default one of any character, which doesn't count as found.</summary>
    private static bool IsFirstLook(int itemId) => Definitions.CharacterDefs.Values.Any(character =>
        character.DefaultItems is var defaults && (defaults.Skin == itemId || defaults.Pedestal == itemId || defaults.Grave == itemId));

    /// <summary>Counts the items that a character wears instead of its default ones.</summary>
    private static int CountWorn(int characterId, UserCharacterDto character)
    {
        if (!Definitions.CharacterDefs.TryGetValue(characterId, out var definition))
            return 0;
        var defaults = definition.DefaultItems;
        // Gives 0 to 3, one for each differing slot: a changed pedestal with the default skin and
        // grave is 1.
        return (character.Skin == defaults.Skin ? 0 : 1) + (character.Pedestal == defaults.Pedestal ? 0 : 1) + (character.Grave == defaults.Grave ? 0 : 1);
    }
}
