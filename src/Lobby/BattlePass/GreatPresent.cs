using Client.Rewards;
using Engine;
using Screens.Formatting;

namespace Lobby.BattlePass;

/// <summary>A pin that leads to one of the great presents.</summary>
public sealed partial class GreatPresentModel(ILogger log) : ModelBase<GreatPresentModel>(log)
{
    public BattlePassTierModel Tier { get; private set; } = null!;

    /// <summary>How often somebody has asked for it.</summary>
    [Observable] public partial int Asked { get; private set; }

    public void InitializeFromData(BattlePassTierModel tier)
    {
        Tier = tier;
        Initialize();
    }

    public void Ask() => Asked++;
}

public sealed partial class GreatPresentViewModel(IStuffTemplateProcessor templates, GreatPresentModel model, ILogger log)
    : ViewModelBase<GreatPresentModel, GreatPresentViewModel>(model, log)
{
    public string LevelLabel => Model.Tier.Level.ToStringInvariant();

    /// <summary>Along the list, from 0 to 1.</summary>
    [Observable] public partial float Place { get; set; }

    [Observable] public partial SceneObject? StuffTemplateInstance { get; private set; }

    public void ClickHandler() => Model.Ask();

    protected override void OnInitialize() =>
        StuffTemplateInstance = templates.Replace(StuffTemplateInstance, StuffContextType.Common, Model.Tier.PaidReward ?? Model.Tier.FreeReward);

    protected override void OnDispose() => StuffTemplateInstance = templates.Replace(StuffTemplateInstance, StuffContextType.Common, null);
}
