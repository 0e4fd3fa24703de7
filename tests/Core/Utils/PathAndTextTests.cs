/*
 * Checks how path strings are normalised or made relative, and how joins and query strings treat
 * missing parts. The tests call extension methods on literals and share no state, so their order
 * doesn't matter.
 */
using Core.Utils;
using static Core.Utils.ExtensionsFileSystem;

namespace Core.Tests.Utils;

public class PathAndTextTests
{
    [Theory]
    [InlineData(@"a\b/", PathSeparator.ForwardSlash, false, "a/b")]
    [InlineData("a/b", PathSeparator.BackSlash, true, @"a\b\")]
    public void PathsGetOneKindOfSeparator(string path, PathSeparator separator, bool endSeparator, string expected) =>
        Assert.Equal(expected, path.NormalizeSeparators(separator, endSeparator));

    /// <summary>
    /// A result without a file extension, as in the third case, ends in a separator. The last case
    /// keeps a space, %25, # and ? as they are, which URI escaping or unescaping would change.
    /// </summary>
    [Theory]
    [InlineData("/data/x/y/file.txt", "/data/x", PathSeparator.ForwardSlash, "y/file.txt")]
    [InlineData("/data/x/y/file.txt", "/data/z", PathSeparator.ForwardSlash, "../x/y/file.txt")]
    [InlineData(@"C:\data\x\y", "C:/data", PathSeparator.BackSlash, @"x\y\")]
    [InlineData("/data/a b/50%25 #1?.txt", "/data", PathSeparator.ForwardSlash, "a b/50%25 #1?.txt")]
    public void RelativePathLeadsFromTheDirectoryToTheFile(string fullPath, string basePath, PathSeparator separator, string expected)
    {
        // The drive-letter case doesn't start with a slash, so it runs on every system.
        Assert.SkipWhen(OperatingSystem.IsWindows() && fullPath.StartsWith('/'), "On Windows, absolute paths begin with a drive.");
        Assert.Equal(expected, fullPath.GetRelativeFilePath(basePath, separator));
    }

    [Fact]
    public void InvalidPathsThrow()
    {
        Assert.Equal(" should be a valid path.", Assert.Throws<ArgumentException>(() => "".NormalizeSeparators(PathSeparator.ForwardSlash, true)).Message);
        // Naming the parameter makes the assertion check ParamName as well as the exception type.
        Assert.Throws<ArgumentOutOfRangeException>("separator", () => "a".NormalizeSeparators((PathSeparator)1, true));
        Assert.Equal(
            "x/y.txt should be a valid absolute path.",
            Assert.Throws<ArgumentException>(() => "x/y.txt".GetRelativeFilePath("/data", PathSeparator.ForwardSlash)).Message);
    }

    [Fact]
    public void NullValuesAreEmptyInJoinsAndOmittedInQueries()
    {
        Assert.Equal("a,,b", new[] { "a", null, "b" }.JoinC());
        Assert.Null(((string[]?)null).Join(","));
        // The pairs with a null value or a blank name both drop out; when no pair is left, the
        // question mark goes too.
        Assert.Equal("U?a=1&c=x", "U".MakeQueryUrl(("a", 1), ("b", null), ("", 2), ("c", "x")));
        Assert.Equal("U", "U".MakeQueryUrl(("a", null)));
    }
}
