namespace Engine.Running;

/// <summary>The running routines of all components.</summary>
internal static class RoutineList
{
    private static readonly List<Routine> Routines = [];

    public static Routine Start(Component owner, IEnumerator<Wait> steps)
    {
        var routine = new Routine(owner, steps);
        // Added first, because its first step may already destroy its owner.
        Routines.Add(routine);
        routine.Step();
        return routine;
    }

    public static void StopAllOf(Component owner)
    {
        // By index: stopping a routine may start another one.
        for (var i = 0; i < Routines.Count; i++)
        {
            if (Routines[i].Owner == owner)
                Routines[i].Stop();
        }
    }

    public static void Run(bool isFrameEnd)
    {
        // Routines that are started during the loop are appended, and have already made their first step.
        var count = Routines.Count;
        for (var i = 0; i < count; i++)
        {
            var routine = Routines[i];
            if (!routine.IsDone && routine.IsAtFrameEnd == isFrameEnd)
                routine.Continue();
        }
        Routines.RemoveAll(static routine => routine.IsDone);
    }
}
