/*
 * Keeps a map from ids to the reasons for a dot and answers queries from it. Update rebuilds the
 * map and the item lists of each character from the profile, then raises OnUpdated.
 * ValidateNewAttentionMarkersForProfileData only changes what counts as seen, so it has to run
 * before Update to affect the markers; otherwise things that a newly used profile already owns
 * appear as new. Queries for several ids collect them from the lists, look up each marker and
 * return the one with the highest sorting weight.
 */
using Client.Profile;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Inventory;
using Screens.Storage;

namespace Client.Features;

/// <summary>
/// Determines which characters and items are marked with a dot, from the profile and from what the player has already seen. Characters and
/// items never have the same id. Screens query it again after each <see cref="OnUpdated"/>.
/// </summary>
/// <example><code>
/// profile.OnAttentionMarkersUpdate.StartWith(profile.AttentionMarkersCalculator)
///     .Subscribe(markers => HasDot = markers.GetMarkerForAllCharacters() != AttentionMarkerType.None).AddTo(CompositeDisposable);
/// </code></example>
public sealed class AttentionMarkerTypeCalculator(ISeenEntitiesManager seenEntities, ILocalPlayerPrefs preferences)
{
    /// <summary>
    /// The stored value is a hash of the id of the profile used last, not the id itself.
    /// </summary>
    public const string ProfileKey = "NewEntitiesInfoId";

    private readonly ISubject<AttentionMarkerTypeCalculator> _onUpdated = RxExtensions.CreateSubject<AttentionMarkerTypeCalculator>();
    /// <summary>
    /// Holds only ids that have a marker; a missing id means None. Characters and items can share
    /// the map because their ids don't overlap.
    /// </summary>
    private Dictionary<int, AttentionMarkerType> _markers = [];
    /// <summary>
    /// Has an entry for each character in the profile, even if no item is assigned to it. Other
    /// characters have no entry, and queries for them find no items of their own.
    /// </summary>
    private Dictionary<int, CharacterItems> _characters = [];
    /// <summary>
    /// Items that aren't limited to particular characters. They are kept once here instead of in
    /// each character's lists.
    /// </summary>
    private CharacterItems _shared = new();

    public IObservable<AttentionMarkerTypeCalculator> OnUpdated => _onUpdated;

    /// <summary>
    /// Unknown ids give None, because it is the enum's default value, 0.
    /// </summary>
    public AttentionMarkerType GetMarkerForId(int id) => _markers.GetValueOrDefault(id);

    public AttentionMarkerType GetMarkerForIdList(IEnumerable<int> ids) => GetStrongest(ids.Select(GetMarkerForId));

    /// <summary>Returns the marker for a character and everything that it can use.</summary>
    public AttentionMarkerType GetMarkerForCharacter(int characterId) => _characters.TryGetValue(characterId, out var items)
        ? GetMarkerForIdList(
        [
            .. items.Skins, .. items.Perks, .. items.Weapons, .. items.Graves, .. items.Pedestals,
            .. _shared.Graves, .. _shared.Pedestals, characterId,
        ])
        : AttentionMarkerType.None;

    /// <summary>Returns the marker for everything that changes the look of a character.</summary>
    public AttentionMarkerType GetMarkerForCharacterCustomizeOnly(int characterId) => _characters.TryGetValue(characterId, out var items)
        ? GetMarkerForIdList([.. items.Skins, .. items.Graves, .. items.Pedestals, .. _shared.Graves, .. _shared.Pedestals])
        : AttentionMarkerType.None;

    /// <summary>
    /// Shared graves and pedestals count through each character, so without characters the result
    /// is None even if a shared item has a marker.
    /// </summary>
    public AttentionMarkerType GetMarkerForAllCharacters() => GetStrongest(_characters.Keys.Select(GetMarkerForCharacter));

    /// <summary>Returns the marker for a kind of items: those of the character, or those for all characters if it is graves or pedestals.</summary>
    public AttentionMarkerType GetMarkerForCategory(InventoryItemType itemType, int characterId)
    {
        // Null if the profile lacks the character. Perks, weapons and skins are then empty, but
        // shared graves and pedestals are still found.
        var items = _characters.GetValueOrDefault(characterId);
        return GetMarkerForIdList(itemType switch
        {
            InventoryItemType.Perk => items?.Perks ?? [],
            InventoryItemType.MainWeapon or InventoryItemType.RageWeapon => items?.Weapons ?? [],
            InventoryItemType.Skin => items?.Skins ?? [],
            InventoryItemType.Pedestal => _shared.Pedestals,
            InventoryItemType.Grave => _shared.Graves,
            _ => [],
        });
    }

