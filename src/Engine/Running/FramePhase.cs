using System.Runtime.CompilerServices;

namespace Engine.Running;

/// <summary>The hooks that are called in every frame.</summary>
internal enum FramePhase
{
    Update,
    Animate,
    LateUpdate,
}

/// <summary>For each phase the place of a component in its list, counted from 1; 0 when it isn't there.</summary>
[InlineArray(3)]
internal struct FramePlaces
{
    private int _first;
}
