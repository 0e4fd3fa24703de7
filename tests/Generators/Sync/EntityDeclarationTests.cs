/*
 * Checks the generators for entities: which synced members and rules they reject, which getters a
 * rule may use, and how synced properties are numbered. A rule is a subscription of the form
 * c.For<A>().On(getter).RunNewValue(action), and its getter may only read what reports its
 * changes. All tests run the same four generators through Run or GeneratorRun, and then look at
 * the problems or at the generated attributes. One test uses two runs, where the second refers to
 * the first like another project.
 */
using Generators.Sync;
using Microsoft.CodeAnalysis;

namespace Generators.Tests.Sync;

public class EntityDeclarationTests
{
    /// <summary>
    /// Passed as the first file, so its global usings also apply to the snippets. The two
    /// attributes differ only in their base class, which tells the server side from the client
    /// side.
    /// </summary>
    private const string Declarations = """
        global using System;
        global using Game.Common.Base;
        global using Game.Common.Entities;
        enum Code { Grave, Wall }
        sealed class ServerAttribute(Code code) : BaseServerEntityAttribute { public Code Code => code; }
        sealed class ClientAttribute(Code code) : BaseClientEntityAttribute { public Code Code => code; }

        """;

    /// <summary>
    /// They run together, as one snippet can need several of them: a rule is checked by one, but
    /// reads properties whose bodies another one writes.
    /// </summary>
    private static readonly IIncrementalGenerator[] Generators =
        [new SyncedPropertyGenerator(), new PropertyIdGenerator(), new RuleGenerator(), new MemberReadsGenerator()];

    /// <summary>
    /// Rows without a problem show the valid counterpart of a rejected one. A Signal may be synced
    /// without being partial while an int may not, and a rule may call a delegate once Reads names
    /// what the result depends on.
    /// </summary>
    [Theory]
    [InlineData("ENT001: 'Health' reports", "partial class A : Entity { [Sync] public int Health { get; set; } }")]
    [InlineData(null, "partial class A : Entity { [Sync] public Signal Died { get; private set; } = null!; }")]
    [InlineData("ENT003: 'B' lacks the synced member 'Size'",
        "[Server(Code.Wall)] partial class A : Entity { [Sync] public partial int Size { get; set; } } [Client(Code.Wall)] partial class B : Entity;")]
    [InlineData("ENT010: The getter of a rule must be a lambda", "partial class A : Rules { Func<A, int> f; void R() => On(f); }")]
    [InlineData("ENT011: The getter captures 'limit'", "partial class A : Rules { void R(int limit) => On<A, int>(a => a.Health + limit); }")]
    [InlineData("ENT011: The getter captures 'this'", "partial class A : Rules { int N() => 1; void R() => On<A, int>(a => a.Health + N()); }")]
    [InlineData("ENT012: A rule reads 'A.Plain'", "partial class A : Rules { int Plain { get; set; } int Sum => Plain; void R() => On<A, int>(a => a.Sum); }")]
    [InlineData("ENT012: A rule reads 'A._plain'", "partial class A : Rules { int _plain; int Sum => _plain; void R() => On<A, int>(a => a.Sum); }")]
    [InlineData("ENT013: 'A.Sum' calls a delegate", "partial class A : Rules { readonly Func<int> f; int Sum => f(); void R() => On<A, int>(a => a.Sum); }")]
    [InlineData(null, "partial class A : Rules { readonly Func<int> f; [Reads(nameof(Health))] int Sum => f(); void R() => On<A, int>(a => a.Sum); }")]
    public void InvalidEntitiesAndRulesFailTheBuild(string? problem, string snippet)
    {
        var run = Run(Declarations, "#pragma warning disable CS8618, CS0649, CS0169\n"
            + "partial class Rules : Entity { [Sync] public partial int Health { get; set; } }\n" + Expand(snippet));

        if (problem is null)
            Assert.Empty(run.Problems);
        else
            Assert.StartsWith(problem, Assert.Single(run.Problems));
    }

    /// <summary>
    /// Reads are followed into the members of the class: ThroughField leads to _hidden, and Size to
    /// Own. Through the interface the same Size is accepted, as IShown only declares it and has no
    /// body to follow.
    /// </summary>
    [Theory]
    [InlineData(null, "a.Visible")]
    [InlineData("ENT012: A rule reads 'Shown._hidden'", "a.ThroughField")]
    [InlineData("ENT012: A rule reads 'Shown.Own'", "a.Own")]
    [InlineData("ENT013: 'Shown.Called' calls", "a.Called + a.Visible")]
    [InlineData(null, "((IShown)a).Size")]
    [InlineData("ENT012: A rule reads 'Shown.Own'", "a.Size")]
    public void RuleThatReadsAnUntrackedMemberOfAnotherProjectFailsTheBuild(string? problem, string getter)
    {
        // Only Visible is synced. The other members read a field, a property or a delegate that
        // does not report changes.
        var project = Run("""
            using System;
            using Game.Common.Entities;
            public interface IShown : IEntity { int Size { get; } }
            public partial class Shown(Func<int> call) : Entity, IShown
            {
                private readonly Func<int> _call = call;
                private int _hidden = 1;
                public int Own { get; private set; }
                public int ThroughField => _hidden;
                public int Called => _call();
                public int Size => Own;
                [Sync] public partial int Visible { get; set; }
                public void Change() => _hidden++;
            }
            """);
        // The first project must be clean by itself, so that a problem below can only come from
        // the rule.
        Assert.Empty(project.Problems);

        var run = new GeneratorRun(
            Generators,
            ["using Game.Common.Entities; class L { void R(ListenerContext c) => c.For<Shown>().On(a => " + getter + ").RunNewValue(_ => { }); }"],
            project);

        // The count decides the rows without a problem, because every text starts with an empty
        // one. For the others it also rules out a second message.
        Assert.Equal(problem is null ? 0 : 1, run.Problems.Count);
        Assert.StartsWith(problem ?? "", run.Problems.FirstOrDefault() ?? "");
    }