    /// <summary>
    /// If the profile isn't the one that was used last on this machine, marks everything that it owns as seen, so that only later items are new.
    /// In any case, marks the selected character, its grave and pedestal, and the default skins as seen.
    /// </summary>
    public void ValidateNewAttentionMarkersForProfileData(
        long profileId,
        InventorySlotEntry? profileInventorySlot,
        IReadOnlyDictionary<int, UserCharacterDto> profileCharacters,
        IReadOnlyDictionary<int, CustomizationItemEntry> profileCustomizationItems)
    {
        ArgumentNullException.ThrowIfNull(profileCharacters);
        // Folds the 64-bit id into an int by combining its halves with XOR, as the preference
        // holds an int. For example, 4294967301 has the halves 1 and 5, which give 4. The casts
        // are unchecked because a half may exceed the range of int.
        var hash = unchecked((int)profileId ^ (int)(profileId >> 32));
        if (preferences.GetInt(ProfileKey) != hash)
        {
            preferences.SetInt(ProfileKey, hash);
            // What was seen under the previous profile says nothing about this one, so it is
            // cleared before the owned things are marked.
            foreach (var category in Enum.GetValues<Category>())
                seenEntities.Delete(category);
            foreach (var id in profileCharacters.Keys)
                seenEntities.MarkAsSeen(Category.Character, id);
            // An entry with level 0 only collects cards and isn't owned yet. It stays unseen, so
            // that it counts as new once it is unlocked.
            foreach (var (id, _) in profileCustomizationItems.Where(static item => item.Value.Level > 0))
                seenEntities.MarkAsSeen(Category.CustomizationItem, id);
        }
        if (profileInventorySlot is { Character: var selected })
        {
            seenEntities.MarkAsSeen(Category.Character, selected);
            if (profileCharacters.TryGetValue(selected, out var character))
            {
                seenEntities.MarkAsSeen(Category.CustomizationItem, character.Grave);
                seenEntities.MarkAsSeen(Category.CustomizationItem, character.Pedestal);
            }
        }
        foreach (var skin in BaseDataFacade.Instance.InventoryModel?.DefaultInventory.Enumerate(InventoryItemType.Skin) ?? [])
            seenEntities.MarkAsSeen(Category.CustomizationItem, skin);
    }

    public void Update(IUserProfileController profile)
    {
        ArgumentNullException.ThrowIfNull(profile);
        (_markers, _shared) = ([], new CharacterItems());
        // The entries have to exist before the items are assigned, because TryAssign skips
        // characters that it doesn't find here.
        _characters = profile.Characters.Keys.Order().ToDictionary(static id => id, static _ => new CharacterItems());
        foreach (var (id, character) in profile.Characters)
            Mark(id, GetMarker(id, character));
        foreach (var (id, entry) in profile.CustomizationItems.OrderBy(static item => item.Key))
        {
            // The profile may contain items that this client doesn't know.
            if (BaseDataFacade.Instance.InventoryModel.InventoryItems.TryGetValue(id, out var item) && TryAssign(item))
                Mark(id, GetMarker(item, entry));
        }
        // Comes last, so that subscribers that query at once get the finished markers.
        _onUpdated.OnNext(this);
    }

    /// <summary>
    /// On equal weights the earlier marker stays. UpdateAvailable (10) followed by NewCustomization
    /// (30) gives NewCustomization, and an empty sequence gives None.
    /// </summary>
    private static AttentionMarkerType GetStrongest(IEnumerable<AttentionMarkerType> markers)
    {
        var strongest = AttentionMarkerType.None;
        foreach (var marker in markers)
        {
            if (marker.GetSortingWeight() > strongest.GetSortingWeight())
                strongest = marker;
            // Nothing outweighs NewCharacter (100), so the rest needn't be looked up. A marker
            // with a higher weight would make this exit wrong.
            if (strongest == AttentionMarkerType.NewCharacter)
                break;
        }
        return strongest;
    }

