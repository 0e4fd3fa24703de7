/*
 * Checks the generators for observable properties: which declarations and streams they reject, and
 * which unusual but valid ones must compile. The tests feed snippets to GeneratorRun and look at
 * the problems, where OBS codes come from the generators and CS codes from the compiler.
 * Declarations go through Run, which uses ObservableGenerator, while the test of streams uses
 * ObservedPropertyGenerator.
 */
using Generators.Observable;

namespace Generators.Tests.Observable;

public class ObservablePropertyTests
{
    /// <summary>
    /// The expected texts are only the start of a message. The last two rows expect an error of the
    /// compiler itself, so the generated code must not hide a class that isn't partial or a string
    /// that is never set.
    /// </summary>
    [Theory]
    [InlineData("OBS001: 'Level' is observable and must be partial", "partial class A : ReactiveObject { [Observable] public int Level { get; set; } }")]
    [InlineData("OBS002: 'Level' is observable and must be a property", "partial class A : ReactiveObject { [Observable] public partial int Level { get; } }")]
    [InlineData(
        "OBS002: 'Level' is observable and must be a property",
        "partial class A : ReactiveObject { [Observable] public partial int Level { get; init; } }")]
    [InlineData(
        "OBS002: 'this[]' is observable and must be a property",
        "partial class A : ReactiveObject { [Observable] public partial int this[int i] { get; set; } }")]
    [InlineData("OBS003: 'Level' is observable, but its class", "partial class A { [Observable] public partial int Level { get; set; } }")]
    [InlineData(
        "CS0260: Missing partial modifier on declaration of type 'A'",
        "class A : ReactiveObject { [Observable] public partial int Level { get; set; } }")]
    [InlineData("CS9264: Non-nullable property 'Name'", "partial class A : ReactiveObject { [Observable] public partial string Name { get; set; } }")]
    public void InvalidObservablePropertiesFailTheBuild(string problem, string snippet) =>
        Assert.Contains(Run(snippet).Problems, message => message.StartsWith(problem));

    /// <summary>
    /// A valid selector reads exactly one property of its parameter: x.Name is fine, x.Name.Length
    /// goes one step too far, and the constant 1 reads nothing. The second lambda of WhenAll gets
    /// the value of the name and may do anything with it, while that of WhenAny is one more
    /// selector.
    /// </summary>
    [Theory]
    [InlineData("a.When(x => x.Name)", false)]
    [InlineData("a.When(static (A x) => x.Name!)", false)]
    [InlineData("a.WhenAll(x => x.Name, name => name.Length.ToString())", false)]
    [InlineData("a.When(x => x.Name.Length)", true)]
    [InlineData("a.When(x => 1)", true)]
    [InlineData("a.WhenAny(x => x.Name, x => x.Name.Length)", true)]
    public void StreamOfAnythingButASinglePropertyFailsTheBuild(string call, bool isMistake)
    {
        var run = new GeneratorRun([new ObservedPropertyGenerator()], [$$"""
            using Core.Reactive;
            interface A : IReactiveObject<A> { string Name { get; } }
            class B { object Of(A a) => {{call}}; }
            """]);
        Assert.Equal(isMistake, run.Problems.Any(static problem => problem.StartsWith("OBS006")));
        // Even the rejected calls must be valid C#, so that OBS006 is the only thing wrong with
        // them.
        Assert.DoesNotContain(run.Problems, static problem => problem.StartsWith("CS"));
    }

    [Fact]
    public void AllKindsOfObservablePropertiesCompile()
    {
        // Each property has something that generated code must repeat correctly, such as an
        // escaped name, an accessor with its own access, a modifier, a tuple or the type
        // parameters of nested classes. OnItemChanged only compiles if the generated code declares
        // the partial method with the same parameters.
        var run = Run("""
            using System.Collections.Generic;
            namespace Screens;
            abstract partial class Model<T> : ReactiveObject where T : class?
            {
                [Observable] public virtual partial T? Item { get; protected set; }
                [Observable] protected internal partial Dictionary<string, List<T?>>? Items { private get; set; }
                [Observable] public required partial int @class { get; set; }
                partial void OnItemChanged(T? oldValue, T? newValue) => OnPropertyChanged(nameof(Items));

                public sealed partial class Row<TKey> : Model<string> where TKey : struct
                {
                    [Observable] public partial TKey? Key { get; set; } = default(TKey);
                    [Observable] public override partial string? Item { get; protected set; }
                    [Observable] public partial string Name { get; set; } = "";
                    [Observable] public new partial (int Left, int Right) Items { get; private set; }
                }
            }
            """);

        Assert.Empty(run.Problems);
    }

    /// <summary>
    /// The global using is a file of its own, so a snippet can begin with its own usings and
    /// namespace.
    /// </summary>
    private static GeneratorRun Run(string snippet) =>
        new([new ObservableGenerator()], ["global using Core.Reactive;", snippet]);
}
