using System.Collections;

namespace Tessivar.Common;

public static class EnumerableExtensions
{
    /// <summary>Whether both have equal items in the same order.</summary>
    public static bool EnumerableEqual(IEnumerable old, IEnumerable? @new) =>
        @new is not null && old.Cast<object?>().SequenceEqual(@new.Cast<object?>());
}
