/*
 * Feeds short C# sources to WireGenerator and checks the problems that the build reports, the
 * generated source text, or an attribute on the compiled assembly. The Run overloads put the same
 * using directives before each source and start a GeneratorRun, optionally on top of an earlier
 * run that acts as a referenced project. The problems hold the generator's WIR codes next to the
 * compiler's own CS codes. Several tests compare generated text literally, so a change of layout
 * alone can fail them.
 */
using Game.Common.Protocol;
using Generators.Wire;

namespace Generators.Tests.Wire;

public class WireRecordTests
{
    /// <summary>
    /// Stands before the declarations because C# allows using directives only at the top of a file.
    /// </summary>
    private const string Usings = "using System; using System.Collections.Generic; using Core.Collections; using Game.Common.Protocol;\n";
    /// <summary>
    /// Code.A and Other.A are both 1, so only the type of the enumeration, not the number, can tell
    /// a wrong subtype code from a right one.
    /// </summary>
    private const string Things =
        "enum Code { A = 1, B = 2 } enum Other { A = 1 } [ProtoFamily(9, typeof(Code))] abstract partial class Thing { public int Id; }\n";

    /// <summary>
    /// The second string is only the start of the expected message, so a row may stop before the
    /// wording that it does not care about. The 2 in the WIR005 row is the value of Code.B.
    /// </summary>
    [Theory]
    [InlineData("[ProtoRecord] partial class R { public decimal Price; }", "WIR001: 'R.Price' is of type 'decimal', which cannot be sent")]
    [InlineData("[ProtoRecord] partial class R { public List<Dictionary<int, object>> Items; }", "WIR001: 'R.Items' is of type")]
    [InlineData("[ProtoRecord] partial class R { public int? Count; }", "WIR001: 'R.Count' is of type 'int?'")]
    [InlineData("class Plain; [ProtoRecord] partial class R { public Plain Held; }", "WIR001: 'R.Held' is of type 'Plain'")]
    [InlineData("abstract class Base { public ushort Port; } [ProtoRecord] partial class R : Base;", "WIR001: 'Base.Port' is of type 'ushort'")]
    [InlineData("[ProtoRecord] partial class R { public int Id { get; } }", "WIR002: 'R.Id' cannot be set by the record's reader")]
    [InlineData("[ProtoRecord] partial class R { public readonly int Id; }", "WIR002: 'R.Id' cannot be set by the record's reader")]
    [InlineData("[ProtoSubtype(Other.A)] partial class R : Thing;", "WIR004: 'R' has a subtype code of Other")]
    [InlineData("[ProtoSubtype(Code.A)] partial class R;", "WIR004: 'R' has a subtype code of Code")]
    [InlineData(
        "[ProtoSubtype(Code.B)] partial class R : Thing; [ProtoSubtype(Code.B)] partial class S : Thing;",
        "WIR005: 'S' and 'R' have the same subtype code 2")]
    [InlineData(
        "enum Wide : long; [ProtoFamily(8, typeof(Wide))] abstract partial class F;",
        "WIR006: The subtype codes of 'F' must be an enumeration over byte or int")]
    [InlineData(
        "[ProtoRecord] partial class S; [ProtoRecord] partial class R : IDeepCloneable<R> { public S Held; }",
        "WIR007: 'R.Held' is of type 'S', which cannot be copied")]
    [InlineData("partial class R : Thing;", "CS0534: 'R' does not implement inherited abstract member 'Thing.ClassType.get'")]
    [InlineData("[ProtoSubtype(Code.Renamed)] partial class R : Thing;", "CS0117: 'Code' does not contain a definition for 'Renamed'")]
    public void InvalidRecordsFailTheBuild(string declaration, string problem)
    {
        // Things and the declaration form one source file, which keeps the WIR003 rule about
        // several files out of these cases.
        var problems = Run(Things + declaration).Problems;
        Assert.Contains(problems, message => message.StartsWith(problem, StringComparison.Ordinal));
        // CS8785 means that the generator has crashed. Then it generates nothing, and a single mistake causes a thousand errors.
        Assert.DoesNotContain(problems, static message => message.StartsWith("CS8785", StringComparison.Ordinal));
    }

    /// <summary>
    /// Each argument of Run becomes a file of its own, which splits R in two. Here the whole
    /// message must match, not just its start.
    /// </summary>
    [Fact]
    public void MembersInSeveralFilesFailTheBuild() => Assert.Contains(
        "WIR003: The members of 'R' are declared in several files, so their order on the wire is undefined: move 'B'",
        Run("[ProtoRecord] partial class R { public int A; }", "partial class R { public int B; }").Problems);

    /// <summary>A property that is left out would silently arrive with its default value.</summary>
    [Theory]
    [InlineData("abstract class Base { public abstract int Id { get; set; } } [ProtoRecord] partial class R : Base { public override int Id { get; set; } }")]
    [InlineData("class Base { public virtual int Id { get; set; } } [ProtoRecord] partial class R : Base { public override int Id { get; set; } }")]
    [InlineData("[ProtoRecord] partial class R { /* by another generator */ public partial int Id { get; set; } }")]
    public void EveryStoredPropertyIsSentOnce(string declaration) =>
        Assert.Equal(2, string.Join("\n", Run(declaration).Compilation.SyntaxTrees).Split("writer.Write(value.Id);").Length);

