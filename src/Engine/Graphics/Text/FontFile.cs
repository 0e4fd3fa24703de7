/*
 * Looks up a font's tables once, in the constructor, and afterwards answers each query by reading
 * numbers straight from the bytes in _data. Tables are kept as absolute positions in that array,
 * with 0 for a missing one. A caller first turns a character into a glyph index with GlyphIndex,
 * then passes it to Advance or Kerning, whose results are in font units and become sizes when
 * divided by UnitsPerEm. Kerning goes through the pair tables that FindKerning collected, with
 * Coverage and GlyphClass as its helpers.
 */
using System.Buffers.Binary;
using System.Numerics;

namespace Engine.Graphics;

/// <summary>
/// Reads the data for text layout from a TrueType or OpenType file: the available characters, their widths and the kerning.
/// Spans check all offsets, so that a broken file can only cause exceptions.
/// </summary>
internal sealed class FontFile
{
    private const uint CollectionTag = 0x74746366; // "ttcf"

    private readonly byte[] _data;
    /// <summary>
    /// Stays 0, like the format, if the font has no usable map; GlyphIndex then returns 0 for all
    /// characters.
    /// </summary>
    private readonly int _characterMap;
    private readonly int _characterMapFormat;
    private readonly int _widths;
    private readonly int _widthCount;
    private readonly List<int> _kerning = [];

    public FontFile(byte[] data)
    {
        _data = data;
        if (UInt32(0) == CollectionTag)
            MoveFirstFontToStart();

        // FindTable reads the directory at the start of the array, so a collection must have been
        // rearranged before this.
        var head = FindTable("head"u8);
        var horizontal = FindTable("hhea"u8);
        _widths = FindTable("hmtx"u8);
        UnitsPerEm = UInt16(head + 18);
        Ascender = Int16(horizontal + 4);
        Descender = Int16(horizontal + 6);
        LineGap = Int16(horizontal + 8);
        _widthCount = UInt16(horizontal + 34);
        // A missing table has position 0, so the values above may come from unrelated bytes and
        // are refused here. The check also protects later code: UnitsPerEm and the line's height
        // are divisors, and without widths Advance would use index -1.
        if (head == 0 || horizontal == 0 || _widths == 0 || UnitsPerEm == 0 || _widthCount == 0 || Ascender <= Descender)
            throw new InvalidDataException("The font lacks its measures.");
        (_characterMap, _characterMapFormat) = FindCharacterMap();
        FindKerning();
    }

    /// <summary>The file in a form that rasterizers support: never a collection.</summary>
    public byte[] Data => _data;

    public int UnitsPerEm { get; }

    public int Ascender { get; }

    /// <summary>A negative number, in font units.</summary>
    public int Descender { get; }

    public int LineGap { get; }

    /// <summary>Returns 0 if the font doesn't have the character.</summary>
    public int GlyphIndex(int codepoint)
    {
        if (_characterMapFormat == 12)
        {
            // Groups of 12 bytes are sorted by character: first, last and the glyph of the first.
            // With a group from 0x41 to 0x5A that starts at glyph 10, 0x43 gives 10 + 0x43 - 0x41
            // = 12. Without groups, high is -1 and the loop is skipped.
            var (low, high) = (0, (int)UInt32(_characterMap + 12) - 1);
            while (low <= high)
            {
                var middle = (low + high) / 2;
                var group = _characterMap + 16 + middle * 12;
                if (codepoint < UInt32(group))
                    high = middle - 1;
                else if (codepoint > UInt32(group + 4))
                    low = middle + 1;
                else
                    return (int)(UInt32(group + 8) + codepoint - UInt32(group));
            }
            return 0;
        }

        if (codepoint > 0xFFFF || _characterMap == 0)
            return 0;
        var segments = UInt16(_characterMap + 6) / 2;
        var ends = _characterMap + 14;
        for (var i = 0; i < segments; i++)
        {
            // Segments are sorted by their ends, so the first one that ends at or after the
            // character is the only one that can contain it.
            if (codepoint > UInt16(ends + i * 2))
                continue;
            var starts = ends + segments * 2 + 2;
            var start = UInt16(starts + i * 2);
            if (codepoint < start)
                return 0;
            var delta = UInt16(starts + (segments + i) * 2);
            var rangeAt = starts + (segments * 2 + i) * 2;
            var range = UInt16(rangeAt);
            // The sum wraps at 16 bits, which lets delta act as a negative number: 0x41 + 0xFFC5 =
            // 0x10006 becomes glyph 6.
            if (range == 0)
                return (codepoint + delta) & 0xFFFF;
            // The offset counts from the position of the range entry itself, not from the start of
            // the table.
            var glyph = UInt16(rangeAt + range + (codepoint - start) * 2);
            return glyph == 0 ? 0 : (glyph + delta) & 0xFFFF;
        }
        return 0;
    }

