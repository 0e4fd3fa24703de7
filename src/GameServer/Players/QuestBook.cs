using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Quest;
using GameServer.Rooms;

namespace GameServer.Players;

/// <summary>Assigns quests and gives their rewards. Completed quests stay until the reward is claimed.</summary>
internal static class QuestBook
{
    private static BaseDataFacade Definitions => BaseDataFacade.Instance;

    /// <summary>Replaces quests that have expired. Returns whether any has changed.</summary>
    public static bool Roll(PlayerSave save, ModeSchedule schedule, DateTime now, Random random)
    {
        var quests = save.Quests;
        var days = Definitions.QuestRollingDefs;
        var count = quests.Quests.Count;
        quests.Quests.RemoveAll(static quest => !Definitions.QuestClientDefs.ContainsKey(quest.Id));
        var isChanged = quests.Quests.Count != count;
        isChanged |= AddTasks(save);

        // The stored dates may be in the future, if the clock was ahead.
        var daily = QuestDays.GetLatest(days.DailyCount, now);
        var season = QuestDays.GetLatest(days.SeasonCountFree, now);
        if (quests.DailyDate != daily)
        {
            quests.DailyDate = daily;
            Renew(QuestType.Daily, QuestDays.GetNext(days.DailyCount, now), Count(days.DailyCount, daily), 0, Count(days.DailyVipCount, daily));
        }
        if (quests.SeasonDate != season)
        {
            quests.SeasonDate = season;
            Renew(
                QuestType.Season, QuestDays.GetNext(days.SeasonCountFree, now),
                Count(days.SeasonCountFree, season), Count(days.SeasonCountPaid, season), Count(days.SeasonCountVip, season));
        }
        return isChanged;

        static int Count(IReadOnlyList<int>? counts, DateTime day) => QuestDays.GetCount(counts, day);

        void Renew(QuestType type, DateTime until, int free, int paid, int vip)
        {
            isChanged = true;
            int[] before = [.. quests.Quests.Select(static quest => quest.Id)];
            quests.Quests.RemoveAll(quest => Definitions.QuestClientDefs[quest.Id] is var info && info.Type == type
                && !(quest.State == UserQuestState.Completed && (IsOpen(info, save.Profile) || IsLeftover(info, save.Profile))));
            // The previous quests are only repeated if there are no others.
            var possible = GetPossible(save, type, schedule, now, until, random).OrderBy(quest => before.Contains(quest.Id)).ToArray();
            foreach (var quest in possible.Where(static quest => quest is { IsPaid: false, IsVip: false }).Take(free)
                .Concat(possible.Where(static quest => quest.IsPaid).Take(paid))
                .Concat(possible.Where(static quest => quest is { IsVip: true, IsPaid: false }).Take(vip)))
                Add(save, quest);
        }
    }

    /// <summary>Adds tasks. Those with the same goal come one after another, by amount, and continue the count of the last one.</summary>
    public static bool AddTasks(PlayerSave save)
    {
        var count = save.Quests.Quests.Count;
        foreach (var same in Definitions.QuestClientDefs.Values.Where(static quest => quest.Type == QuestType.Task)
            .GroupBy(static task => (task.ClientTextId, string.Join(' ', task.Relations ?? []))))
        {
            var reached = 0;
            foreach (var task in same.OrderBy(static task => task.Amount))
            {
                if (!save.Quests.Quests.Exists(other => other.Id == task.Id))
                    Add(save, task, reached);
                if (save.Quests.Quests.Find(other => other.Id == task.Id).State == UserQuestState.Running)
                    break;
                reached = task.Amount;
            }
        }
        return save.Quests.Quests.Count != count;
    }

    /// <summary>Adds another daily quest in place of a finished one. Returns false if there is no place or no quest.</summary>
    public static bool TryAddDaily(PlayerSave save, ModeSchedule schedule, DateTime now, Random random)
    {
        if (!HasRoom(save) || GetPossible(save, QuestType.Daily, schedule, now, now, random).FirstOrDefault(static quest => !quest.IsVip) is not { } another)
            return false;
        Add(save, another);
        return true;
    }

    /// <summary>
    /// Claims the reward of a quest. Returns null if it isn't completed, was already claimed, or requires a pass that the player lacks.
    /// </summary>
    public static StuffRewardDescription? Take(PlayerSave save, int questId)
    {
        var isDone = save.Quests.Quests.Exists(quest => quest.Id == questId && quest.State == UserQuestState.Completed);
        return isDone && Definitions.QuestClientDefs.TryGetValue(questId, out var info) && IsOpen(info, save.Profile) ? Pay(save, questId) : null;
    }