    /// <summary>
    /// Size.Area has no setter but must not raise WIR002, because it is computed and stores
    /// nothing. Crate brings its own DeepClone, so a generated second one would be a compiler
    /// error. The namespace needs braces, since a file-scoped one cannot follow the types in
    /// Things.
    /// </summary>
    [Fact]
    public void ValidRecordsCompile() => Assert.Empty(Run(Things + """
        namespace Game.Sample
        {
            partial class Outer
            {
                [ProtoRecord]
                internal partial struct Size { public byte Width, Height; public readonly int Area => Width * Height; }

                [ProtoSubtype(Code.A)]
                internal sealed partial class Crate : Thing, IDeepCloneable<Crate>
                {
                    public Code Kind;
                    public Size[][]? Sizes;
                    public SortedDictionary<Code, List<string?>>? Labels;
                    public Thing? Inner;
                    [NotSent] public object? Note = "";
                    public Crate DeepClone() => this;
                }
            }
        }
        """).Problems);

    /// <summary>
    /// Note is not sent but must still be copied, and as an init-only property it can only be set
    /// in the object initializer. A null item stays null instead of being dereferenced.
    /// </summary>
    [Fact]
    public void GeneratedDeepCloneCopiesAllMembersAndNullItems()
    {
        var run = Run("""
            [ProtoRecord] partial class S : IDeepCloneable<S> { public int Size; }
            [ProtoRecord] partial class R : IDeepCloneable<R> { public List<S?>? Items; [NotSent] public int Note { get; init; } }
            """);
        // Checked first because the text comparison below would also accept code that does not
        // compile.
        Assert.Empty(run.Problems);
        Assert.Contains(
            "new() { Items = Items is null ? null : "
            + "global::Game.Common.Protocol.DeepCopy.Of(Items, static item => item is null ? item : item.DeepClone()), Note = Note };",
            string.Join("\n", run.Compilation.SyntaxTrees),
            StringComparison.Ordinal);
    }

    [Fact]
    public void ProjectRegistersTheSubtypesOfReferencedProjects()
    {
        // Thing and Code must be public, both for the public Crate that derives from Thing and for
        // the second project, which uses them from outside. Each replaced text occurs once in
        // Things, so Other stays internal.
        var lower = Run(Things.Replace("abstract", "public abstract").Replace("enum Code", "public enum Code")
            + "[ProtoSubtype(Code.A)] public partial class Crate : Thing;");
        // Things is not repeated here: Barrel gets Thing and Code from the first run.
        var upper = Run(["[ProtoSubtype(Code.B)] partial class Barrel : Thing { public int Size; }"], lower);

        Assert.Empty(lower.Problems.Concat(upper.Problems));
        var generated = string.Join("\n", upper.Compilation.SyntaxTrees);
        // The source of the second project never mentions Crate, so this text can only come from
        // the generator, which must have found the type in the reference.
        Assert.Contains("RunModuleConstructor(typeof(global::Crate).Module", generated, StringComparison.Ordinal);
        // The inherited Id comes before Barrel's own Size, although Thing is declared in another
        // project.
        Assert.Contains("writer.Write(value.Id);\n        writer.Write(value.Size);", generated, StringComparison.Ordinal);
    }

    /// <summary>A client and a server only play together if their records are equal.</summary>
    [Theory]
    [InlineData("[ProtoRecord] partial class R { public int B; public int A { get; set; } /* not A */ public int Sum() => A + B; } class S;", true)]
    [InlineData("[ProtoRecord] partial class R { public int A, B; }", false)]
    [InlineData("[ProtoRecord] partial class R { public int B; public uint A; }", false)]
    [InlineData("[ProtoRecord] partial class R { public int B; public int A; } [ProtoRecord] partial class S;", false)]
    public void ShapeHashDependsOnlyOnTheWireFormat(string declaration, bool isSame)
    {
        // The baseline has B before A, both int. Against it, the rows change only the spelling,
        // then the order, the type of A, and the number of records.
        Assert.Equal(isSame, FindShapes("[ProtoRecord] partial class R { public int B; public int A; }") == FindShapes(declaration));

        // Reads the value from the compiled assembly, not from the generated text. Single throws
        // unless exactly one such attribute exists.
        static object? FindShapes(string declaration) => Run(declaration).Compilation.Assembly.GetAttributes()
            .Single(static attribute => attribute.AttributeClass!.Name == nameof(ProtoShapesAttribute)).ConstructorArguments[0].Value;
    }

    private static GeneratorRun Run(params IEnumerable<string> files) => Run(files, null);

    /// <summary>
    /// Using directives count only for their own file, so each file gets them. A null project means
    /// that the run references no earlier one.
    /// </summary>
    private static GeneratorRun Run(IEnumerable<string> files, GeneratorRun? project) =>
        new([new WireGenerator()], files.Select(static file => Usings + file), project);
}
