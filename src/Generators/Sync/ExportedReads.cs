using System.Runtime.CompilerServices;
using Microsoft.CodeAnalysis;

namespace Generators.Sync;

/// <summary>What the members of referenced projects read, as exported by <see cref="MemberReadsGenerator"/>.</summary>
internal sealed class ExportedReads
{
    /// <summary>An entry in the reads of a member that can change without reporting it.</summary>
    public const string Untracked = "!";

    /// <summary>An entry in the reads of a member that calls a delegate.</summary>
    public const string Opaque = "?";

    /// <summary>
    /// Precedes the implementation of a virtual member. Rules react to all implementations, but only the member that a getter names is checked
    /// here: the others may belong to classes that the rule never reads.
    /// </summary>
    public const string Implemented = ">";

    private static readonly ConditionalWeakTable<Compilation, ExportedReads> Cache = new();

    private readonly ILookup<string, string> _reads;

    private ExportedReads(Compilation compilation) => _reads =
        (from assembly in compilation.SourceModule.ReferencedAssemblySymbols
         from attribute in assembly.GetAttributes()
         where attribute.AttributeClass?.Name == "MemberReadsAttribute"
         from line in ((string)attribute.ConstructorArguments[0].Value!).Split('\n')
         let colon = line.IndexOf(':')
         let reads = line.Substring(colon + 1).Split([' '], StringSplitOptions.RemoveEmptyEntries)
         where reads[0] != Implemented
         from read in reads
         select (Member: line.Substring(0, colon), Read: read)).ToLookup(static pair => pair.Member, static pair => pair.Read);

    public static ExportedReads Of(Compilation compilation) =>
        Cache.GetValue(compilation, static compilation => new ExportedReads(compilation));

    /// <summary>Returns the members that the given one depends on, and whose changes no rule would notice.</summary>
    public IEnumerable<(string Name, bool IsOpaque)> BlindSpotsBehind(string member)
    {
        var seen = new HashSet<string> { member };
        var waiting = new Stack<string>(seen);
        while (waiting.Count > 0)
        {
            var current = waiting.Pop();
            foreach (var read in _reads[current])
            {
                if (read is Untracked or Opaque)
                    yield return (current, read == Opaque);
                else if (seen.Add(read))
                    waiting.Push(read);
            }
        }
    }
}
