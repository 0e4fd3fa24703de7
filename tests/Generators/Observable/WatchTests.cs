/*
 * Checks that WatchGenerator rejects view models whose properties read something from the model
 * that it cannot follow. Each case puts a small Screen class on top of the shared Frame, which
 * declares the base class and a model to read from. Both then run through GeneratorRun.
 */
using Generators.Observable;

namespace Generators.Tests.Observable;

public class WatchTests
{
    /// <summary>
    /// The model has one member for each kind of read: a plain observable value, a part with its
    /// own observable value, a collection whose content can change, and Fixed, which has no setter.
    /// </summary>
    private const string Frame = """
        global using Core.Reactive;
        global using System.Linq;
        namespace Core.Client.Vellum.UI
        {
            public abstract class ViewModelBase<TModel, TSelf> : ReactiveObject
            {
                public TModel Model => default!;
                protected virtual void FollowReads() { }
                protected void FollowModel(string read, string property) { }
                protected void FollowSelf(string read, string property) { }
            }
        }
        public partial class Part : ReactiveObject { [Observable] public partial int Size { get; set; } }
        public partial class Model : ReactiveObject
        {
            [Observable] public partial int Level { get; set; }
            [Observable] public partial Part? Part { get; set; }
            public System.Collections.ObjectModel.ObservableCollection<int> Items { get; } = new();
            public int Fixed { get; } = 1;
        }
        """;

    /// <summary>
    /// Reads are also found through methods, as with Get. Without an expected problem, the snippet
    /// must compile cleanly: Model.Items may be returned as long as its content isn't read, and a
    /// class that reads only Fixed need not be partial.
    /// </summary>
    [Theory]
    [InlineData("OBS004: 'Screen' must be partial", "class Screen : Base { public int A => Model.Level; }")]
    [InlineData("OBS005: 'A' reads Model.Part.Size", "partial class Screen : Base { public int A => Model.Part.Size; }")]
    [InlineData("OBS005: 'A' reads Model.Part.Size", "partial class Screen : Base { public int A => Get(); int Get() { return Model.Part.Size; } }")]
    [InlineData("OBS005: 'A' reads the content of Model.Items", "partial class Screen : Base { public int A => Model.Items.Count(); }")]
    [InlineData("OBS005: 'A' reads the whole model", "partial class Screen : Base { public string A => string.Concat(Model); }")]
    [InlineData(null, "partial class Screen : Base { [WatchedByHand] public int A => Model.Part.Size; public object B => Model.Items; }")]
    [InlineData(null, "class Screen : Base { public int A => Model.Fixed; }")]
    public void ReadsThatCannotBeTrackedFailTheBuild(string? problem, string snippet)
    {
        // ObservableGenerator has to run as well, since the partial properties in Frame would
        // otherwise lack a body and every case would report errors.
        var run = new GeneratorRun(
            [new ObservableGenerator(), new WatchGenerator()],
            [Frame, "#nullable disable\npublic class Base : Core.Client.Vellum.UI.ViewModelBase<Model, Base> { }\n" + snippet]);
        if (problem is null)
            Assert.Empty(run.Problems);
        else
            Assert.Contains(run.Problems, message => message.StartsWith(problem));
    }
}
