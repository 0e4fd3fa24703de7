using Game.Common.Base;
using Game.Common.Definitions.Models.Level.Activatable.Activator;
using Game.Common.Definitions.Models.Level.Activatable.Logic;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level.Activatable;

/// <summary>A scripted object in an arena with several states, such as a lottery box.</summary>
[ProtoRecord]
public partial class ActivatableObjectConfig
{
    /// <summary>Only appears in messages of the content builder.</summary>
    public int Id;

    /// <summary>The object goes through these in order.</summary>
    public ActivatableObjectStateConfig[] States;

    /// <summary>Whether the object starts again after its last state; if not, it ends.</summary>
    public bool RepeatStates;

    public Vector2 Position;
    public ActivatableObjectViewConfig View;

    /// <summary>
    /// LotteryBox is for boxes that share a jackpot: bots go to them, and markers lead players there. Bots shoot at a TargetForBotShooting.
    /// </summary>
    public IdentityTag[]? Tags;
}

/// <summary>The activator decides when the state ends. The logic has its effect at that moment, or during the whole state.</summary>
[ProtoRecord]
public partial class ActivatableObjectStateConfig
{
    public ActivatorConfigBase? Activator;
    public LogicConfigBase? Logic;

    // The type codes as they were read, even if the types are unknown.
    [NotSent(SubtypeOf = nameof(Activator))]
    public ActivatorType ActivatorTypeCode;

    [NotSent(SubtypeOf = nameof(Logic))]
    public LogicType LogicTypeCode;
}
