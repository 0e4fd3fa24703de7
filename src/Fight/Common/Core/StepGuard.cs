namespace Game.Common.Fight.PvpCore;

/// <summary>Runs the steps of a match's objects and logs their exceptions, once per object, so that one failure doesn't affect the others.</summary>
public sealed class StepGuard
{
    private readonly HashSet<object> _failed = new(ReferenceEqualityComparer.Instance);

    private static ILogger Log => field ??= LogManager.GetLogger<StepGuard>();

    public bool Run<T>(T subject, Action<T> step)
        where T : class
    {
        try
        {
            step(subject);
            return true;
        }
        catch (Exception exception)
        {
            Report(subject, exception);
            return false;
        }
    }

    public void Report(object subject, Exception exception)
    {
        if (_failed.Add(subject))
            Log.Error($"{subject.GetType().GetReadableName()} {subject} threw an exception in its step", exception);
    }
}