    /// <summary>Claims the quests that were completed with last season's pass, since the new season requires another pass.</summary>
    public static IReadOnlyList<StuffRewardDescription> TakeLeftovers(PlayerSave save) =>
        PayDone(save, quest => !IsOpen(quest, save.Profile) && IsLeftover(quest, save.Profile));

    /// <summary>Claims the completed VIP quests of a player who is no longer a VIP.</summary>
    public static IReadOnlyList<StuffRewardDescription> TakeVipRewards(PlayerSave save) =>
        PayDone(save, static quest => quest is { IsVip: true, IsPaid: false });

    private static StuffRewardDescription[] PayDone(PlayerSave save, Predicate<QuestClientInfo> isDue) =>
    [
        .. save.Quests.Quests
            .Where(quest => quest.State == UserQuestState.Completed && Definitions.QuestClientDefs.TryGetValue(quest.Id, out var info) && isDue(info))
            .ToArray().Select(quest => Pay(save, quest.Id)),
    ];

    private static bool HasRoom(PlayerSave save)
    {
        var (days, date) = (Definitions.QuestRollingDefs, save.Quests.DailyDate);
        return save.Quests.Quests.Count(static quest => quest.State != UserQuestState.Finished && Definitions.QuestClientDefs[quest.Id].Type == QuestType.Daily)
            < QuestDays.GetCount(days.DailyCount, date) + QuestDays.GetCount(days.DailyVipCount, date);
    }

    private static bool IsOpen(QuestClientInfo quest, UserProfileEntry profile) =>
        (!quest.IsPaid || profile.BpPremiums.Contains(profile.LastBpSeasonId)) && (!quest.IsVip || ProfileUpkeep.IsVip(profile));

    /// <summary>Whether the quest belongs to last season's pass, and the player hasn't seen the new season yet.</summary>
    private static bool IsLeftover(QuestClientInfo quest, UserProfileEntry profile) => quest is { IsPaid: true, IsVip: false }
        && profile.LastShownBpSeasonId != profile.LastBpSeasonId && profile.BpPremiums.Contains(profile.LastShownBpSeasonId);

    private static StuffRewardDescription Pay(PlayerSave save, int questId)
    {
        var (quests, info) = (save.Quests.Quests, Definitions.QuestClientDefs[questId]);
        var index = quests.FindIndex(quest => quest.Id == questId);
        quests[index] = quests[index] with { State = UserQuestState.Finished };
        return new() { StuffId = info.RewardStuffId, Amount = info.RewardStuffCount };
    }

    /// <summary>
    /// Returns the quests that the player doesn't have yet and can complete, in random order: they own the character, their characters have
    /// enough levels left to upgrade, and the mode is available in time.
    /// </summary>
    private static QuestClientInfo[] GetPossible(PlayerSave save, QuestType type, ModeSchedule schedule, DateTime now, DateTime until, Random random)
    {
        QuestClientInfo[] possible =
        [
            .. Definitions.QuestClientDefs.Values.Where(quest => quest.Type == type
                && !save.Quests.Quests.Exists(other => other.Id == quest.Id)
                && IsPossible(quest.Relations ?? []) && CanLearn(quest)),
        ];
        random.Shuffle(possible);
        return possible;

        bool IsPossible(Dictionary<QuestRelation, int> relations) =>
            (!relations.TryGetValue(QuestRelation.Character, out var character) || save.Profile.Characters.ContainsKey(character))
            && (!relations.TryGetValue(QuestRelation.GameMode, out var mode) || IsOffered((GameModeCode)mode));

        bool CanLearn(QuestClientInfo quest) => quest.ClientTextId is not (QuestDescription.Upgrade_Character or QuestDescription.Upgrade_Characters)
            || save.Profile.Characters.Where(character => QuestCounting.IsAbout(quest, QuestRelation.Character, character.Key))
                .Sum(static character => Definitions.CharacterUpgradeRequirementsDefs.Count - 1 - character.Value.Level) >= quest.Amount;

        bool IsOffered(GameModeCode mode)
        {
            for (var day = now; day == now || day < until; day = day.AddDays(1))
            {
                if (schedule.IsOffered(mode, save.Profile, day))
                    return true;
            }
            return false;
        }
    }

    private static void Add(PlayerSave save, QuestClientInfo quest, int reached = 0) => save.Quests.Quests.Add(
        QuestCounting.Advance(new() { Id = quest.Id, State = UserQuestState.Running }, quest, Math.Max(reached, QuestCounting.GetStart(quest, save.Profile))));
}
