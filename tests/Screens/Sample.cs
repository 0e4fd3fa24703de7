/*
 * Provides small models and view models for tests of the screen framework. The sample model writes
 * its life cycle to a list given by the test, and its view model shows a watched title and a part
 * that follows the model's part. Hooks let a test run code during initialization, disposal and
 * focus changes. The ladder pair has computed properties that depend on each other across model
 * and view model, without any watching by hand.
 */
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Reactive;
using Core.Rx;
using Microsoft.Extensions.Logging;

namespace Screens.Tests;

/// <summary>The model of a test screen, which records its life cycle.</summary>
internal sealed partial class SampleModel(string name, List<string> story, ILogger log) : ModelBase<SampleModel>(log)
{
    [Observable] public partial string Title { get; set; } = "";

    [Observable] public partial SamplePart? Part { get; set; }

    public Action? Initializing { get; set; }

    public Action? Disposing { get; set; }

    protected override void OnInitialize()
    {
        story.Add($"{name} initialized");
        // Adds an entry when the model's disposables are released, so a test can compare that
        // moment with OnDispose.
        Disposable(() => story.Add($"{name} released")).AddTo(CompositeDisposable);
        Initializing?.Invoke();
    }

    protected override void OnRefresh() => story.Add($"{name} refreshed");

    protected override void OnDispose()
    {
        story.Add($"{name} disposed");
        Disposing?.Invoke();
    }

    private static IDisposable Disposable(Action action) => new CallOnDispose(action);

    /// <summary>
    /// Runs the action on every Dispose call, so a double release would appear twice in the story.
    /// </summary>
    private sealed class CallOnDispose(Action action) : IDisposable
    {
        public void Dispose() => action();
    }
}

internal sealed class SamplePart(ILogger log) : SubModelBase<SamplePart>(log);

internal sealed class SamplePartViewModel(SamplePart model, ILogger log) : SubViewModelBase<SamplePart, SamplePartViewModel>(model, log);

internal sealed partial class SampleViewModel(SampleModel model, ILogger log)
    : ViewModelWithSubViewModelBase<SampleModel, SampleViewModel>(model, new PartFactory(log), log)
{
    /// <summary>
    /// Computed from the model, so a change of the title has to be linked to it, which OnInitialize
    /// does.
    /// </summary>
    [WatchedByHand] public string Heading => Model.Title + "!";

    [Observable] public partial SamplePartViewModel? Part { get; private set; }

    public Action? Initializing { get; set; }

    public Action<bool>? Focused { get; set; }

    public void Close() => CloseScreen();

    protected override void OnInitialize()
    {
        WatchModelProperty(model => model.Title, viewModel => viewModel.Heading);
        // The view model for the part is made by the factory passed to the base class.
        BindSubViewModel(model => model.Part, viewModel => viewModel.Part);
        Initializing?.Invoke();
    }

    protected override void OnFocusedChanged(bool isFocused) => Focused?.Invoke(isFocused);

    private sealed class PartFactory(ILogger log) : ISubViewModelFactory
    {
        public TSubViewModel CreateSubViewModel<TSubViewModel>(ISubModel subModel)
            where TSubViewModel : ISubViewModel => (TSubViewModel)CreateSubViewModel(subModel);

        /// <summary>
        /// Accepts a SamplePart; another sub-model causes an InvalidCastException.
        /// </summary>
        public ISubViewModel CreateSubViewModel(ISubModel subModel) => new SamplePartViewModel((SamplePart)subModel, log);
    }
}

internal sealed partial class LadderModel(ILogger log) : ModelBase<LadderModel>(log)
{
    [Observable] public partial int Step { get; set; }

    /// <summary>
    /// The limit itself is low: step 2 gives false, step 3 gives true.
    /// </summary>
    public bool IsHigh => Step > 2;
}

internal sealed partial class LadderViewModel(LadderModel model, ILogger log) : ViewModelBase<LadderModel, LadderViewModel>(model, log)
{
    [Observable] public partial string Unit { get; set; } = "steps";

    public bool IsHigh => Model.IsHigh;

    /// <summary>
    /// Depends on the step and the unit through a method and another property. With step 3 and the
    /// default unit it is "3 steps, high".
    /// </summary>
    public string Text => Describe() + (IsHigh ? ", high" : ", low");

    private string Describe() => $"{Model.Step} {Unit}";
}
