/*
 * Presents one arsenal character as a card whose look depends on three states: hidden, locked or
 * owned. Hidden comes from the character's definition and takes precedence over locked in the
 * description and colors. Nearly all properties are computed from the model on each read, while
 * the quest counter is bound once during initialization. A click leads to the character's info
 * screen, unless the character is hidden.
 */
using Client.App.Notices;
using Engine.Graphics;
using Engine.Input;
using Game.Common.Definitions;
using Lobby.Quests;
using Screens.Formatting;

namespace Lobby.Arsenal;

/// <summary>The card of a character, with its progress or the way to get it.</summary>
public sealed partial class ArsenalCharacterViewModel(
    ArsenalCharacterModel model, ILocalizer localizer, IUIManager uiManager, ISubViewModelFactory subViewModelFactory, ILogger log)
    : ViewModelWithSubViewModelBase<ArsenalCharacterModel, ArsenalCharacterViewModel>(model, subViewModelFactory, log)
{
    /// <summary>
    /// Tints the portrait of a locked character and stays opaque, unlike the two colors below,
    /// whose alpha of 205/255 (about 0.8) marks hidden characters.
    /// </summary>
    private static readonly Color Gray = new(94 / 255f, 94 / 255f, 94 / 255f);
    private static readonly Color TransparentGray = new(94 / 255f, 94 / 255f, 94 / 255f, 205 / 255f);
    private static readonly Color TransparentWhite = new(1f, 1f, 1f, 205 / 255f);

    /// <summary>
    /// The id is a string here, and an empty one gives null instead of an incomplete sprite name
    /// that ends in the underscore.
    /// </summary>
    public string? AvatarSprite => Model.Id.Length == 0 ? null : $"Characters-portrait_{Model.Id}";

    public string? BackSprite => Model.Id.Length == 0 ? null : $"Characters-backdrop_{Model.Id}";

    public string NameLabel => localizer.Localize($"CHARACTER_{Model.Id}_NAME");

    /// <summary>The character's fighting style in two words.</summary>
    public string StyleLabel => localizer.Localize($"CHARACTER_{Model.Id}_STYLE");

    /// <summary>The icon of the character's default weapon.</summary>
    public string? StyleSprite => Model.Id.Length == 0 ? null
        : BaseDataFacade.Instance.WeaponDefs[Model.RxArsenalCharacter.CharacterDef.DefaultItems.MainWeapon].GetIconName();

    public bool IsSelected => Model.IsSelected;

    /// <summary>The key that opens this card. Only the selected character has one.</summary>
    public Key? OpeningKey => Model.IsSelected ? Key.Enter : null;

    /// <summary>
    /// Levels and ranks are counted from 0 in the model, so level 0 is displayed as 1.
    /// </summary>
    public string LevelLabel => $"{(Model.Level + 1).ToStringInvariant()}<br><size=15>{localizer.Localize("LEVEL_LABEL")}</size>";

    public string RankLabel => $"{(Model.Rank + 1).ToStringInvariant()}<br><size=15>{localizer.Localize("RANK_LABEL")}</size>";

    public string CardStateId => Model.IsLocked ? "Lock_State" : "Unlock_State";

    /// <summary>
    /// The opposite of IsSoonLabelShowed, so exactly one of the two labels is visible.
    /// </summary>
    public bool IsNameLabelShowed => !IsHidden;

    public bool IsSoonLabelShowed => IsHidden;

    /// <summary>How to get the character, or that it isn't available yet, or an empty string if the player owns it.</summary>
    public string CardDescriptionLabel =>
        IsHidden ? localizer.Localize("IN_PROGRESS_LABEL")
        : Model.IsLocked ? localizer.Localize($"CHARACTER_WAY_OF_RECEIVING_{Model.WayOfReceiving.ToString().ToUpperInvariant()}")
        : "";

    /// <inheritdoc cref="ArsenalProgress.GetRibbonsLabel"/>
    public string? RibbonsLabel => localizer.GetRibbonsLabel(Model.RxArsenalCharacter.CharacterDef);

    public bool IsLocked => Model.IsLocked;

    public string WaySprite => $"WayOfReceiving-{Model.WayOfReceiving}";

    public Color BackSpriteColor => IsHidden ? TransparentWhite : Color.White;

    /// <summary>
    /// Hidden is tested first, so a character that is both hidden and locked gets the transparent
    /// gray.
    /// </summary>
    public Color CharacterSpriteColor => IsHidden ? TransparentGray : Model.IsLocked ? Gray : Color.White;

    /// <summary>
    /// Compares cards only. The info screen also requires enough krobles, so this can be true while
    /// its own IsLevelUpAvailable is false.
    /// </summary>
    public bool IsLevelUpAvailable => Model.CurrentCards >= Model.RequireCards && !Model.IsLevelMaximum;

    /// <summary>
    /// At the maximum level there is no next goal, so a fixed text replaces the fraction. Otherwise
    /// 30 cards out of 50 give "30/50".
    /// </summary>
    public string LevelProgressBarLabel => Model.IsLevelMaximum
        ? localizer.GetMaximumLabel()
        : $"{Model.CurrentCards.ToStringInvariant()}/{Model.RequireCards.ToStringInvariant()}";

    public float LevelProgressBarFillValue => ArsenalProgress.GetFillValue(Model.IsLevelMaximum, Model.CurrentCards, Model.RequireCards);

    public float RankProgressBarFillValue => ArsenalProgress.GetFillValue(Model.IsRankMaximum, Model.CurrentReputation, Model.RequireReputation);

    /// <summary>
    /// Reacts to every marker type except None, whereas the info screen's marker is limited to the
    /// two customization types.
    /// </summary>
    public bool IsAttentionMarkerActive => Model.AttentionMarker != AttentionMarkerType.None;

    public string? AttentionMarkerSprite => Model.AttentionMarker.GetSpriteName();

    [Observable] public partial QuestCounterSubViewModel? QuestCounter { get; private set; }

    /// <summary>
    /// Read from the definition, not from the player's progress, so owning the character doesn't
    /// change it.
    /// </summary>
    private bool IsHidden => Model.RxArsenalCharacter.CharacterDef.IsHiddenInArsenal;

    public void ArsenalClickHandler()
    {
        // A hidden character only gets a message, and its info screen isn't opened. For the
        // others, the new screen receives the same character object that this card uses.
        if (IsHidden)
            uiManager.ShowInfoMessage(localizer.Localize("ARSENAL_SCREEN_SOON_MESSAGE"));
        else
            uiManager.ShowView<ArsenalCharacterInfoViewModel, ArsenalCharacterInfoModel>()?.InitializeFromArsenalCharacterModel(Model.RxArsenalCharacter);
    }

    /// <summary>
    /// Fills QuestCounter from the model's QuestsCounter; the property has no other assignment
    /// here.
    /// </summary>
    protected override void OnInitialize() => BindSubViewModel(model => model.QuestsCounter, viewModel => viewModel.QuestCounter);
}
