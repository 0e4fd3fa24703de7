namespace Lobby.DailyReward;

/// <summary>The presents of the week for those who come every day.</summary>
public sealed class DailyRewardModel(ILogger log) : ModelBase<DailyRewardModel>(log);
