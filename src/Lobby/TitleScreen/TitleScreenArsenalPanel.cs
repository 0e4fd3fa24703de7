using Lobby.Arsenal;

namespace Lobby.TitleScreen;

/// <summary>The marker of the button that opens the arsenal.</summary>
public sealed partial class TitleScreenArsenalSubModel(IUserProfileController profile, ILogger log) : SubModelBase<TitleScreenArsenalSubModel>(log)
{
    [Observable] public partial AttentionMarkerType AttentionMarkerType { get; private set; }

    protected override void OnInitialize() => profile.OnAttentionMarkersUpdate.StartWith(profile.AttentionMarkersCalculator)
        .Subscribe(markers => AttentionMarkerType = markers.GetMarkerForAllCharacters()).AddTo(CompositeDisposable);
}

/// <summary>The button that opens the arsenal.</summary>
public sealed partial class TitleScreenArsenalSubViewModel(TitleScreenArsenalSubModel model, IUIManager uiManager, ILogger log)
    : SubViewModelBase<TitleScreenArsenalSubModel, TitleScreenArsenalSubViewModel>(model, log)
{
    public bool IsAttentionMarkerActive => Model.AttentionMarkerType != AttentionMarkerType.None;

    public string? AttentionMarkerSprite => Model.AttentionMarkerType.GetSpriteName();

    /// <summary>Whether the marker is about something new, and not only about an upgrade.</summary>
    public bool IsButtonGold => Model.AttentionMarkerType is not AttentionMarkerType.None and not AttentionMarkerType.UpdateAvailable;

    public void ArsenalClickHandler() => uiManager.ShowView<ArsenalViewModel>();
}
