using Client.Widgets.Scoring;
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Screens.Formatting;

namespace Lobby.Purchases;

/// <summary>What the player has, above the shade of a window that wants some of it.</summary>
public sealed partial class OwnMoney : ReactiveObject<OwnMoney>
{
    public OwnMoney(IVisualUserProfile profile, ITopControlsController topControls, ICompositeDisposable owner)
    {
        IsBesideSettings = topControls.State.HasFlag(TopControlsState.SettingsButton);
        profile.UpdateResourceNow(ResourceType.Krobles);
        profile.GetResourceValueStream(ResourceType.Krobles).Subscribe(amount => Krobles = amount.ToStringInvariant()).AddTo(owner);
        profile.GetResourceValueStream(ResourceType.GoldKrobles).Subscribe(amount => GoldKrobles = amount.ToStringInvariant()).AddTo(owner);
    }

    /// <summary>It lies exactly over what the bar above the screen shows, which has one more button in the lobby.</summary>
    public bool IsBesideSettings { get; }

    [Observable] public partial string Krobles { get; private set; } = "";

    [Observable] public partial string GoldKrobles { get; private set; } = "";
}
