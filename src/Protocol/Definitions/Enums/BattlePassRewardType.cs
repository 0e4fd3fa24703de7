/*
 * Tells three kinds of reward apart in a single byte.
 */
namespace Game.Common.Definitions.Enums;

public enum BattlePassRewardType : byte
{
    FreeReward = 0,
    PaidReward = 1,
    FinalReward = 2,
}