    /// <summary>
    /// The getters use many kinds of syntax, and names that need their context: Limit has no class
    /// in front of it, Secret is private, and Extended is an extension method. All of them must
    /// still compile in a rule.
    /// </summary>
    [Theory]
    [InlineData("a.Next.Next.Health")]
    [InlineData("a.Next?.Next.Next?.Health ?? Limit")]
    [InlineData("a.Next.Next is { Health: > 3 and not 7 } next ? next.Health : -1")]
    [InlineData("a.Next.Next is Rules or A and not Game.Common.Entities.ISubEntity")]
    [InlineData("a.Next.Next.Health switch { 1 => \"one\", Limit => nameof(Code), _ => a.Next.Next.ToString() }")]
    [InlineData("a.Next.All[0].Health + a.Next.All.Where(x => x.Next.Health > Limit).Sum(x => x.Next.Health)")]
    [InlineData("(a.Next.Next.Health, Named: (float)a.Next.Next.Health, (Code)a.Next.Next.Health == Code.Wall, default(Vector2))")]
    [InlineData("a.Next.Next.Twice<int>(Math.Max(a.Next.Next.Health, 2)) + a.Next.Next.Extended(3)")]
    [InlineData("new List<int> { a.Next.Next.Health }.Count + $\"{a.Next.Next.Health:0}\".Length")]
    [InlineData("a.Next.Next.Secret")]
    public void AllKindsOfGettersCompileAsRules(string getter)
    {
        // Next and All are tracked, so a getter can go through other entities and lists down to
        // Health without a problem.
        var run = Run(Declarations, $$"""
            using System.Collections.Generic;
            using System.Linq;
            static class Extensions { public static int Extended(this A a, int i) => a.Health + i; }
            partial class Rules : Entity { [Sync] public partial int Health { get; set; } }
            partial class A : Rules
            {
                public const int Limit = 5;
                [Tracked] public partial A Next { get; set; }
                [Tracked] public partial List<A> All { get; set; }
                int Secret => Health;
                public T Twice<T>(T value) => value;
                void R(ListenerContext c) => c.For<A>().On(a => {{getter}}).RunNewValue(_ => { });
            }
            """);

        // Warnings would fail this too, so the generated code has to be free of them.
        Assert.Empty(run.Problems);
    }

    [Fact]
    public void PropertyIdsFollowTheServerClassOnBothSides()
    {
        // The two classes declare their members in a different order, and the server's order must
        // win. Its own synced members come first, then those of the base class. Local is only
        // tracked and gets no number. Position gets none either, as the server class overrides it
        // without Sync, and that holds for the client class too.
        var run = Run(Declarations, """
            abstract partial class Actor : Entity
            {
                [Sync] public partial bool IsDead { get; set; }
                [Sync] public virtual partial Vector2 Position { get; set; }
            }
            [Server(Code.Grave)] partial class ServerGrave : Actor
            {
                [Sync] public partial int Weight { get; set; }
                [Tracked] public partial int Local { get; set; }
                [Sync] public Signal Opened { get; private set; } = null!;
                [Sync] public partial int Amount { get; set; }
                public override Vector2 Position => default;
            }
            [Client(Code.Grave)] partial class ClientGrave : Actor
            {
                [Sync] public partial int Amount { get; set; }
                [Sync] public partial int Weight { get; set; }
                [Sync] public Signal Opened { get; private set; } = null!;
            }
            """);

        Assert.Empty(run.Problems);
        Assert.Equal("Weight Opened Amount IsDead", Numbered("ServerGrave"));
        Assert.Equal("Weight Opened Amount IsDead", Numbered("ClientGrave"));

        // Reads the names from the first argument of the generated attribute, in their order.
        // Single fails if a class has no such attribute or more than one.
        string Numbered(string type) => string.Join(" ", run.Compilation.GetTypeByMetadataName(type)!.GetAttributes()
            .Single(static attribute => attribute.AttributeClass!.Name == "PropertyIdsAttribute")
            .ConstructorArguments[0].Values.Select(static value => value.Value));
    }

    // Writes a subscription in full, so that the table above can use a short form.
    private static string Expand(string snippet) =>
        System.Text.RegularExpressions.Regex.Replace(
            snippet, @"=> On(<A, int>)?\((.*)\); }", "{ ListenerContext c = null!; c.For<A>().On($2).RunNewValue(_ => { }); } }");

    private static GeneratorRun Run(params string[] files) => new(Generators, files);
}
