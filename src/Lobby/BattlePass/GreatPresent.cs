/*
 * Shows one tier's reward as a clickable picture. A click raises Asked in the model;
 * BattlePassViewModel, which also sets Place, observes that and scrolls its list there.
 */
using Client.Rewards;
using Engine;
using Screens.Formatting;

namespace Lobby.BattlePass;

/// <summary>A shortcut to one of the season's main rewards.</summary>
public sealed partial class GreatPresentModel(ILogger log) : ModelBase<GreatPresentModel>(log)
{
    public BattlePassTierModel Tier { get; private set; } = null!;

    /// <summary>Counts the clicks.</summary>
    [Observable] public partial int Asked { get; private set; }

    public void InitializeFromData(BattlePassTierModel tier)
    {
        // Tier isn't observable, so it is set before Initialize and must not be expected to
        // refresh the view later.
        Tier = tier;
        Initialize();
    }

    /// <summary>
    /// A growing count changes on every click, so repeated clicks on the same present each notify
    /// observers.
    /// </summary>
    public void Ask() => Asked++;
}

public sealed partial class GreatPresentViewModel(IStuffTemplateProcessor templates, GreatPresentModel model, ILogger log)
    : ViewModelBase<GreatPresentModel, GreatPresentViewModel>(model, log)
{
    public string LevelLabel => Model.Tier.Level.ToStringInvariant();

    /// <summary>The reward's position in the list, from 0 to 1.</summary>
    [Observable] public partial float Place { get; set; }

    [Observable] public partial SceneObject? StuffTemplateInstance { get; private set; }

    public void ClickHandler() => Model.Ask();

    /// <summary>
    /// The free reward is the fallback for a tier without a paid one.
    /// </summary>
    protected override void OnInitialize() =>
        StuffTemplateInstance = templates.Replace(StuffTemplateInstance, StuffContextType.Common, Model.Tier.PaidReward ?? Model.Tier.FreeReward);

    protected override void OnDispose() => StuffTemplateInstance = templates.Replace(StuffTemplateInstance, StuffContextType.Common, null);
}
