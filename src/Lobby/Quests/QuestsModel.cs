namespace Lobby.Quests;

/// <summary>The player's quests.</summary>
public sealed class QuestsModel(ILogger log) : ModelBase<QuestsModel>(log);
