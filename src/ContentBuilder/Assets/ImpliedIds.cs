/*
 * Builds one set of lower-case asset ids from two sources: the lines of the embedded resource
 * "AskedIds", and names in the definitions that are put into fixed id patterns. List joins
 * everything, and the private helpers supply the ids or bare names for weapon skins, enemies,
 * collectors and map animations. Helpers may yield null, empty or repeated ids in any case,
 * because List filters, lower-cases and deduplicates only at the end.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.Level;
using Screens.Resources;

namespace ContentBuilder.Assets;

/// <summary>Lists ids by which the game requests assets, to find missing ones: ids in its code, and ids that follow from the definitions.</summary>
internal static class ImpliedIds
{
    /// <summary>
    /// The prefixes and suffixes must match the ids of the compiled assets. For example, a trap
    /// named "FirePuddle" gives "skeltas_traps_firepuddle" if IsSkeltaView is set, and otherwise
    /// "fxs_prefabs_battle_firepuddle". Levels with the same graphical location repeat its
    /// obstacles, background and music, which the set merges; the minimap is listed per level id.
    /// </summary>
    public static IReadOnlyCollection<string> List(DefinitionsDto design)
    {
        // Holds one id per line. Trimming also removes the '\r' of Windows line ends, which would
        // otherwise become part of the id.
        using var requestedIds = new StreamReader(typeof(ImpliedIds).Assembly.GetManifestResourceStream("AskedIds")!);
        return
        [
            .. requestedIds.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
                .Concat(design.CharacterSkinDefs.Select(static skin => skin.ResourceId))
                .Concat(design.WeaponSkinDefs.SelectMany(GetEffects))
                .Concat(design.PerkDefs.Select(static perk => $"fxs_prefabs_battle_perk_{perk.Name}").SelectMany(static id => new[] { id, $"{id}_area" }))
                .Concat(design.TrapDefs.Select(static trap => $"{(trap.IsSkeltaView ? "skeltas_traps_" : "fxs_prefabs_battle_")}{trap.Name}"))
                .Concat(design.EnemyViewDefs.SelectMany(GetSkeletons))
                .Concat(design.PickupDefs.Select(static pickup => $"skeltas_drops_{pickup.GetIcon()}"))
                .Concat(design.InteractiveObjectSettings.SelectMany(GetCollectors).SelectMany(static name => new[]
                {
                    $"skeltas_collectors_{name}_idle", $"skeltas_collectors_{name}_blink",
                }))
                .Concat(design.MapAnimationSettings.SelectMany(GetAnimations))
                .Concat(design.LevelDefs.SelectMany(static level => new[]
                {
                    $"atlases_scenes_{ResourcesLocator.GetGraphicalLocationId(level.Id)}_obstacles",
                    $"textures_scenes_{ResourcesLocator.GetGraphicalLocationId(level.Id)}_base_hugeback",
                    $"textures_scenes_{level.Id}_base_minimap",
                    $"sounds_music_scenes_{ResourcesLocator.GetGraphicalLocationId(level.Id)}",
                }))
                .OfType<string>()
                .Where(static id => id.Length > 0)
                .Select(static id => id.ToLowerInvariant())
                .ToHashSet(),
        ];
    }

    /// <summary>
    /// A skin without Animations or Bullet yields nulls here, which OfType in List drops.
    /// </summary>
    private static IEnumerable<string?> GetEffects(WeaponSkinDef skin) =>
    [
        skin.Animations?.ShootEffectName, skin.Animations?.ContinuousShootingEffectName, skin.Bullet?.GraphicsName, skin.Bullet?.DeathAnimation,
    ];

    /// <summary>
    /// An enemy named "Fat" gives "skeltas_enemies_fat_body" once List has lower-cased it.
    /// </summary>
    private static IEnumerable<string> GetSkeletons(EnemyViewDef enemy)
    {
        yield return $"skeltas_enemies_{enemy.Name}_body";
        // The body is expected of every enemy, but the attack, death and aim skeletons only where
        // their flag is set.
        if (enemy.HasAttackEffectSkelta)
            yield return $"skeltas_enemies_{enemy.Name}_attack";
        if (enemy.HasExtraDeathEffectSkelta)
            yield return $"skeltas_enemies_{enemy.Name}_death";
        if (enemy.HasAimEffectSkelta)
            yield return $"skeltas_enemies_{enemy.Name}_aim";
        // Sounds are written as whole ids in the definitions, so they get no prefix.
        foreach (var sound in enemy.SoundResourceId)
            yield return sound;
    }

    /// <summary>
    /// Returns bare names, from which List makes an "_idle" and a "_blink" id each. A list that is
    /// null counts as empty.
    /// </summary>
    private static IEnumerable<string> GetCollectors(Game.Common.Definitions.Models.InteractiveObjects.InteractiveObjectSettings settings) =>
    [
        .. (settings.Collectors ?? []).Select(static collector => collector.GraphicsName),
        .. (settings.HotSpotCollectors ?? []).Select(static collector => collector.GraphicsName),
        .. (settings.PulledCollectors ?? []).Select(static collector => collector.GraphicsName),
        .. (settings.PushedCollectors ?? []).Select(static collector => collector.GraphicsName),
    ];

    /// <summary>
    /// Environment and interactive animations are given by name and need their prefix, while UI
    /// animations already carry a whole id.
    /// </summary>
    private static IEnumerable<string> GetAnimations(MapAnimationsDef map) =>
    [
        .. (map.EnvironmentAnimations ?? []).Select(static animation => $"skeltas_environment_{animation.AnimationName}"),
        .. (map.InteractiveAnimations ?? []).Select(static animation => $"skeltas_interactive_{animation.AnimationName}"),
        .. (map.UIAnimations ?? []).Select(static animation => animation.ResourceId),
    ];
}
