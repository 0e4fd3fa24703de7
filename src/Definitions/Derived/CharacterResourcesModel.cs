using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Level;

namespace Game.Common.Definitions.Derived;

/// <summary>The views of the creatures that perks summon, so that a battle room can preload them.</summary>
public sealed class CharacterResourcesModel
{
    private readonly Dictionary<int, EnemyViewDef> _enemyViewDefsByPerks = [];

    public CharacterResourcesModel(DefinitionsDto dto)
    {
        var views = dto.EnemyViewDefs.ToDictionary(def => def.Id);
        foreach (var perk in dto.PerkDefs)
        {
            if (perk.EnemySettings is not { } enemy)
                continue;
            _enemyViewDefsByPerks.Add(perk.Id, views.TryGetValue(enemy.PerkEnemyViewId, out var view)
                ? view
                : throw new InvalidOperationException($"Perk {perk.Id} summons a creature with the unknown view {enemy.PerkEnemyViewId}"));
        }
    }

    /// <summary>Returns one view for each distinct perk that summons a creature.</summary>
    public IEnumerable<EnemyViewDef> GetEnemyViewDefsByPerkIds(int[] ids) =>
        ids.Distinct().Select(id => _enemyViewDefsByPerks.GetValueOrDefault(id)).OfType<EnemyViewDef>();
}
