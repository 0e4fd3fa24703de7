/*
 * Checks that malformed definitions files fail with expected exceptions and without large
 * allocations. Handwritten headers pin the messages, random damage to a valid file covers the
 * broad range, and one constructed file combines nested lists that claim far more items than it
 * holds. Memory is measured with the counter of the current thread, so tests running in parallel
 * don't distort it.
 */
using Game.Common.Definitions;

namespace Definitions.Tests.File;

public class HostileFileTests
{
    private static readonly DefinitionsProtoFormatter Formatter = new();

    /// <summary>
    /// The first byte gives kind and count: DC0036 is an array of 54, one member short. DDFFFFFFFF
    /// claims over four billion items, and has to fail at the end of the data, 3 + 5 = 8 bytes in,
    /// instead of reserving room for them.
    /// </summary>
    [Theory]
    [InlineData("DC0036", "Expected 55 items, got 54 while reading entity 'Game.Common.Definitions.Models.DefinitionsDto'")]
    [InlineData("DE0037", "Map serialization type is not supported")]
    [InlineData("83", "Expected 55 items, got 3 while reading entity 'Game.Common.Definitions.Models.DefinitionsDto'")]
    [InlineData("DC0037 80", "Expected Array collection while reading entity 'Game.Common.Definitions.Models.Inventory.WeaponDef[]'")]
    [InlineData("DC0037 DDFFFFFFFF", "Unexpected end of stream at position 8")]
    [InlineData("DC0037 91DC001D", "Expected 28 items, got 29 while reading entity 'Game.Common.Definitions.Models.Inventory.WeaponDef'")]
    public void InvalidHeadersThrowWithTheNameOfTheEntity(string bytes, string message) => Assert.Equal(
        message, Assert.ThrowsAny<Exception>(() => Formatter.ReadDefinitions(Convert.FromHexString(bytes.Replace(" ", "")))).Message);

    [Fact]
    public void NullDefinitionsAreWrittenAsNil()
    {
        Assert.Equal([0xC0], Formatter.Format(null));
        Assert.Null(Formatter.ReadDefinitions([0xC0]));
    }

    [Fact]
    public void DamagedFilesOnlyThrowDocumentedExceptionsAndAllocateLittleMemory()
    {
        var file = Formatter.Format(SmallGame.Create());
        // The fixed seed repeats the same damage in every run.
        var random = new Random(3);
        var errors = 0;

        for (var i = 0; i < 20000; i++)
        {
            // Every fourth file is also cut short, possibly to nothing, which is why the loop
            // below checks the length before picking a byte.
            var damaged = file[..(i % 4 == 0 ? random.Next(file.Length) : file.Length)];
            for (var hits = random.Next(1, 4); hits > 0 && damaged.Length > 0; hits--)
                damaged[random.Next(damaged.Length)] = (byte)random.Next(256);
            var before = GC.GetAllocatedBytesForCurrentThread();
            try
            {
                // The result doesn't matter, as damage to a plain value may still read without
                // error. An exception of a type not caught below fails the test.
                Formatter.ReadDefinitions(damaged);
            }
            catch (Exception error) when (error is InvalidDataException or InvalidOperationException or ArgumentException)
            {
                errors++;
            }
            Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 64 * file.Length);
        }

        // At least half the files must be rejected; otherwise the damage would hardly exercise the
        // error paths.
        Assert.True(errors > 10000);
    }

    [Fact]
    public void NestedListsCannotAllocateMoreThanTheFileContains()
    {
        const int Size = 1 << 20;
        var compound = "C9 00100000 34 04 92 C0".Replace(" ", "");
        // An array of 0xFF000 = 1,044,480 items, just under the file's size in bytes, so a single
        // count looks plausible when compared with the whole file.
        var list = "DD000FF000";
        // Nil members lead up to the first list, and 50 more lists are nested inside compound
        // blocks. Reserving 8 bytes per claimed item would take about 8 MB for each list, or over
        // 400 MB together.
        var head = "DC0037" + string.Concat(Enumerable.Repeat("C0", 38)) + list + "9E" + "00" + string.Concat(Enumerable.Repeat("C0", 6))
            + list + "96" + "00" + list + "92" + string.Concat(Enumerable.Repeat(compound + list, 50));
        var file = new byte[Size];
        // C0 is nil, a complete value in one byte, so the lists find readable items until the data
        // runs out.
        Array.Fill(file, (byte)0xC0);
        Convert.FromHexString(head).CopyTo(file, 0);

        var before = GC.GetAllocatedBytesForCurrentThread();
        Assert.Throws<InvalidDataException>(() => Formatter.ReadDefinitions(file));

        // The limit of about 21 MB leaves room for roughly two full lists, but not for one at each
        // level.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 20 * Size);
    }
}