    /// <summary>
    /// Entries have 4 bytes, of which the first two are the width. Glyphs past the last entry share
    /// its width, so a font with a single entry has the same width for all.
    /// </summary>
    public int Advance(int glyph) => UInt16(_widths + Math.Min(glyph, _widthCount - 1) * 4);

    /// <summary>Returns the kerning of two glyphs in font units. Negative values bring them closer together.</summary>
    public int Kerning(int left, int right)
    {
        foreach (var table in _kerning)
        {
            var covered = Coverage(table + UInt16(table + 2), left);
            if (covered < 0)
                continue;
            var first = UInt16(table + 4);
            // Each set bit of the two formats stands for one 2-byte value in a pair's record.
            // Formats 5 and 0 give a size of 4 bytes, with the advance 2 bytes in.
            var size = (BitOperations.PopCount(first) + BitOperations.PopCount(UInt16(table + 6))) * 2;
            // The advance follows the two placement values, if they are present.
            var advance = BitOperations.PopCount((uint)first & 3) * 2;
            if (UInt16(table) == 2)
            {
                var leftClass = GlyphClass(table + UInt16(table + 8), left);
                var rightClass = GlyphClass(table + UInt16(table + 10), right);
                // A matrix with a row per left class and a column per right class. Left class 2
                // and right class 3 of 5 select record 2 * 5 + 3 = 13. A covered left glyph ends
                // the search here even if the value is 0, whereas a pair missing from a sorted
                // list below lets the next table try.
                return Int16(table + 16 + (leftClass * UInt16(table + 14) + rightClass) * size + advance);
            }

            var pairs = table + UInt16(table + 10 + covered * 2);
            var (low, high) = (0, UInt16(pairs) - 1);
            while (low <= high)
            {
                var middle = (low + high) / 2;
                var pair = pairs + 2 + middle * (2 + size);
                var second = UInt16(pair);
                if (second == right)
                    return Int16(pair + 2 + advance);
                if (second < right)
                    low = middle + 1;
                else
                    high = middle - 1;
            }
        }
        return 0;
    }

    /// <summary>Moves the first font's table directory to the start of the file, where rasterizers look that only support single fonts.</summary>
    private void MoveFirstFontToStart()
    {
        var directory = (int)UInt32(12);
        // Table positions count from the start of the file, so the copied entries stay valid. This
        // overwrites the collection's header in the caller's array.
        _data.AsSpan(directory, 12 + UInt16(directory + 4) * 16).CopyTo(_data);
    }

    private int FindTable(ReadOnlySpan<byte> tag)
    {
        var count = UInt16(4);
        for (var i = 0; i < count; i++)
        {
            var entry = 12 + i * 16;
            if (_data.AsSpan(entry, 4).SequenceEqual(tag))
                return (int)UInt32(entry + 8);
        }
        return 0;
    }

