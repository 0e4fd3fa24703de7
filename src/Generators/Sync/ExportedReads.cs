using System.Runtime.CompilerServices;
using Microsoft.CodeAnalysis;

namespace Generators.Sync;

/// <summary>What the projects that a compilation refers to say of their members.</summary>
internal sealed class ExportedReads
{
    /// <summary>Stands among the reads of a member that can change without telling anyone.</summary>
    public const string Untracked = "!";

    /// <summary>Stands among the reads of a member that calls a delegate.</summary>
    public const string Opaque = "?";

    /// <summary>
    /// Stands before the implementation of a virtual member. A rule follows all of them, but only the one that its getter names
    /// is looked at here: the others may belong to classes that it never meets.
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

    /// <summary>The members behind the given one whose changes no rule would notice.</summary>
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
