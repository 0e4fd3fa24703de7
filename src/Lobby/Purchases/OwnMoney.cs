using Client.Widgets.Scoring;
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Screens.Formatting;

namespace Lobby.Purchases;

/// <summary>The player's currencies, repeated above the dark background of a purchase window.</summary>
public sealed partial class OwnMoney : ReactiveObject<OwnMoney>
{
    public OwnMoney(IVisualUserProfile profile, ITopControlsController topControls, ICompositeDisposable owner)
    {
        IsBesideSettings = topControls.State.HasFlag(TopControlsState.SettingsButton);
        profile.UpdateResourceNow(ResourceType.Krobles);
        profile.GetResourceValueStream(ResourceType.Krobles).Subscribe(amount => Krobles = amount.ToStringInvariant()).AddTo(owner);
        profile.GetResourceValueStream(ResourceType.GoldKrobles).Subscribe(amount => GoldKrobles = amount.ToStringInvariant()).AddTo(owner);
    }

    /// <summary>Whether the top bar has a settings button, which moves its amounts. These amounts must cover them exactly.</summary>
    public bool IsBesideSettings { get; }

    [Observable] public partial string Krobles { get; private set; } = "";

    [Observable] public partial string GoldKrobles { get; private set; } = "";
}
