using System.Runtime.CompilerServices;

namespace Engine.Running;

/// <summary>The hooks that are called in every frame.</summary>
internal enum FramePhase
{
    Update,
    Animate,
    LateUpdate,
}

/// <summary>The positions of a component in the lists of all phases, counted from 1; 0 means that it isn't in the list.</summary>
[InlineArray(3)]
internal struct CallListPositions
{
    private int _first;
}
