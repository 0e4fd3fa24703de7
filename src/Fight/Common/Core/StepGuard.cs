namespace Game.Common.Fight.PvpCore;

/// <summary>Runs steps of a match one by one, so that an object that fails costs the others nothing. Each is reported once.</summary>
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
            Log.Error($"{subject.GetType().GetReadableName()} {subject} fails in its step", exception);
    }
}
