using Game.Common.Base;
using Game.Common.Definitions.Models.Level.Activatable.Activator;
using Game.Common.Definitions.Models.Level.Activatable.Logic;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level.Activatable;

/// <summary>A scripted thing in an arena, such as a lottery box, that goes through states.</summary>
[ProtoRecord]
public partial class ActivatableObjectConfig
{
    public int Id;
    public ActivatableObjectStateConfig[] States;

    /// <summary>Starts again after the last state; otherwise the object ends with it.</summary>
    public bool RepeatStates;

    public Vector2 Position;
    public ActivatableObjectViewConfig View;
    public IdentityTag[]? Tags;
}

/// <summary>The activator says when the state fires, the logic what happens then.</summary>
[ProtoRecord]
public partial class ActivatableObjectStateConfig
{
    public ActivatorConfigBase? Activator;
    public LogicConfigBase? Logic;

    // As read, also when there is no such activator or logic.
    [NotSent(SubtypeOf = nameof(Activator))]
    public ActivatorType ActivatorTypeCode;

    [NotSent(SubtypeOf = nameof(Logic))]
    public LogicType LogicTypeCode;
}
