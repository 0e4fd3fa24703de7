namespace Engine.Running;

/// <summary>The routines of all components.</summary>
internal static class RoutineList
{
    private static readonly List<Routine> Routines = [];

    public static Routine Start(Component owner, IEnumerator<Wait> steps)
    {
        var routine = new Routine(owner, steps);
        // First, because its first step may already end its owner.
        Routines.Add(routine);
        routine.Step();
        return routine;
    }

    public static void StopAllOf(Component owner)
    {
        // By index: the end of one may start another.
        for (var i = 0; i < Routines.Count; i++)
        {
            if (Routines[i].Owner == owner)
                Routines[i].Stop();
        }
    }

    public static void Run(bool isFrameEnd)
    {
        // What is started on the way stands behind and has made its first step already.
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
