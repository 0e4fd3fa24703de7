namespace Lobby.BattlePass;

public sealed class BattlePassScreenModel(ILogger log) : ModelBase<BattlePassScreenModel>(log);

public sealed class BattlePassViewModel(BattlePassScreenModel model, ILogger log) : ViewModelBase<BattlePassScreenModel, BattlePassViewModel>(model, log);
