/*
 * Checks that AppInit runs the start-up steps in their declared order, hands results from one step
 * to a later one, and reports a step that fails. The test class is itself the step provider and
 * the error handler of the AppInit it creates. Steps log to a static list, and errors collect in a
 * field. Run only schedules the work, so a test must call Update on the coroutine manager to make
 * steps start, and must finish the Slow step by hand before a later step can run.
 */
using Client.App;
using Core.Coroutines;
using Microsoft.Extensions.Logging.Abstractions;

namespace Client.Tests.App;

public sealed class AppInitTests : IInitStepsProvider, IErrorHandler
{
    /// <summary>
    /// Static because the nested steps have no reference to the test instance. The constructor
    /// clears it, as xUnit creates a new instance for each test.
    /// </summary>
    private static readonly List<string> Started = [];

    private readonly CoroutineManagerBase _coroutines = new(4, 1000, NullLogger.Instance);
    private readonly List<AppExceptionCode> _errors = [];
    private Dictionary<Type, InitStepBase> _steps = [];

    public AppInitTests() => Started.Clear();

    [Fact]
    public void StepsRunInOrderAndPassOnTheirResults()
    {
        // The steps are passed in reverse, so the expected order can come only from their
        // attributes.
        var init = Create(new Last(), new Reader(), new Slow(), new First());
        init.Run();
        Assert.Empty(Started);
        _coroutines.Update(0.02f);
        // Slow hasn't called Done yet, which holds back Reader and Last.
        Assert.Equal(["First", "Slow"], Started);
        ((Slow)_steps[typeof(Slow)]).Finish();
        _coroutines.Update(0.02f);
        Assert.Equal(["First", "Slow", "Reader found 7", "Last"], Started);

        // The first step runs only once per program start, and its result is kept.
        init.Run();
        _coroutines.Update(0.02f);
        ((Slow)_steps[typeof(Slow)]).Finish();
        _coroutines.Update(0.02f);
        // The first run left four entries, so the slice starts at the second run. First is missing
        // there, yet Reader still finds its 7.
        Assert.Equal(["Slow", "Reader found 7", "Last"], Started[4..]);
        Assert.Empty(_errors);
    }

    [Fact]
    public void AFailingStepEndsTheStartUpAndIsReported()
    {
        Create(new Careless(), new Last()).Run();
        _coroutines.Update(0.02f);
        // Careless throws in OnStart. The exception reaches the handler as InitErrors, and Last,
        // which has a higher order, never starts.
        Assert.Equal([AppExceptionCode.InitErrors], _errors);
        Assert.Empty(Started);

        // Reader needs the result of First, which isn't among these steps.
        Create(new Reader(), new Slow(), new Last()).Run();
        _coroutines.Update(0.02f);
        ((Slow)_steps[typeof(Slow)]).Finish();
        _coroutines.Update(0.02f);
        Assert.Equal(AppExceptionCode.Init_ResultProviderNoResult, _errors[1]);
        // Reader's prerequisites fail before its OnStart, so it logs nothing, and Last isn't
        // reached.
        Assert.Equal(["Slow"], Started);

        // Reader names Slow as a dependency. If Slow is absent, Run itself throws instead of
        // calling the error handler.
        Assert.Contains("Reader\" has dependency", Assert.Throws<InvalidOperationException>(Create(new Reader()).Run).Message);
    }

    IReadOnlyDictionary<Type, InitStepBase> IInitStepsProvider.GetSteps() => _steps;

    void IErrorHandler.Handle(AppException exception) => _errors.Add(exception.Code);

    private AppInit Create(params InitStepBase[] steps)
    {
        // Keyed by type, so passing two steps of one type would throw here.
        _steps = steps.ToDictionary(static step => step.GetType());
        return new AppInit(_coroutines, this, this, NullLogger.Instance);
    }

    private sealed class First : InitStepBase
    {
        public override bool Once => true;

        protected override void OnStart()
        {
            Started.Add("First");
            Done(7);
        }
    }

    [InitStepOrder(1)]
    private sealed class Slow : InitStepBase
    {
        public void Finish() => Done();

        protected override void OnStart() => Started.Add("Slow");
    }

    [InitStepOrder(1, typeof(Slow))]
    private sealed class Reader : InitStepBase
    {
        private int _found;

        /// <summary>
        /// Runs before OnStart and fetches the number that First passed to Done. If it returns
        /// false, the start-up ends with Init_ResultProviderNoResult.
        /// </summary>
        protected override bool Prerequisites() => ProvideStepResult<First, int>(out _found);

        protected override void OnStart()
        {
            Started.Add($"Reader found {_found}");
            Done();
        }
    }

    [InitStepOrder(2)]
    private sealed class Last : InitStepBase
    {
        protected override void OnStart()
        {
            Started.Add("Last");
            Done();
        }
    }

    [InitStepOrder(1)]
    private sealed class Careless : InitStepBase
    {
        protected override void OnStart() => throw new InvalidOperationException("on purpose");
    }
}
