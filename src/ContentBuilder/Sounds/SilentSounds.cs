/*
 * Reports event names that the definitions lead to but that no bank defines. Find collects the
 * events of all banks in the sound folder, expands the sound names in the definitions and two
 * enums through path templates, and returns the difference. FormatNames does the expansion, so a
 * new kind of request needs only another entry in the list.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Chests;
using Screens.Resources;

namespace ContentBuilder.Sounds;

/// <summary>Finds missing sounds that the game requests by names from the definitions.</summary>
internal static class SilentSounds
{
    public static IReadOnlyList<string> Find(string contentFolder, DefinitionsDto design)
    {
        var folder = new SoundFolder(contentFolder);
        var written = folder.FindBanks().SelectMany(bank => BankText.Read(folder, bank).Events.Keys).ToHashSet();
        string[] asked =
        [
            .. design.WeaponDefs.SelectMany(static weapon => FormatNames(weapon.SoundPostfixForClient, "Weapons/{0}/State", "Weapons/{0}/BulletHit")),
            .. design.CharacterDefs.SelectMany(static character => FormatNames(character.Name, "Footsteps/{0}")),
            .. design.TrapDefs.SelectMany(static trap => FormatNames(trap.Name, "Objects/{0}/Appear", "Objects/{0}/Disappear")),
            .. design.PickupDefs.SelectMany(static pickup => FormatNames(pickup.GetPickupSound(), "Pickups/{0}")),
            .. design.LevelDefs.SelectMany(static level => FormatNames($"{ResourcesLocator.GetGraphicalLocationId(level.Id)}", "Music/Battle/{0}")),
            .. design.EnemyViewDefs.SelectMany(static enemy => FormatNames(enemy.WalkSound, "Enemies/{0}")),
            .. design.EnemyViewDefs.SelectMany(static enemy => FormatNames(enemy.DeathSound, "Enemies/{0}")),
            .. design.EnemyViewDefs.SelectMany(static enemy => FormatNames(enemy.AppearSound, "Enemies/{0}")),
            .. design.EnemyViewDefs.SelectMany(static enemy => FormatNames(enemy.AttackSound, "Enemies/{0}", "Enemies/Windup/{0}")),
            .. Enum.GetNames<StatusEffectType>().SelectMany(static effect =>
                FormatNames(effect, "Effects/{0}/CommonLoop", "Effects/{0}/CurrentPlayerLoop", "Effects/{0}/CommonEnd")),
            .. Enum.GetNames<ChestType>().SelectMany(static chest => FormatNames(chest, "Chests/{0}/Appear", "Chests/{0}/Idle", "Chests/{0}/Open")),
        ];
        // Except also removes duplicates, so a sound shared by two enemies is reported once. The
        // comparison is case-sensitive: an event that differs only in case counts as missing.
        return [.. asked.Except(written)];
    }

    /// <summary>
    /// Yields one name per format: "Bow" with "Weapons/{0}/State" gives "Weapons/Bow/State". A null
    /// sound yields nothing, so definitions without a sound aren't reported.
    /// </summary>
    private static IEnumerable<string> FormatNames(string? sound, params string[] formats) =>
        sound is null ? [] : formats.Select(format => string.Format(null, format, sound));
}
