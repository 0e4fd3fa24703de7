/*
 * Holds the switches of the developer overlays in eight groups, one object for each. A drawer
 * reads the switches of its group, and HasAnyShowFlags, where a group has it, tells in one read
 * whether there is anything to draw. These sums are written out by hand, so a new switch must be
 * added to its group's sum as well. Nothing here saves the values.
 */
namespace Game.Client.DevTools;

/// <summary>The switches of the developer overlays. All are off when the program starts.</summary>
public interface IDevToolSettings
{
    /// <summary>
    /// The one group without HasAnyShowFlags, so its two switches are read one by one.
    /// </summary>
    DevToolMetaSettings MetaSettings { get; }

    DevToolDebugInfo DebugInfo { get; }

    DevToolCommonState CommonState { get; }

    DevToolPlayerState PlayerState { get; }

    DevToolPlayerEquipmentState PlayerEquipmentState { get; }

    DevToolZombieState ZombieState { get; }

    DevToolPlayerShapeState PlayerShapeState { get; }

    DevToolZombieShapeState ZombieShapeState { get; }
}

/// <summary>
/// Each group is created once and can't be replaced, so code may keep a reference to a group and
/// will still see later changes of its switches.
/// </summary>
public sealed class DevToolSettings : IDevToolSettings
{
    public DevToolMetaSettings MetaSettings { get; } = new();

    public DevToolDebugInfo DebugInfo { get; } = new();

    public DevToolCommonState CommonState { get; } = new();

    public DevToolPlayerState PlayerState { get; } = new();

    public DevToolPlayerEquipmentState PlayerEquipmentState { get; } = new();

    public DevToolZombieState ZombieState { get; } = new();

    public DevToolPlayerShapeState PlayerShapeState { get; } = new();

    public DevToolZombieShapeState ZombieShapeState { get; } = new();
}

/// <summary>Switches for ids on the screens outside of matches.</summary>
public sealed partial class DevToolMetaSettings : ReactiveObject<DevToolMetaSettings>
{
    [Observable] public partial bool ShowDebugInfo { get; set; }

    [Observable] public partial bool ShowQuestsId { get; set; }
}

/// <summary>Switches for the lines of the information window.</summary>
public sealed partial class DevToolDebugInfo : ReactiveObject<DevToolDebugInfo>
{
    /// <summary>
    /// Adds the text of the server API and, below it, that of the operation blocker.
    /// </summary>
    [Observable] public partial bool ShowGameServerAPI { get; set; }

    [Observable] public partial bool ShowFPS { get; set; }

    /// <summary>
    /// BaseDebugToolDrawer opens its window for this switch but writes no line for it itself.
    /// </summary>
    [Observable] public partial bool ShowEnemyCount { get; set; }

    /// <summary>
    /// Adds the descriptions of both the device and the version.
    /// </summary>
    [Observable] public partial bool ShowBuildInfo { get; set; }

    [Observable] public partial bool ShowPing { get; set; }

    /// <summary>
    /// BaseDebugToolDrawer opens no window while this is false, unless a derived class has content
    /// of its own. A switch that is missing here would have no effect when it is the only one
    /// turned on. It is worked out anew at each read.
    /// </summary>
    public bool HasAnyShowFlags => ShowGameServerAPI || ShowFPS || ShowEnemyCount || ShowBuildInfo || ShowPing;
}

/// <summary>Switches for the outlines in the arena.</summary>
public sealed partial class DevToolCommonState : ReactiveObject<DevToolCommonState>
{
    [Observable] public partial bool ShowGrid { get; set; }

    [Observable] public partial bool ShowObstacles { get; set; }

    /// <summary>
    /// Independent of ShowObstacles: either can be on without the other, and each counts in the sum
    /// below.
    /// </summary>
    [Observable] public partial bool ShowPathfindingObstacles { get; set; }

    [Observable] public partial bool ShowTraps { get; set; }

    [Observable] public partial bool ShowEnemySpawns { get; set; }

    /// <summary>
    /// Covers the five switches above and none of the other groups, so outlines of players and
    /// enemies don't make it true.
    /// </summary>
    public bool HasAnyShowFlags => ShowGrid || ShowObstacles || ShowPathfindingObstacles || ShowTraps || ShowEnemySpawns;
}

/// <summary>Switches for the lines of the label at each player.</summary>
public sealed partial class DevToolPlayerState : ReactiveObject<DevToolPlayerState>
{
    [Observable] public partial bool ShowHealth { get; set; }

    [Observable] public partial bool ShowDamage { get; set; }

    [Observable] public partial bool ShowSpeed { get; set; }

