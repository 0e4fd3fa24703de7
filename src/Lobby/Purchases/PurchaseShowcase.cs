/*
 * Turns goods into the lines, captions and figures that purchase windows show, and carries the
 * services for this. Characters are described by the default equipment in their definition, other
 * goods by what GetInside lists. An extension at the end finds the look of the player's selected
 * character.
 */
using System.Globalization;
using Client.Rewards;
using Client.Themes;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Inventory;
using Screens.Skeletons;

namespace Lobby.Purchases;

/// <summary>Describes goods, and holds the services that are needed to show them.</summary>
public sealed record PurchaseShowcase(
    ILocalizer Localizer, IStuffTemplateProcessor Templates, IColorThemeConfigs Themes, ISkeltaSkeletonManager Skeletons, ILogger Log)
{
    /// <summary>
    /// The sequence is lazy: each enumeration creates new lines with new pictures. Enumerate it
    /// once, keep the result and dispose of its lines.
    /// </summary>
    public IEnumerable<PurchaseLine> Describe(IReadOnlyList<StuffData> items) => items.Select(item =>
        new PurchaseLine(Templates.Replace(null, StuffContextType.Common, item), icon: null, item.GetLine(Localizer), item.GetReason(Localizer, items)));

    /// <summary>Returns the contents of a chest or the equipment of a character, or nothing for other goods.</summary>
    public IReadOnlyList<PurchaseLine> DescribeInside(StuffData? item) =>
        item is { Type: ClientStuffType.Character } && BaseDataFacade.Instance.CharacterDefs.TryGetValue((int)item.Data["Id"]!, out var character)
            ? DescribeTools(character)
            : [.. item.GetInside(Localizer).Select(line => Describe(line, item!.Type))];

    /// <summary>
    /// A character counts without a look at its definition, whereas DescribeInside also needs the
    /// definition to list the equipment.
    /// </summary>
    public bool HasInside(StuffData? item) => item?.Type == ClientStuffType.Character || item.GetInside(Localizer).Count > 0;

    public string GetInsideCaption(StuffData? item) =>
        Localizer.Localize(item?.Type == ClientStuffType.Character ? "PURCHASE_BRINGS" : "PURCHASE_INSIDE");

    /// <summary>Returns the figure of a character or skin that is sold, or null for other goods.</summary>
    public PlayerDescriptor? FindVisitor(StuffData? item) => item?.Type switch
    {
        ClientStuffType.Character when BaseDataFacade.Instance.CharacterDefs.TryGetValue((int)item.Data["Id"]!, out var character) =>
            PlayerDescriptor.FromSkinId(character.DefaultItems.Skin),
        ClientStuffType.InventorySkin => PlayerDescriptor.FromSkinId((int)item.Data["Id"]!),
        _ => null,
    };

    private PurchaseLine[] DescribeTools(CharacterDef character)
    {
        var definitions = BaseDataFacade.Instance;
        // The indexers throw if a definition is missing, so a character's default weapons and perk
        // must all be defined.
        var (weapon, rage) = (definitions.WeaponDefs[character.DefaultItems.MainWeapon], definitions.WeaponDefs[character.DefaultItems.RageWeapon]);
        var perk = definitions.PerkDefs[character.DefaultItems.Perk];
        return
        [
            Line(weapon.GetIconName(), weapon.GetName(), weapon.GetDescription()),
            Line(rage.GetIconName(), rage.GetName(), rage.GetDescription()),
            Line(perk.GetIconName(preview: false), perk.GetName(), $"{perk.GetDescription()}_SHORT"),
        ];

        // Name and reason are localization keys, not finished texts. That is why the perk's short
        // description is chosen by appending _SHORT to its key.
        PurchaseLine Line(string icon, string name, string reason) => new(picture: null, icon, Localizer.Localize(name), Localizer.Localize(reason));
    }

    private PurchaseLine Describe(InsideLine line, ClientStuffType chest)
    {
        // Equal bounds give a single number: 3 and 3 with the name "Cards" become "3 Cards".
        // Different ones fill the placeholders 0 to 2 of the range text.
        var title = line.Min == line.Max
            ? $"{line.Max} {line.Name}"
            : string.Format(CultureInfo.InvariantCulture, Localizer.Localize("PURCHASE_RANGE"), line.Min, line.Max, line.Name);
        // The reason for cards depends on the chest, so the arm with the condition has to come
        // before the general one.
        return new(picture: null, line.Icon, title, Localizer.Localize(line.Kind switch
        {
            InsideKind.Krobles => "PURCHASE_WHY_KROBLES",
            InsideKind.GoldKrobles => "PURCHASE_WHY_GOLDKROBLES",
            InsideKind.Cards when chest == ClientStuffType.ChestCustomize => "PURCHASE_WHY_LOOK_CARDS",
            InsideKind.Cards => "PURCHASE_WHY_CHEST_CARDS",
            _ => "PURCHASE_WHY_SURPRISE",
        }));
    }
}

/// <summary>
/// The look is null if nothing is selected, the profile lacks the selected character, or its skin
/// has no definition.
/// </summary>
internal static class SelectedCharacterExtensions
{
    /// <summary>Returns the look of the player's selected character.</summary>
    public static PlayerDescriptor? FindSelectedCharacterDescriptor(this IUserProfileController profile) =>
        profile.SelectedItems is { } selected && profile.Characters.TryGetValue(selected.Character, out var character)
            && BaseDataFacade.Instance.InventoryModel.CharacterSkinDefs.TryGetValue(character.Skin, out var skin) ? PlayerDescriptor.FromSkin(skin) : null;
}
