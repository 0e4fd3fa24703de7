/*
 * Describes one step of the upgrade track: which attribute it raises, by how much, and whether the
 * character has reached it. InitFromData derives the lock and the "last learned" mark by comparing
 * the step's index with the character's level. The view model turns this into labels and keeps the
 * icon in step with the attribute and the lock.
 */
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Inventory;
using Screens.Formatting;

namespace Lobby.Arsenal;

/// <summary>An upgrade on the way to the next equipment slot.</summary>
public sealed partial class ArsenalSausagePerkInfoModel(ILogger log) : ModelBase<ArsenalSausagePerkInfoModel>(log)
{
    /// <summary>Whether the character has got this upgrade last.</summary>
    [Observable] public partial bool IsLastLearnedUpgrade { get; private set; }

    /// <summary>Whether the character hasn't reached this upgrade yet.</summary>
    [Observable] public partial bool IsLocked { get; private set; }

    /// <summary>The character's level before the upgrade, counted from 0.</summary>
    [Observable] public partial int Level { get; private set; }

    /// <summary>In percent.</summary>
    [Observable] public partial float Delta { get; private set; }

    /// <summary>
    /// Undefined until InitFromData has run. The view model sets no icon for that value.
    /// </summary>
    [Observable] public partial AttributeTypeForUi AttributeType { get; private set; }

    [Observable] public partial InventoryItemType UnlockedSlot { get; private set; }

    public void InitFromData(CharacterDef.LevelChangeInfo changeInfo, int upgradeIdx, int characterLevel)
    {
        ArgumentNullException.ThrowIfNull(changeInfo);
        // Step 0 leads to level 1. At level 0 it is locked, at level 1 it is the last learned one,
        // and at level 2 it is neither.
        IsLastLearnedUpgrade = characterLevel == upgradeIdx + 1;
        IsLocked = characterLevel < upgradeIdx + 1;
        // The label adds 2 to this: one because shown levels count from 1, and one because the
        // upgrade comes with the following level. Step 0 therefore reads as level 2.
        Level = upgradeIdx;
        Delta = changeInfo.Delta;
        // Set after IsLocked, so that when the attribute first becomes known, the icon is chosen
        // with the right lock state.
        AttributeType = changeInfo.Attribute;
        UnlockedSlot = changeInfo.UnlockedSlot;
    }
}

public sealed partial class ArsenalSausagePerkInfoViewModel(ArsenalSausagePerkInfoModel model, ILocalizer localizer, ILogger log)
    : ViewModelBase<ArsenalSausagePerkInfoModel, ArsenalSausagePerkInfoViewModel>(model, log)
{
    public bool IsArrowEnabled => Model.IsLastLearnedUpgrade;

    /// <summary>The level that brings the upgrade.</summary>
    public string LevelLabel => $"{localizer.Localize("LEVEL_LABEL")} {(Model.Level + 2).ToStringInvariant()}";

    /// <summary>The attribute that gets better, and by how much.</summary>
    public string GainLabel => localizer.Localize(ArsenalRoadOfUpgradeItemModel.GetAttributeType(Model.AttributeType))
        + $" {ArsenalRoadOfUpgradeItemModel.GetAttributeDeltaText(Model.Delta)}";

    public bool IsLocked => Model.IsLocked;

    /// <summary>
    /// Null if there is no icon, where GetSpriteName returns an empty string.
    /// </summary>
    [Observable] public partial string? IconSprite { get; private set; }

    /// <summary>Returns an empty string for attributes without an icon.</summary>
    public static string GetSpriteName(AttributeTypeForUi attributeType, bool isLocked)
    {
        // The numbers are parts of sprite names, so they must match the sprites. Perk duration and
        // cooldown share one icon.
        var number = attributeType switch
        {
            AttributeTypeForUi.Health => "7",
            AttributeTypeForUi.Stamina => "6",
            AttributeTypeForUi.Speed => "2",
            AttributeTypeForUi.Armor => "1",
            AttributeTypeForUi.BaseDamage => "8",
            AttributeTypeForUi.RageDamage => "9",
            AttributeTypeForUi.PerkDuration or AttributeTypeForUi.PerkCooldown => "3",
            _ => "",
        };
        // Health gives "icon_feature_7", or "icon_feature_upgrade_7" while locked. The length
        // check keeps an attribute without an icon from yielding a bare prefix.
        return number.Length == 0 ? "" : (isLocked ? "icon_feature_upgrade_" : "icon_feature_") + number;
    }

    /// <summary>
    /// StartWith feeds in the current values, so the icon is also set if the model was filled
    /// before this subscription. Later changes of either value choose it again, for example when a
    /// locked step is reached.
    /// </summary>
    protected override void OnInitialize() =>
        Model.WhenAny(model => model.AttributeType, model => model.IsLocked).StartWith((Model.AttributeType, Model.IsLocked))
            .Where(static step => step.Item1 != AttributeTypeForUi.Undefined)
            .Subscribe(step => IconSprite = GetSpriteName(step.Item1, step.Item2) is { Length: > 0 } name ? name : null)
            .AddTo(Model.CompositeDisposable);
}
