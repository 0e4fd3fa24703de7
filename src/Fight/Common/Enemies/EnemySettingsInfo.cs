namespace Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;

public enum EnemySettingsSources
{
    None = 0,
    Wave = 1,
    Perk = 2,
}

/// <summary>
/// Identifies the source of an enemy's values. For a wave, the ids are those of the type and subtype; for a perk, those of the player and the perk.
/// The level isn't compared.
/// </summary>
[ProtoRecord]
public partial struct EnemySettingsInfo(
    EnemySettingsSources settingsSource, int enemyLevel, int enemySettingsGroupId, int enemySettingsSubGroupId)
    : IEquatable<EnemySettingsInfo>
{
    public EnemySettingsSources SettingsSource = settingsSource;
    public int EnemySettingsGroupId = enemySettingsGroupId;
    public int EnemySettingsSubGroupId = enemySettingsSubGroupId;

    /// <summary>The number of the wave, or the level of the perk.</summary>
    public int EnemyLevel = enemyLevel;

    public static bool operator ==(EnemySettingsInfo left, EnemySettingsInfo right) => left.Equals(right);

    public static bool operator !=(EnemySettingsInfo left, EnemySettingsInfo right) => !left.Equals(right);

    public readonly bool Equals(EnemySettingsInfo other) =>
        SettingsSource == other.SettingsSource
        && EnemySettingsGroupId == other.EnemySettingsGroupId
        && EnemySettingsSubGroupId == other.EnemySettingsSubGroupId;

    public override readonly bool Equals(object? obj) => obj is EnemySettingsInfo other && Equals(other);

    public override readonly int GetHashCode() => HashCode.Combine(SettingsSource, EnemySettingsGroupId, EnemySettingsSubGroupId);

    public override readonly string ToString() =>
        $"Enemy({SettingsSource}, {EnemySettingsGroupId}, {EnemySettingsSubGroupId}, {EnemyLevel})";
}
