using Generators.Sync;
using Microsoft.CodeAnalysis;

namespace Generators.Tests.Sync;

public class EntityDeclarationTests
{
    private const string Declarations = """
        global using System;
        global using Game.Common.Base;
        global using Game.Common.Entities;
        enum Code { Grave, Wall }
        sealed class ServerAttribute(Code code) : BaseServerEntityAttribute { public Code Code => code; }
        sealed class ClientAttribute(Code code) : BaseClientEntityAttribute { public Code Code => code; }

        """;

    [Theory]
    [InlineData("ENT001: 'Health' reports", "partial class A : Entity { [Sync] public int Health { get; set; } }")]
    [InlineData(null, "partial class A : Entity { [Sync] public Signal Died { get; private set; } = null!; }")]
    [InlineData("ENT003: 'B' lacks the synced member 'Size'",
        "[Server(Code.Wall)] partial class A : Entity { [Sync] public partial int Size { get; set; } } [Client(Code.Wall)] partial class B : Entity;")]
    [InlineData("ENT010: The getter of a rule must stand here", "partial class A : Rules { Func<A, int> f; void R() => On(f); }")]
    [InlineData("ENT011: The getter captures 'limit'", "partial class A : Rules { void R(int limit) => On<A, int>(a => a.Health + limit); }")]
    [InlineData("ENT011: The getter captures 'this'", "partial class A : Rules { int N() => 1; void R() => On<A, int>(a => a.Health + N()); }")]
    [InlineData("ENT012: A rule reads 'A.Plain'", "partial class A : Rules { int Plain { get; set; } int Sum => Plain; void R() => On<A, int>(a => a.Sum); }")]
    [InlineData("ENT013: 'A.Sum' calls a delegate", "partial class A : Rules { Func<int> f; int Sum => f(); void R() => On<A, int>(a => a.Sum); }")]
    [InlineData(null, "partial class A : Rules { Func<int> f; [Reads(nameof(Health))] int Sum => f(); void R() => On<A, int>(a => a.Sum); }")]
    public void MistakesAreBuildErrors(string? problem, string snippet)
    {
        var run = Run(Declarations, "#pragma warning disable CS8618, CS0649, CS0169\n"
            + "partial class Rules : Entity { [Sync] public partial int Health { get; set; } }\n" + Expand(snippet));

        if (problem is null)
            Assert.Empty(run.Problems);
        else
            Assert.StartsWith(problem, Assert.Single(run.Problems));
    }

    [Fact]
    public void BothSidesNumberTheSyncedMembersAsTheAuthoritativeClassDeclaresThem()
    {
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

        string Numbered(string type) => string.Join(" ", run.Compilation.GetTypeByMetadataName(type)!.GetAttributes()
            .Single(static attribute => attribute.AttributeClass!.Name == "PropertyIdsAttribute")
            .ConstructorArguments[0].Values.Select(static value => value.Value));
    }

    // A chain in full, so that the table stays readable.
    private static string Expand(string snippet) =>
        System.Text.RegularExpressions.Regex.Replace(
            snippet, @"=> On(<A, int>)?\((.*)\); }", "{ ListenerContext c = null!; c.For<A>().On($2).RunNewValue(_ => { }); } }");

    private static GeneratorRun Run(params string[] files) => new(
        [new SyncedPropertyGenerator(), new PropertyIdGenerator(), new RuleGenerator(), new MemberReadsGenerator()], files);
}
