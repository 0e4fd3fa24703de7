/*
 * Models one tab of the wardrobe and gives the view its label, icon and markers. A click goes from
 * the view model to the model, which emits itself on OnSectionSelected if it's inactive. The click
 * leaves IsActive as it is; the code that owns the tabs switches it through the public setter.
 */
using Client.Events.Analytics;
using Core.Rx.IoC;
using Game.Client.Vellum.GameViewEvents;

namespace Lobby.Customization;

/// <summary>A tab of the wardrobe.</summary>
public sealed partial class CustomizeSectionModel(ILogger log) : ModelBase<CustomizeSectionModel>(log)
{
    private ISubject<CustomizeSectionModel> _onSectionSelected = null!;

    [Observable] public partial CustomizationSection Type { get; private set; }

    [Observable] public partial bool IsActive { get; set; }

    [Observable] public partial bool IsContainsNew { get; set; }

    public IObservable<CustomizeSectionModel> OnSectionSelected => _onSectionSelected;

    public void InitializeFromData(CustomizationSection sectionType)
    {
        // Has to come before any click, because OnInitialize creates the subject that
        // ClickOnSection emits on.
        Initialize();
        Type = sectionType;
    }

    public void ClickOnSection()
    {
        if (!IsActive)
            _onSectionSelected.OnNext(this);
    }

    protected override void OnInitialize() => _onSectionSelected = RxExtensions.CreateSubject<CustomizeSectionModel>().AddTo(CompositeDisposable);
}

public sealed partial class CustomizeSectionViewModel(CustomizeSectionModel model, ILocalizer localizer, ILogger log)
    : ViewModelBase<CustomizeSectionModel, CustomizeSectionViewModel>(model, log)
{
    /// <summary>
    /// Builds the key from the enum name, so Pedestal looks up CUSTOMIZE_ITEM_TYPE_PEDESTAL.
    /// Renaming an enum value changes the key.
    /// </summary>
    public string SectionLabel => localizer.Localize($"CUSTOMIZE_ITEM_TYPE_{Model.Type.ToString().ToUpperInvariant()}");

    public string Icon => Model.Type switch
    {
        CustomizationSection.Grave => "grave_1",
        CustomizationSection.Pedestal => "pedestal_1",
        CustomizationSection.Skin => "costume",
        _ => "chest_customize",
    };

    public bool IsActive => Model.IsActive;

    public bool IsAttentionMarkerActive => Model.IsContainsNew;

    public void ClickOnSection()
    {
        // Checked before the model is called, since a subscriber may set IsActive while the model
        // emits.
        if (!Model.IsActive)
            new GameViewEventStandardButtonClick().Publish();
        Model.ClickOnSection();
    }
}
