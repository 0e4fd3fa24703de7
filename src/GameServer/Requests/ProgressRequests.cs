using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Protocol;
using GameServer.Players;
using GameServer.Rooms;

namespace GameServer.Requests;

/// <summary>What players have reached, and what they get for it.</summary>
internal static class ProgressRequests
{
    public static void Register(RequestTable requests)
    {
        var world = requests.World;
        requests.Change((ProfileChange change, PlayerMessage.GetTrophyRoadRewardC2S request) =>
        {
            // False: reached and not yet taken.
            if (!change.Profile.ReachedTrGoals.TryGetValue(request.GoalId, out var isTaken) || isTaken
                || !BaseDataFacade.Instance.TrophyRoadDef.GoalsByIds.TryGetValue(request.GoalId, out var goal))
                return new PlayerMessage.GetTrophyRoadRewardS2C { Rewards = [] };
            change.Profile.ReachedTrGoals[request.GoalId] = true;
            return new PlayerMessage.GetTrophyRoadRewardS2C { Status = StatusCode.Ok, Rewards = Give(change, goal.Reward, goal.BonusReward) };
        });
        requests.Change((ProfileChange change, PlayerMessage.GetBattlePassRewardC2S request) =>
        {
            var reward = TakePassReward(change, request.TierId, request.RewardType);
            return reward is null
                ? new PlayerMessage.GetBattlePassRewardS2C { Rewards = [] }
                : new PlayerMessage.GetBattlePassRewardS2C { Result = StatusCode.Ok, Rewards = Give(change, reward) };
        });
        requests.Change(static (ProfileChange change, PlayerMessage.UpdateShownBattlePassSeasonC2S _) =>
        {
            change.Profile.LastShownBpSeasonId = change.Profile.LastBpSeasonId;
            change.Accept();
            return new PlayerMessage.UpdateShownBattlePassSeasonS2C { Rewards = [] };
        });

        requests.Change(static (ProfileChange change, PlayerMessage.SetTutorialShownC2S _) =>
        {
            // Said twice, it counts once.
            if (change.Player.Room is TutorialRoom played && FirstMatches.GetScripted(change.Profile) == played.Mode)
            {
                FirstMatches.Count(change.Profile, GameModeCode.Undefined);
                change.Accept();
            }
            return new PlayerMessage.SetTutorialShownS2C();
        });
        requests.Change(static (ProfileChange change, PlayerMessage.SkipMetaTutorialC2S _) =>
        {
            change.Profile.IsMetaTutorialSkipped = true;
            change.Accept();
            return new PlayerMessage.SkipMetaTutorialS2C();
        });
        requests.On((Player player, PlayerMessage.SaveCompletedScenarioC2S message) =>
        {
            var change = new ProfileChange(player);
            if (change.Profile.CompletedScenarios.Contains(message.ScenarioId))
                return;
            change.Profile.CompletedScenarios.Add(message.ScenarioId);
            world.Apply(change);
        });

        // Nobody has quests yet: these answers say so.
        requests.Answer(static (Player _, PlayerMessage.QuestGetAllC2S _) => new PlayerMessage.QuestGetAllS2C { UserQuests = [] });
        requests.Answer(static (Player _, PlayerMessage.QuestFinishC2S _) => new PlayerMessage.QuestFinishS2C { Rewards = [] });
        requests.On(static (Player _, PlayerMessage.QuestTriggerSpecialC2S _) => { });
        requests.Answer(static (Player _, PlayerMessage.ClaimDailyLoginRewardC2S _) => new PlayerMessage.ClaimDailyLoginRewardS2C { Rewards = [] });

        List<StuffRewardDescription?> Give(ProfileChange change, params ReadOnlySpan<StuffRewardDescription?> rewards)
        {
            var given = new List<StuffRewardDescription?>();
            foreach (var reward in rewards)
            {
                if (reward is not null)
                    given.AddRange(change.Grant(reward, world.Now, world.Random));
            }
            change.Accept();
            return given;
        }
    }

    private static StuffRewardDescription? TakePassReward(ProfileChange change, int tierId, BattlePassRewardType type)
    {
        var pass = BaseDataFacade.Instance.BattlePassDef;
        if (type == BattlePassRewardType.FinalReward)
            return TakeFinalReward(change);
        if (!change.Profile.BpTiers.TryGetValue(tierId, out var tier) || !pass.AllSeasonsTiers.TryGetValue(tierId, out var definition))
            return null;
        switch (type)
        {
            case BattlePassRewardType.FreeReward when !tier.IsFreeRewardReceived:
                tier.IsFreeRewardReceived = true;
                return definition.FreeReward;
            case BattlePassRewardType.PaidReward when !tier.IsPaidRewardReceived && change.Profile.BpPremiums.Contains(pass.SeasonsByTierIds[tierId].Id):
                tier.IsPaidRewardReceived = true;
                return definition.PaidReward;
            default:
                return null;
        }
    }

    private static StuffRewardDescription? TakeFinalReward(ProfileChange change)
    {
        var (waiting, season) = (change.Profile.BpFinalRewards, change.Profile.LastBpSeasonId);
        if (waiting.GetValueOrDefault(season) <= 0 || BaseDataFacade.Instance.BattlePassDef.SeasonsByIds[season].FinalTier is not { } tier)
            return null;
        waiting[season]--;
        return tier.Reward;
    }
}
