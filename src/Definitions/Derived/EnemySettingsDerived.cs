using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.Level;

namespace Game.Common.Definitions.Derived;

/// <summary>The enemies of one location, by type and sub-type.</summary>
public sealed class EnemySettingsDerived
{
    private readonly Dictionary<(int Type, int SubType), EnemySubType> _subTypes = [];

    public EnemySettingsDerived(EnemySettings raw, IReadOnlyDictionary<int, EnemyViewDef> enemyViewDefs)
    {
        Raw = raw;
        foreach (var type in raw.EnemyTypes)
        {
            foreach (var subType in type.SubTypes)
                _subTypes.Add((type.Id, subType.Id), subType);
        }
        EnemyViewDefs = [.. _subTypes.Values.Select(subType => enemyViewDefs[subType.EnemyViewDefId])];
    }

    public EnemySettings Raw { get; }

    /// <summary>The view of each sub-type. A view that several sub-types share is contained several times.</summary>
    public EnemyViewDef[] EnemyViewDefs { get; }

    public EnemySubType GetEnemySubType(int enemyTypeId, int enemySubTypeId) =>
        _subTypes.TryGetValue((enemyTypeId, enemySubTypeId), out var subType)
            ? subType
            : throw new ArgumentException($"Cannot get enemy subType {enemySubTypeId} of enemy type {enemyTypeId}");
}