    [Observable] public partial bool ShowHits { get; set; }

    /// <summary>
    /// This switch and the next two form HasAnyPerkFlags, which can be asked for separately.
    /// </summary>
    [Observable] public partial bool ShowPerkCooldown { get; set; }

    [Observable] public partial bool ShowPerkRadius { get; set; }

    [Observable] public partial bool ShowPerkDistance { get; set; }

    /// <summary>
    /// Not part of HasAnyPerkFlags, despite its name. If it is the only switch on, HasAnyShowFlags
    /// is true and HasAnyPerkFlags is false.
    /// </summary>
    [Observable] public partial bool ShowOtherPerkDuration { get; set; }

    /// <summary>
    /// Takes in the perk switches through HasAnyPerkFlags, so a new one that is added there counts
    /// here too.
    /// </summary>
    public bool HasAnyShowFlags => ShowHealth || ShowDamage || ShowSpeed || ShowHits || HasAnyPerkFlags || ShowOtherPerkDuration;

    internal bool HasAnyPerkFlags => ShowPerkCooldown || ShowPerkRadius || ShowPerkDistance;
}

/// <inheritdoc cref="DevToolPlayerState"/>
public sealed partial class DevToolPlayerEquipmentState : ReactiveObject<DevToolPlayerEquipmentState>
{
    [Observable] public partial bool ShowPlayerId { get; set; }

    /// <summary>
    /// Equal to the single switch for now, but offers callers the same question as the other
    /// groups.
    /// </summary>
    public bool HasAnyShowFlags => ShowPlayerId;
}

/// <summary>Switches for the outlines around each player.</summary>
public sealed partial class DevToolPlayerShapeState : ReactiveObject<DevToolPlayerShapeState>
{
    [Observable] public partial bool ShowClientPosition { get; set; }

    [Observable] public partial bool ShowServerPosition { get; set; }

    /// <summary>Both positions are only drawn while this is on.</summary>
    [Observable] public partial bool ShowRadius { get; set; }

    [Observable] public partial bool ShowMoveDirection { get; set; }

    [Observable] public partial bool ShowAttackRadius { get; set; }

    [Observable] public partial bool ShowAttackCone { get; set; }

    [Observable] public partial bool ShowAgrAreas { get; set; }

    [Observable] public partial bool ShowBodySize { get; set; }

    /// <summary>
    /// Separate from the switch of the same name in DevToolPlayerState: that one belongs to the
    /// label, this one to the outlines, and neither changes the other.
    /// </summary>
    [Observable] public partial bool ShowPerkRadius { get; set; }

    /// <summary>
    /// True does not mean that something is drawn: with ShowClientPosition alone it is true, yet
    /// the positions also need ShowRadius.
    /// </summary>
    public bool HasAnyShowFlags => ShowClientPosition || ShowServerPosition || ShowRadius || ShowMoveDirection || ShowAttackRadius
        || ShowAttackCone || ShowAgrAreas || ShowBodySize || ShowPerkRadius;
}

/// <summary>Switches for the lines of the label at each enemy.</summary>
public sealed partial class DevToolZombieState : ReactiveObject<DevToolZombieState>
{
    /// <summary>
    /// The four switches here share their names with some in DevToolPlayerState but are set apart
    /// from them, so health can be shown for enemies and not for players.
    /// </summary>
    [Observable] public partial bool ShowHealth { get; set; }

    [Observable] public partial bool ShowDamage { get; set; }

    [Observable] public partial bool ShowSpeed { get; set; }

    [Observable] public partial bool ShowHits { get; set; }

    /// <summary>
    /// Enemies have no perk switches, so this is a plain sum of the four.
    /// </summary>
    public bool HasAnyShowFlags => ShowHealth || ShowDamage || ShowSpeed || ShowHits;
}

/// <summary>Switches for the outlines around each enemy.</summary>
public sealed partial class DevToolZombieShapeState : ReactiveObject<DevToolZombieShapeState>
{
    [Observable] public partial bool ShowRadius { get; set; }

    [Observable] public partial bool ShowBulletBody { get; set; }

    [Observable] public partial bool ShowMoveDirection { get; set; }

    [Observable] public partial bool ShowAttackRadius { get; set; }

    [Observable] public partial bool ShowAttackCone { get; set; }

    /// <summary>
    /// Like the sum for players, it must name each switch of its group, or that switch alone won't
    /// count.
    /// </summary>
    public bool HasAnyShowFlags => ShowRadius || ShowBulletBody || ShowMoveDirection || ShowAttackRadius || ShowAttackCone;
}
