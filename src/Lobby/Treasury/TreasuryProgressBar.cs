using Engine.Graphics;
using Game.Common.Definitions.Enums;
using Screens.Formatting;
using Screens.Resources;

namespace Lobby.Treasury;

/// <summary>The amount of a resource that a match has brought.</summary>
public sealed partial class TreasuryProgressBarModel(ILogger log) : ModelBase<TreasuryProgressBarModel>(log)
{
    [Observable] public partial ResourceType ResourceType { get; private set; }

    [Observable] public partial int Received { get; private set; }

    /// <summary>The collected amount. It is higher than the received one if the treasury couldn't pay for all of it.</summary>
    [Observable] public partial int Collected { get; private set; }

    public void InitializeFromData((int Received, int Collected, ResourceType ResourceType) data)
    {
        Initialize();
        (Received, Collected, ResourceType) = data;
    }
}

public sealed partial class TreasuryProgressBarViewModel(
    TreasuryProgressBarModel model, ILogger log, IAtlasProvider atlases, IResourcesLocator resources)
    : ViewModelBase<TreasuryProgressBarModel, TreasuryProgressBarViewModel>(model, log)
{
    public string ReceivedFromMatchLabel => Model.Received.ToStringInvariant();

    public string CollectedFromMatchLabel => Model.Collected.ToStringInvariant();

    public Sprite ResourceSprite => resources.GetSprite(
        atlases.NewCommonAtlas, Model.ResourceType == ResourceType.Krobles ? "Icons-icon_kroble" : "Icons-icon_battle_point");
}