    private (int Table, int Format) FindCharacterMap()
    {
        var map = FindTable("cmap"u8);
        var best = (Table: 0, Format: 0);
        for (var i = 0; map != 0 && i < UInt16(map + 2); i++)
        {
            var entry = map + 4 + i * 8;
            var platform = UInt16(entry);
            var table = map + (int)UInt32(entry + 4);
            var format = UInt16(table);
            // Format 12 wins over 4 because it also reaches characters above 0xFFFF. Among equal
            // formats, the first one stays.
            if (format is 4 or 12 && format > best.Format && (platform == 0 || (platform == 3 && UInt16(entry + 2) is 1 or 10)))
                best = (table, format);
        }
        return best;
    }

    private void FindKerning()
    {
        var positions = FindTable("GPOS"u8);
        if (positions == 0)
            return;
        var features = positions + UInt16(positions + 6);
        var lookups = positions + UInt16(positions + 8);
        // Several features can name the same lookup. The set keeps each once and in ascending
        // order, which is the order in which Kerning tries the tables.
        var wanted = new SortedSet<int>();
        for (var i = 0; i < UInt16(features); i++)
        {
            var entry = features + 2 + i * 6;
            if (!_data.AsSpan(entry, 4).SequenceEqual("kern"u8))
                continue;
            var feature = features + UInt16(entry + 4);
            for (var j = 0; j < UInt16(feature + 2); j++)
                wanted.Add(UInt16(feature + 4 + j * 2));
        }

        foreach (var index in wanted)
        {
            var lookup = lookups + UInt16(lookups + 2 + index * 2);
            for (var i = 0; i < UInt16(lookup + 4); i++)
            {
                var table = lookup + UInt16(lookup + 6 + i * 2);
                var type = UInt16(lookup);
                // Type 9 only wraps another type to allow a 32-bit offset. Both values on the
                // right are read before table changes.
                if (type == 9)
                    (type, table) = (UInt16(table + 2), table + (int)UInt32(table + 4));
                if (type == 2)
                    _kerning.Add(table);
            }
        }
    }

    /// <summary>Returns the index of a glyph in a coverage table, or -1.</summary>
    private int Coverage(int table, int glyph)
    {
        // Format 2 stores ranges with the index of their first glyph: in a range from 20 to 29
        // that starts at index 5, glyph 23 has index 8. Otherwise the index is the place in the
        // sorted list.
        var isRanges = UInt16(table) == 2;
        var (low, high) = (0, UInt16(table + 2) - 1);
        while (low <= high)
        {
            var middle = (low + high) / 2;
            var entry = table + 4 + middle * (isRanges ? 6 : 2);
            var first = UInt16(entry);
            if (glyph < first)
                high = middle - 1;
            else if (glyph > (isRanges ? UInt16(entry + 2) : first))
                low = middle + 1;
            else
                return isRanges ? UInt16(entry + 4) + glyph - first : middle;
        }
        return -1;
    }

    /// <summary>
    /// Glyphs that aren't listed belong to class 0, which is a valid row or column of the kerning
    /// matrix and not an error.
    /// </summary>
    private int GlyphClass(int table, int glyph)
    {
        if (UInt16(table) == 1)
        {
            var offset = glyph - UInt16(table + 2);
            return offset >= 0 && offset < UInt16(table + 4) ? UInt16(table + 6 + offset * 2) : 0;
        }

        var (low, high) = (0, UInt16(table + 2) - 1);
        while (low <= high)
        {
            var middle = (low + high) / 2;
            var range = table + 4 + middle * 6;
            if (glyph < UInt16(range))
                high = middle - 1;
            else if (glyph > UInt16(range + 2))
                low = middle + 1;
            else
                return UInt16(range + 4);
        }
        return 0;
    }

    /// <summary>
    /// Font files store the highest byte first, so the bytes 01 02 mean 258 whatever the
    /// processor's own order is.
    /// </summary>
    private ushort UInt16(int at) => BinaryPrimitives.ReadUInt16BigEndian(_data.AsSpan(at));

    private short Int16(int at) => BinaryPrimitives.ReadInt16BigEndian(_data.AsSpan(at));

    private uint UInt32(int at) => BinaryPrimitives.ReadUInt32BigEndian(_data.AsSpan(at));
}
