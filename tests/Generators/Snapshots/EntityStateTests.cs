/*
 * Checks that SnapshotGenerator reports type codes that are used twice on one side, or that have a
 * server class but no client class. The snippets are compiled together with their own small
 * version of the attributes.
 */
using Generators.Snapshots;

namespace Generators.Tests.Snapshots;

public class EntityStateTests
{
    /// <summary>
    /// A server and a client class with the same code form a pair, so Grave may appear once on each
    /// side. In the first two rows C is the second on its side.
    /// </summary>
    private const string Declarations = """
        namespace Game.Common.Fight.Protocol.Attributes
        {
            enum Code { Grave, Wall }
            sealed class ServerSyncedEntityAttribute(Code code) : System.Attribute { public Code Code => code; }
            sealed class ClientSyncedEntityAttribute(Code code) : System.Attribute { public Code Code => code; }
        }

        """;

    /// <summary>A typical mistake is to copy a class without changing its type code.</summary>
    [Theory]
    [InlineData(
        "[ServerSyncedEntity(Code.Grave)] class A; [ClientSyncedEntity(Code.Grave)] class B; [ServerSyncedEntity(Code.Grave)] class C;",
        "SNP003: 'C' has the type code Grave")]
    [InlineData(
        "[ServerSyncedEntity(Code.Grave)] class A; [ClientSyncedEntity(Code.Grave)] class B; [ClientSyncedEntity(Code.Grave)] class C;",
        "SNP003: 'C' has the type code Grave")]
    [InlineData("[ServerSyncedEntity(Code.Grave)] class A; [ClientSyncedEntity(Code.Wall)] class B;", "SNP001: 'A' has no client class")]
    [InlineData(
        "interface ISubEntity; [ServerSyncedEntity(Code.Renamed)] class T : ISubEntity; "
        + "[ServerSyncedEntity(Code.Grave)] class A { [Game.Common.Entities.Sync] public T Timer { get; set; } = new(); }",
        "CS0117: 'Code' does not contain")]
    public void MissingAndDuplicateTypeCodesFailTheBuild(string snippet, string problem)
    {
        var run = new GeneratorRun([new SnapshotGenerator()], [Declarations, "using Game.Common.Fight.Protocol.Attributes; " + snippet]);
        Assert.Contains(run.Problems, message => message.StartsWith(problem, StringComparison.Ordinal));
        // The compiler reports CS8785 when a generator throws. The row with the unknown
        // Code.Renamed needs this check: the generator must cope with a code that has no value,
        // and leave the error to the compiler.
        Assert.DoesNotContain(run.Problems, static message => message.StartsWith("CS8785", StringComparison.Ordinal));
    }
}