    /// <summary>
    /// Covers perks and weapons only. Default skins are kept from being new by being marked as
    /// seen. A character without a definition has no defaults.
    /// </summary>
    private static bool IsDefault(int characterId, int itemId) =>
        BaseDataFacade.Instance.CharacterDefs.TryGetValue(characterId, out var character)
        && (itemId == character.DefaultItems.Perk || itemId == character.DefaultItems.MainWeapon || itemId == character.DefaultItems.RageWeapon);

    /// <summary>
    /// Keeps the stronger marker if the id already has one. None has weight 0 and is therefore not
    /// stored.
    /// </summary>
    private void Mark(int id, AttentionMarkerType marker)
    {
        if (marker.GetSortingWeight() > GetMarkerForId(id).GetSortingWeight())
            _markers[id] = marker;
    }

    /// <summary>
    /// A character that wasn't seen yet counts as new even if it can also be upgraded.
    /// </summary>
    private AttentionMarkerType GetMarker(int id, UserCharacterDto character)
    {
        if (!seenEntities.WasSeen(Category.Character, id))
            return AttentionMarkerType.NewCharacter;
        var requirements = BaseDataFacade.Instance.CharacterUpgradeRequirementsDefs;
        var next = character.Level + 1;
        // The list is indexed by the level to reach. With 5 entries, a character at level 3 is
        // checked against entry 4, while level 4 is the highest and gives None.
        return next < requirements.Count && character.Cards >= requirements[next].CardsAmount ? AttentionMarkerType.UpdateAvailable : AttentionMarkerType.None;
    }

    private AttentionMarkerType GetMarker(BaseInventoryItemDef item, CustomizationItemEntry entry)
    {
        // From level 1 on, the item is owned and only whether it was seen matters. Cards matter
        // only below that.
        if (entry.Level > 0)
        {
            return seenEntities.WasSeen(Category.CustomizationItem, item.Id) ? AttentionMarkerType.None
                : item.ItemType is InventoryItemType.Perk or InventoryItemType.MainWeapon or InventoryItemType.RageWeapon
                    ? AttentionMarkerType.NewBattleEquipment
                : AttentionMarkerType.NewCustomization;
        }
        // The first requirement is the price of unlocking: with 10 required, 10 cards are enough
        // and 9 aren't. Items without level requirements get no marker here.
        return item is BaseUpgradableItemDef { UpgradeLevelsDef.LevelRequirements: [var first, ..] } && entry.Cards >= first.CardsAmount
            ? AttentionMarkerType.CustomizationWithEnoughCards
            : AttentionMarkerType.None;
    }

    /// <summary>Assigns an item to the characters that can use it. Returns false for items that a character has from the start.</summary>
    private bool TryAssign(BaseInventoryItemDef item)
    {
        // Such an item still gets a marker, but it is in no list, so only a query by its id finds
        // it.
        if (item is not ISlotInventory { ValidCharacters: var characters })
            return true;
        // Being the default of one character is enough to leave the item without a marker for all
        // characters that can use it.
        if (item.ItemType is InventoryItemType.Perk or InventoryItemType.MainWeapon or InventoryItemType.RageWeapon
            && characters.Any(id => IsDefault(id, item.Id)))
        {
            return false;
        }
        // Characters missing from the profile are dropped. If none remains, the item is in no list
        // but keeps its marker. An item without valid characters goes to the shared lists.
        var owners = characters is { Count: > 0 } ? characters.Select(id => _characters.GetValueOrDefault(id)).OfType<CharacterItems>() : [_shared];
        foreach (var owner in owners)
            owner.GetList(item.ItemType)?.Add(item.Id);
        return true;
    }

    private sealed class CharacterItems
    {
        public List<int> Skins { get; } = [];

        public List<int> Perks { get; } = [];

        /// <summary>
        /// Holds main and rage weapons together, so a query for either category returns the
        /// strongest marker of both.
        /// </summary>
        public List<int> Weapons { get; } = [];

        public List<int> Graves { get; } = [];

        public List<int> Pedestals { get; } = [];

        /// <summary>
        /// Returns the list itself, so that the caller can add to it, or null for kinds that aren't
        /// tracked per character.
        /// </summary>
        public List<int>? GetList(InventoryItemType type) => type switch
        {
            InventoryItemType.Perk => Perks,
            InventoryItemType.MainWeapon or InventoryItemType.RageWeapon => Weapons,
            InventoryItemType.Skin => Skins,
            InventoryItemType.Grave => Graves,
            InventoryItemType.Pedestal => Pedestals,
            _ => null,
        };
    }
}
