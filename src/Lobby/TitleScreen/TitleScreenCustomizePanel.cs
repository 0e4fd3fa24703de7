/*
 * Provides the marker for the wardrobe button and opens the wardrobe for the selected character.
 * The view is shown first, since that yields the model, which the sub-model then fills with the
 * character and the requested section.
 */
using Client.Events.Analytics;
using Lobby.Customization;

namespace Lobby.TitleScreen;

/// <summary>The marker of the button that opens the wardrobe.</summary>
public sealed partial class TitleScreenCustomizeSubModel(IUserProfileController profile, ILogger log) : SubModelBase<TitleScreenCustomizeSubModel>(log)
{
    [Observable] public partial AttentionMarkerType AttentionMarkerType { get; private set; }

    public void InitCustomizeModel(ICustomizeModel model, CustomizationSection section)
    {
        // Without a selected character the wardrobe's model isn't initialized.
        if (profile.SelectedItems is { } selected)
            model.InitWithData(selected.Character, section);
    }

    /// <summary>
    /// StartWith gives a marker before the first update. The selected character is read anew on
    /// each update, with 0 if there is none.
    /// </summary>
    protected override void OnInitialize() => profile.OnAttentionMarkersUpdate.StartWith(profile.AttentionMarkersCalculator)
        .Subscribe(markers => AttentionMarkerType = markers.GetMarkerForCharacterCustomizeOnly(profile.SelectedItems?.Character ?? 0))
        .AddTo(CompositeDisposable);
}

/// <summary>The button that opens the wardrobe of the selected character.</summary>
public sealed partial class TitleScreenCustomizeSubViewModel(TitleScreenCustomizeSubModel model, IUIManager uiManager, ILogger log)
    : SubViewModelBase<TitleScreenCustomizeSubModel, TitleScreenCustomizeSubViewModel>(model, log)
{
    // Identifies the lobby in analytics events.
    private const int ScreenId = 1;

    public string? AttentionMarkerSprite => Model.AttentionMarkerType.GetSpriteName();

    /// <summary>
    /// Narrower than the arsenal button, which reacts to any marker but None.
    /// </summary>
    public bool IsAttentionMarkerActive =>
        Model.AttentionMarkerType is AttentionMarkerType.NewCustomization or AttentionMarkerType.CustomizationWithEnoughCards;

    public void CustomizeClickHandler() => OpenCustomizeWindow(CustomizationSection.Collection);

    public void OpenCustomizeWindow(CustomizationSection section)
    {
        // Published before the view is requested, so the event doesn't depend on whether a model
        // comes back.
        new GameViewEventCustomizeScreenOpen(ScreenId).Publish();
        if (uiManager.ShowView<CustomizeViewModel, CustomizeModel>() is { } customize)
            Model.InitCustomizeModel(customize, section);
    }
}
