using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Quest;
using Game.Common.Protocol;

namespace Benchmarks.GameServer;

/// <summary>What a player does between two matches: takes some of the available rewards, and spends krobles.</summary>
internal sealed class LobbyVisit(TestClient client, RequestTimes times)
{
    private const int MaxPerKind = 2;

    // The time for looking at each reward.
    private static readonly TimeSpan MaxLookTime = TimeSpan.FromSeconds(3);

    private UserProfileEntry _profile = new();

    private static BaseDataFacade Definitions => BaseDataFacade.Instance;

    public async Task RunAsync()
    {
        _profile = (await times.AskAsync(client, new PlayerMessage.GetProfileC2S())).Profile!;
        // The game sends these requests by itself, for example when a timer has expired or the ranking is opened.
        await times.AskAsync(client, new PlayerMessage.CheckTreasuryTimerC2S());
        await times.AskAsync(client, new PlayerMessage.CheckAdTimerC2S());
        await times.AskAsync(client, new PlayerMessage.RefreshGmSlotsC2S());
        await times.AskAsync(client, new PlayerMessage.GetChampInfoC2S { WithUsers = true });
        var quests = await times.AskAsync(client, new PlayerMessage.QuestGetAllC2S());
        foreach (var quest in quests.UserQuests!.Where(static quest => quest.State == UserQuestState.Completed).Take(MaxPerKind))
            await AskAsync(new PlayerMessage.QuestFinishC2S { QuestId = quest.Id });
        await TakeAsync();
        await SpendAsync();
    }

    private async Task TakeAsync()
    {
        if (_profile.DailyLoginReward.LastRewardTotal < _profile.DailyLoginReward.TotalLoginDays)
            await AskAsync(new PlayerMessage.ClaimDailyLoginRewardC2S());
        if (!_profile.BoughtGoods.Contains(_profile.DailyReward.GoodId))
            await AskAsync(new PlayerMessage.InAppPurchaseInternalC2S { GoodId = _profile.DailyReward.GoodId });
        foreach (var goal in _profile.ReachedTrGoals.Where(static goal => !goal.Value).Select(static goal => goal.Key).Take(MaxPerKind).ToArray())
            await AskAsync(new PlayerMessage.GetTrophyRoadRewardC2S { GoalId = goal });
        foreach (var tier in _profile.BpTiers.Where(static tier => !tier.Value.IsFreeRewardReceived).Select(static tier => tier.Key).Take(MaxPerKind).ToArray())
            await AskAsync(new PlayerMessage.GetBattlePassRewardC2S { TierId = tier, RewardType = BattlePassRewardType.FreeReward });
    }

    private async Task SpendAsync()
    {
        var friend = _profile.Characters.MinBy(static friend => friend.Value.Level).Key;
        await AskAsync(new PlayerMessage.SelectInventoryC2S { SelectedItems = new() { [InventoryItemType.Character] = friend } });
        if (Definitions.CharacterUpgradeRequirementsDefs.ElementAtOrDefault(_profile.Characters[friend].Level + 1) is not { } price)
            return;
        var card = Definitions.StuffModel.GetStuffDef(StuffTypeCode.Character, SlotCode.InventoryCard, friend).Id;
        var pack = Definitions.Shop.Goods.Values.FirstOrDefault(good => good.StuffId == card && good is { GoodType: GoodType.Regular, IsFree: false });
        while (pack is not null && _profile.Characters[friend].Cards < price.CardsAmount && _profile.Resources[pack.Currency] >= pack.CurrencyAmount)
            await AskAsync(new PlayerMessage.InAppPurchaseInternalC2S { GoodId = pack.Id });
        if (_profile.Characters[friend].Cards >= price.CardsAmount && _profile.Resources[ResourceType.Krobles] >= price.KroblesAmount)
            await AskAsync(new PlayerMessage.UpdateCharacterC2S { CharacterId = friend });
    }

    private async Task AskAsync<TReply>(RpcRequestPlayerMessage<TReply> request)
        where TReply : RpcPlayerMessage
    {
        await Task.Delay(Random.Shared.NextDouble() * MaxLookTime);
        await times.AskAsync(client, request);
        while (client.Take<PlayerMessage.ChangeProfileS2C>(static _ => true) is { } change)
            _profile = change.Profile ?? _profile;
    }
}
