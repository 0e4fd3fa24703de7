/*
 * Lists the ids of the resources a match needs, one list per resource type. Get chooses the list,
 * and the private builders join fixed names with ids derived from the location, the players and
 * the game definitions. A builder may yield an empty string for a part that does not apply,
 * because Get drops such ids at the end. Nothing is cached and duplicates stay in, so each call to
 * Get reads the definitions again.
 */
using Client.App;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.InteractiveObjects;
using Game.Common.Definitions.Models.Level;
using Game.Common.Definitions.Models.Level.Activatable;
using Game.Common.Entities.Profile;
using KrobleView.MatchView;
using Screens.Resources;

namespace Game.Client.Vellum.Fight.Room;

/// <summary>The resources that a match loads before it begins. They depend on the location and the players, not on the mode.</summary>
internal sealed class BattleResources(
    IRoomIdentity roomIdentity, IResourcesLocator resources, IAtlasProvider atlases, IReadOnlyCollection<UserProfileProtectedEntry> players)
{
    /// <summary>
    /// Goes before the names in CommonEffects and before trap names, so "perk" becomes
    /// "fxs_prefabs_battle_perk".
    /// </summary>
    private const string Effects = "fxs_prefabs_battle_";

    private static readonly string[] CommonEffects =
    [
        "nettrap", "vigour", "weaknesses", "selfheal", "fxteleportedcharacter", "fxteleportperkshield", "fxstealcloud",
        "fxstealcloudall", "fxstealcloudplayers", "fxstealzone",
        "fxorangeexplosionvar1", "fxorangeexplosionvar2", "fxblueexplosion", "fxdronexp", "fx_bubblesburn", "fx_enemyboost",
        "fx_enemyboostabovehead", "fx_fireburn", "fxmagnet", "fxpeacepuddle", "perk", "perk_fin", "toyhit", "toyspawn", "spawn",
    ];

    /// <summary>
    /// These ids, like the sounds below, are complete and get no prefix.
    /// </summary>
    private static readonly string[] CommonSkeletons =
    [
        "skeltas_graves_graveup", "skeltas_graves_gravedown", "skeltas_effects_overlays_ink", "skeltas_effects_shield", "skeltas_effects_bait",
        "skeltas_effects_flagowner", "skeltas_effects_playerdeath", "skeltas_effects_grave", "skeltas_bullets_landing",
        "skeltas_bullets_shadow",
    ];

    private static readonly string[] CommonSounds =
    [
        "sounds_stickers", "sounds_ingameevent", "sounds_heroreaction", "sounds_music_matchresult", "sounds_matchresultplayerreaction",
        "sounds_match", "sounds_ui_matchresult",
    ];

    private readonly BaseDataFacade _data = BaseDataFacade.Instance;

    /// <summary>
    /// The lists in these settings can be null, so each use falls back to an empty list or tests
    /// the count.
    /// </summary>
    private InteractiveObjectSettings Objects => _data.Location.GetInteractiveObjectSettings(roomIdentity.Id);

    /// <summary>
    /// Joins the enemies of the location with those that the players' perks refer to. Sounds,
    /// pictures and skeletons all start from this list, so an enemy missing here lacks all three.
    /// Each player must have a Character.
    /// </summary>
    private IEnumerable<EnemyViewDef> Enemies => _data.Location.GetEnemySettings(roomIdentity.Id).EnemyViewDefs
        .Concat(_data.CharacterResources.GetEnemyViewDefsByPerkIds([.. players.Select(static player => player.Character!.Perk)]));

    /// <summary>
    /// The chosen list is built in full during the call; only the filter runs while the caller
    /// enumerates. Types without a list give an empty result.
    /// </summary>
    public IEnumerable<string> Get(ResourcesType type) => (type switch
    {
        ResourcesType.General => GetPictures(),
        ResourcesType.Sound =>
            [.. CommonSounds, .. Enemies.SelectMany(static enemy => enemy.SoundResourceId), resources.GetSceneMusicId(roomIdentity.LocationId)],
        ResourcesType.Skelta => GetSkeletons(),
        _ => [],
    }).Where(static id => !string.IsNullOrEmpty(id));

    /// <summary>
    /// Weapon skins, traps and perks come from all definitions, not only from what the players
    /// carry. OfType drops the nulls of skins without a bullet or animations. Only traps with
    /// IsSkeltaView false belong here; GetSkeletons takes the others, with a different prefix.
    /// </summary>
    private IEnumerable<string> GetPictures() =>
    [
        .. CommonEffects.Select(static name => Effects + name),
        "prefabs_scenes_common_borderfog",
        atlases.NewCommonAtlas, atlases.CommonPvPAtlas, atlases.MinimapAvatarsAtlas, atlases.AvatarsAtlas, atlases.ChestsAtlas, atlases.QuestsAtlas,
        atlases.CommonMetaAtlas, atlases.TreasureScreenAtlas, atlases.SkinsAtlas, atlases.RateAndShareScreenAtlas,
        $"textures_scenes_{roomIdentity.LocationId}_base_minimap",
        resources.GetSceneHugeBackId(roomIdentity.LocationId),
        resources.GetSceneObstaclesAtlasId(roomIdentity.LocationId),
        .. _data.WeaponSkinDefs.Values.SelectMany(static skin => new[]
        {
            skin.Bullet?.GraphicsName, skin.Bullet?.DeathAnimation, skin.Animations?.ShootEffectName, skin.Animations?.ContinuousShootingEffectName,
        }).OfType<string>(),
        .. Enemies.Select(static enemy => enemy.EnemyVfxAttack).OfType<string>(),
        .. _data.TrapDefs.Values.Where(static trap => !trap.IsSkeltaView).Select(static trap => Effects + trap.Name),
        .. _data.PerkDefs.Values.SelectMany(static perk => new[] { PerkView.GetCastId(perk), PerkView.GetAreaId(perk) }),
    ];

    /// <summary>
    /// Every enemy yields four entries, empty where a flag is off: a name "x" with only
    /// HasAttackEffectSkelta gives "skeltas_enemies_x_body", "skeltas_enemies_x_attack" and two
    /// empty strings. A location without map animations adds nothing, but a player's skin must
    /// exist in CharacterSkinDefs, or the lookup throws.
    /// </summary>
    private IEnumerable<string> GetSkeletons() =>
    [
        .. CommonSkeletons,
        .. _data.Location.TryGetMapAnimationsDef(roomIdentity.Id, out var animations)
            ? (animations.EnvironmentAnimations ?? []).Select(static animation => "skeltas_environment_" + animation.AnimationName)
            : [],
        .. players.Select(player => _data.InventoryModel.CharacterSkinDefs[player.Character!.Skin].ResourceId),
        .. Enemies.SelectMany(static enemy => new[]
        {
            $"skeltas_enemies_{enemy.Name}_body",
            enemy.HasAttackEffectSkelta ? $"skeltas_enemies_{enemy.Name}_attack" : "",
            enemy.HasExtraDeathEffectSkelta ? $"skeltas_enemies_{enemy.Name}_death" : "",
            enemy.HasAimEffectSkelta ? $"skeltas_enemies_{enemy.Name}_aim" : "",
        }),
        .. GetViews().SelectMany(static view => view.Skeltas ?? []).Select(static skeleton => skeleton.ResourceId!),
        .. GetCollectors().SelectMany(static collector => new[]
        {
            $"skeltas_collectors_{collector.Graphics}_idle", $"skeltas_collectors_{collector.Blink}_blink",
        }),
        Objects.PulledCollectorGoalZones is { Count: > 0 } ? "skeltas_collectors_goal_ring" : "",
        Objects.PushedCollectorCheckpoints is { Count: > 0 } ? "skeltas_collectors_tube_blink" : "",
        .. _data.PickupDefs.Values.Select(static pickup => "skeltas_drops_" + pickup.GetIcon()),
        .. _data.TrapDefs.Values.Where(static trap => trap.IsSkeltaView).Select(static trap => "skeltas_traps_" + trap.Name),
    ];

    /// <summary>
    /// Each activatable object needs a View, since GetSkeletons reads its Skeltas without a null
    /// check on the view.
    /// </summary>
    private IEnumerable<ActivatableObjectViewConfig> GetViews() => (Objects.ActivatableObjects ?? []).Select(static config => config.View!);

    /// <summary>
    /// Pairs the name of the idle skeleton with that of the blinking one. They differ only for
    /// pulled collectors with a BlinkName: "a" with blink "b" gives "skeltas_collectors_a_idle" and
    /// "skeltas_collectors_b_blink", while a null BlinkName uses "a" for both.
    /// </summary>
    private IEnumerable<(string Graphics, string Blink)> GetCollectors() =>
    [
        .. (Objects.Collectors ?? []).Select(static info => (info.GraphicsName, info.GraphicsName)),
        .. (Objects.HotSpotCollectors ?? []).Select(static info => (info.GraphicsName, info.GraphicsName)),
        .. (Objects.PulledCollectors ?? []).Select(static info => (info.GraphicsName, info.BlinkName ?? info.GraphicsName)),
        .. (Objects.PushedCollectors ?? []).Select(static info => (info.GraphicsName, info.GraphicsName)),
    ];
}
