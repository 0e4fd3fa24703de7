/*
 * Handles the requests that refill the treasury or pay a reward for a watched video. Register adds
 * the handlers to the request table, and each gets a ProfileChange to work on. The two timer
 * checks accept the change only if upkeep altered something, while the reward handlers leave
 * validation, counting and acceptance to Watch. They must check its result before granting
 * anything, because it also reports refused videos and used-up limits.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Enums;
using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Requests;

/// <summary>Requests for treasury refills and rewards for videos. Each video counts once, and there is a daily limit.</summary>
internal static class TreasuryRequests
{
    private const int VideosRemembered = 100;
    /// <summary>
    /// Accepted ids are kept in the save, so this bounds the size of each entry.
    /// </summary>
    private const int MaxVideoIdLength = 128;

    public static void Register(RequestTable requests)
    {
        var world = requests.World;
        requests.Change((ProfileChange change, PlayerMessage.CheckTreasuryTimerC2S _) =>
        {
            var wasUpdated = ProfileUpkeep.RefillTreasury(change.Profile, world.Now);
            if (wasUpdated)
                change.Accept();
            // GetNextRefill returns null when no refill is due. The subtraction then gives null as
            // well, and the client receives TimeSpan.MaxValue.
            return new PlayerMessage.CheckTreasuryTimerS2C
            {
                WasUpdated = wasUpdated,
                TimeUntilUpdate = ProfileUpkeep.GetNextRefill(change.Profile) - world.Now ?? TimeSpan.MaxValue,
            };
        });
        requests.Change((ProfileChange change, PlayerMessage.CheckAdTimerC2S _) =>
        {
            var wasUpdated = ProfileUpkeep.Apply(change.Save, world.Now, world.Rules);
            if (wasUpdated)
                change.Accept();
            // UpdateTime is read after Apply, so the answer includes whatever the upkeep changed.
            return new PlayerMessage.CheckAdTimerS2C { WasUpdated = wasUpdated, TimeUntilUpdate = change.Profile.AdRewards.UpdateTime - world.Now };
        });

        requests.Change((ProfileChange change, PlayerMessage.RefillTreasuryC2S request) =>
        {
            var result = Watch(change, AdRewardPointCode.TreasuryRefill, request.VideoId);
            if (result == AdRewardResultCode.Success)
                ProfileUpkeep.TopUpTreasury(change.Profile);
            return new PlayerMessage.RefillTreasuryS2C { Result = result };
        });
        requests.Change((ProfileChange change, PlayerMessage.ClaimStoreGiftC2S request) =>
        {
            var gifts = BaseDataFacade.Instance.Ads.StoreGiftGoodIds;
            // An empty gift list is refused before Watch, so the video isn't used up and the
            // modulo below never divides by zero.
            var result = gifts.Count == 0 ? AdRewardResultCode.LimitExceeded : Watch(change, AdRewardPointCode.StoreGifts, request.VideoId);
            if (result != AdRewardResultCode.Success)
                return new PlayerMessage.ClaimStoreGiftS2C { Result = result, Rewards = [] };
            // Gifts rotate. With 3 gifts and a stored index of 2, the player gets gift 2 and 0 is
            // stored. The index is wrapped again on reading, because the list may have become
            // shorter since: a stored 5 also gives gift 2.
            var next = change.Profile.AdRewards.CurrentStoreGift;
            change.Profile.AdRewards.CurrentStoreGift = (next + 1) % gifts.Count;
            var good = BaseDataFacade.Instance.Shop.GetGoodById(gifts[next % gifts.Count]);
            return new PlayerMessage.ClaimStoreGiftS2C
            {
                Result = result,
                Rewards = [.. change.Grant(new() { StuffId = good.StuffId, Amount = good.Amount }, world)],
            };
        });
        requests.Change((ProfileChange change, PlayerMessage.ClaimBattleBonusC2S request) =>
        {
            var bonus = BaseDataFacade.Instance.Ads.BattleReward;
            var result = Watch(change, AdRewardPointCode.BattleBonus, request.VideoId);
            if (result != AdRewardResultCode.Success)
                return new PlayerMessage.ClaimBattleBonusS2C { Result = result };
            change.Add(ResourceType.Krobles, bonus.FixedKrobles);
            change.AddBattlePoints(bonus.FixedBp);
            // These are credits for later matches: MatchPayment takes one per match from players
            // who aren't VIPs.
            change.Add(ResourceType.BattleAdBonuses, bonus.BonusCount);
            return new PlayerMessage.ClaimBattleBonusS2C
            {
                Result = result,
                Krobles = bonus.FixedKrobles,
                Bp = bonus.FixedBp,
                BonusCount = bonus.BonusCount,
            };
        });
        requests.Change((ProfileChange change, PlayerMessage.ClaimExtraQuestC2S request) =>
        {
            // After a match that ended past midnight, clients may send this before today's quests are assigned.
            QuestBook.Roll(change.Save, world.Schedule, world.Now, world.Random);
            // The quest is added before Watch runs, so a player who can't get another one doesn't
            // lose a video. If Watch then refuses, this handler doesn't accept the change.
            if (!QuestBook.TryAddDaily(change.Save, world.Schedule, world.Now, world.Random))
                return new PlayerMessage.ClaimExtraQuestS2C { Result = AdRewardResultCode.LimitExceeded };
            // VIPs get the quest without a video.
            var video = ProfileUpkeep.IsVip(change.Profile) && string.IsNullOrEmpty(request.VideoId) ? $"quest {Guid.NewGuid()}" : request.VideoId;
            // The generated id is new each time and 42 characters long, so it passes the checks in
            // Watch. The daily limit still applies to VIPs.
            return new PlayerMessage.ClaimExtraQuestS2C { Result = Watch(change, AdRewardPointCode.ExtraDailyQuest, video) };
        });
    }

    /// <summary>
    /// Checks a video and, on success, counts it and accepts the change. Refusals leave the video
    /// unrecorded, so the same id can be sent again.
    /// </summary>
    private static AdRewardResultCode Watch(ProfileChange change, AdRewardPointCode pointCode, string? videoId)
    {
        var (videos, points) = (change.Save.Videos, change.Profile.AdRewards.Points);
        if (videoId is not { Length: > 0 and <= MaxVideoIdLength } || videos.Contains(videoId))
            return AdRewardResultCode.VideoServiceError;
        if (!points.TryGetValue(pointCode, out var point))
            points.Add(pointCode, point = new());
        // A point without a definition is refused, while a CountPerDay of 0 means no limit. With a
        // limit of 3, a UsedCount of 2 passes and becomes 3, and the next request is refused.
        if (!BaseDataFacade.Instance.Ads.Points.TryGetValue(pointCode, out var limit) || (limit.CountPerDay > 0 && point.UsedCount >= limit.CountPerDay))
            return AdRewardResultCode.LimitExceeded;
        point.UsedCount++;
        // New ids go to the end, so the entry removed at index 0 is the oldest.
        videos.Add(videoId);
        // More than the daily limits allow, so videos of today are never forgotten.
        if (videos.Count > VideosRemembered)
            videos.RemoveAt(0);
        change.Type = UserProfileChangeType.AdPoint;
        change.Accept();
        return AdRewardResultCode.Success;
    }
}
