using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.Profile;
using Game.Common.Entities.Inventory;
using Game.Common.Entities.Profile;
using Game.Common.Helpers;

namespace GameServer.Players;

/// <summary>Creates the profiles and names of new players, and the names of bots.</summary>
internal static class NewPlayers
{
    private static NameTable? _nameTable;

    /// <summary>The character that every player has.</summary>
    public static CharacterDef FirstCharacter => BaseDataFacade.Instance.CharacterDefs.Values.MinBy(static character => character.Id)!;

    public static PlayerSave Create(DateTime now, Random random, bool isTaught = true)
    {
        var definitions = BaseDataFacade.Instance;
        var character = FirstCharacter;
        var treasury = definitions.TreasuryDef;
        var save = new PlayerSave
        {
            Profile = new()
            {
                Name = CreateName(random),
                AvatarId = definitions.AvatarsDef.FallbackId,
                CurrentGameMode = GameModeCode.BattleForKrobles,
                InventorySlot = new() { Character = character.Id },
                Characters = { [character.Id] = CreateCharacter(character, now) },
                Treasury = new()
                {
                    Krobles = treasury.GetKroblesCapacity(0, 0, isVip: false),
                    Bp = treasury.GetBpCapacity(0, isVip: false),
                    StartRefillingTime = now,
                },
                AvailableFeatures = [FeatureCode.GameModeSlot],
                TestGroup = "",
                CountryCode = "",
                OnboardBattleCount = isTaught ? null : FirstMatches.Create(),
                IsMetaTutorialSkipped = isTaught,
                IsTutorialRewardReceived = isTaught,
            },
        };
        ListResources(save.Profile);
        AddDefaultItems(save.Profile);
        return save;
    }

    /// <summary>
    /// Adds missing resources with the amount 0, which older saves may lack. For resources that aren't listed, clients keep the last amount, even
    /// that of another player.
    /// </summary>
    /// <returns>Whether any was missing.</returns>
    public static bool ListResources(UserProfileEntry profile)
    {
        var count = profile.Resources.Count;
        foreach (var type in Enum.GetValues<ResourceType>())
        {
            if (type != ResourceType.Undefined)
                profile.Resources.TryAdd(type, 0);
        }
        return profile.Resources.Count > count;
    }

    /// <summary>Selects a character. A player who doesn't own it gets it.</summary>
    public static void Choose(PlayerSave save, CharacterDef character, DateTime now)
    {
        save.Profile.Characters.TryAdd(character.Id, CreateCharacter(character, now));
        save.Profile.InventorySlot!.Character = character.Id;
    }

    public static UserCharacterDto CreateCharacter(CharacterDef character, DateTime now)
    {
        var worn = character.DefaultItems;
        return new()
        {
            ReceivingTime = now,
            Skin = worn.Skin,
            MainWeapon = worn.MainWeapon,
            RageWeapon = worn.RageWeapon,
            Perk = worn.Perk,
            Pedestal = worn.Pedestal,
            Grave = worn.Grave,
        };
    }

    /// <summary>
    /// Adds the items that players own with their characters: the default skin, pedestal and grave of each, and further weapons and perks once the
    /// character's level has unlocked their slots. Older saves may lack them.
    /// </summary>
    /// <returns>Whether any was missing.</returns>
    public static bool AddDefaultItems(UserProfileEntry profile)
    {
        var lacking = profile.Characters.Keys.Select(BaseDataFacade.Instance.CharacterDefs.GetValueOrDefault).OfType<CharacterDef>()
            .SelectMany(character => GetItemsOfLevel(character.Id, profile.Characters[character.Id].Level)
                .Concat([character.DefaultItems.Skin, character.DefaultItems.Pedestal, character.DefaultItems.Grave]))
            .Where(item => profile.CustomizationItems.GetValueOrDefault(item) is not { Level: > 0 }).Distinct().ToArray();
        foreach (var item in lacking)
            profile.CustomizationItems[item] = new() { Level = 1, Cards = profile.CustomizationItems.GetValueOrDefault(item)?.Cards ?? 0 };
        return lacking.Length > 0;
    }

    private static IEnumerable<int> GetItemsOfLevel(int characterId, byte level)
    {
        var model = BaseDataFacade.Instance.CharacterModels[characterId];
        IEnumerable<BaseInventoryItemDef> items = [.. model.MainWeapons.Values, .. model.RageWeapons.Values, .. model.Perks.Values];
        return items
            .Where(item => item.WayOfReceiving == WayOfReceiving.Undefined
                && !model.DefaultInventory.Contains(item.Id) && model.IsSlotUnlocked(item.ItemType, level))
            .Select(static item => item.Id);
    }

    /// <summary>Returns all names in an order that depends on the seed, and in which words are repeated as late as possible.</summary>
    public static IReadOnlyList<string> OrderNames(int seed)
    {
        var (names, random) = (GetNameTable(), new Random(seed));
        int[] first = [.. Enumerable.Range(0, names.GetLength(0))], last = [.. Enumerable.Range(0, names.GetLength(1))];
        random.Shuffle(first);
        random.Shuffle(last);
        var ordered = new List<string>(names.Length);
        for (var shift = 0; shift < last.Length; shift++)
        {
            for (var i = 0; i < first.Length; i++)
            {
                if (names[first[i], last[(i + shift) % last.Length]] is { } name)
                    ordered.Add(name);
            }
        }
        return ordered;
    }

    /// <param name="others">Names that are shown next to the new one, which repeats as few of their words as possible.</param>
    public static string CreateName(Random random, params IEnumerable<string?> others)
    {
        var taken = others.OfType<string>().ToHashSet();
        var words = taken.SelectMany(static name => name.Split(' ')).CountBy(static word => word).ToDictionary();
        var names = BaseDataFacade.Instance.UserNameParts.GetNames().Where(name => !taken.Contains(name))
            .GroupBy(name => name.Split(' ').Sum(word => words.GetValueOrDefault(word))).MinBy(static names => names.Key)?.ToArray() ?? [];
        return names.Length > 0 ? names[random.Next(names.Length)] : "Newcomer";
    }

    /// <summary>Returns all names by first and last word, with null for those that are too long. Cached, because every ranking needs them.</summary>
    private static string?[,] GetNameTable()
    {
        var parts = BaseDataFacade.Instance.UserNameParts;
        if (_nameTable is { } cached && cached.Parts == parts)
            return cached.Names;
        var allowed = parts.GetNames().ToHashSet();
        var names = new string?[parts.FirstNames.Count, parts.LastNames.Count];
        for (var i = 0; i < parts.FirstNames.Count; i++)
        {
            for (var j = 0; j < parts.LastNames.Count; j++)
                names[i, j] = allowed.TryGetValue($"{parts.FirstNames[i]} {parts.LastNames[j]}", out var name) ? name : null;
        }
        _nameTable = new(parts, names);
        return names;
    }

    private sealed record NameTable(UserNameParts Parts, string?[,] Names);
}
