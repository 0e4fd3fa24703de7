/*
 * Converts figures and atlases to a compact binary form and back. Both kinds start with a mark and
 * a version, which the private Write and Read handle, along with turning read errors into an
 * InvalidDataException; the content follows without names or tags. Therefore the reading code must
 * take the fields in exactly the order and with the types in which they were written. Arrays are
 * preceded by their count, which is compared with the remaining bytes before memory is allocated.
 * A figure is returned only after Check has verified its indices.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Formats.Skeletons;

/// <summary>Writes and reads figures and atlases. Throws an <see cref="InvalidDataException"/> for corrupt data or another version.</summary>
public static class SkeletonFile
{
    /// <summary>
    /// Read accepts only this exact number. Any change to the order or type of the stored fields,
    /// including those of the structs that are copied as raw bytes, needs a new one, or old data
    /// would be misread.
    /// </summary>
    private const int Version = 1;
    /// <summary>
    /// Different marks keep an atlas from being read as a figure, and the reverse.
    /// </summary>
    private const uint FigureMark = 0x4749464B;
    private const uint AtlasMark = 0x5441464B;

    public static byte[] Write(SkeletonData data) => Write(FigureMark, writer =>
    {
        WriteAll(writer, data.Skins, writer.Write);
        WriteAll(writer, data.Bones, bone =>
        {
            writer.Write(bone.Name);
            writer.Write(bone.Parent);
            WriteValue(writer, bone.Joint);
            WriteValue(writer, bone.Stance);
            writer.Write(bone.Fade);
            writer.Write(bone.Skins);
        });
        WriteAll(writer, data.Pieces, piece =>
        {
            writer.Write(piece.Bone);
            writer.Write(piece.Name);
            writer.Write(piece.Picture);
            WriteValue(writer, piece.Min);
            WriteValue(writer, piece.Size);
            writer.Write((byte)piece.Kind);
        });
        // The flag tells the reader whether the 16 bytes of an AimData follow or the clips come
        // next.
        writer.Write(data.Aim is not null);
        if (data.Aim is { } aim)
        {
            writer.Write(aim.Bone);
            writer.Write(aim.Target);
            writer.Write(aim.Arm);
            writer.Write(aim.ArmShare);
        }
        WriteAll(writer, data.Clips, clip =>
        {
            WriteAll(writer, clip.Names, writer.Write);
            writer.Write(clip.Length);
            writer.Write(clip.IsLoop);
            writer.Write(clip.Mix);
            writer.Write(clip.IsAiming);
            writer.Write(clip.HasSteps);
            WriteAll(writer, clip.Tracks, track =>
            {
                writer.Write(track.Bone);
                writer.Write((byte)track.Channel);
                // The count is written by hand instead of through WriteAll, because the curves
                // follow as one block of memory: nine floats, or 36 bytes, for each. ReadCurves
                // relies on that layout.
                writer.Write(track.Curves.Length);
                writer.Write(MemoryMarshal.AsBytes(track.Curves.AsSpan()));
            });
        });
    });

    public static SkeletonData ReadSkeleton(ReadOnlyMemory<byte> file) => Read(file, FigureMark, static reader =>
    {
        var skins = ReadAll(reader, static reader => reader.ReadString());
        var bones = ReadAll(reader, static reader => new BoneData(
            reader.ReadString(),
            reader.ReadInt32(),
            ReadValue<Vector2>(reader),
            ReadValue<Matrix3x2>(reader),
            reader.ReadSingle(),
            reader.ReadUInt32()));
        var pieces = ReadAll(reader, static reader => new PieceData(
            reader.ReadInt32(),
            reader.ReadString(),
            reader.ReadInt32(),
            ReadValue<Vector2>(reader),
            ReadValue<Vector2>(reader),
            (PieceKind)reader.ReadByte()));
        var aim = reader.ReadBoolean()
            ? new AimData(reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32(), reader.ReadSingle())
            : null;
        // C# runs the assignments of an initializer in the order of the text, so these lines must
        // stay in the order used by Write, even though the order of properties usually doesn't
        // matter.
        var clips = ReadAll(reader, static reader => new ClipData
        {
            Names = ReadAll(reader, static reader => reader.ReadString()),
            Length = reader.ReadSingle(),
            IsLoop = reader.ReadBoolean(),
            Mix = reader.ReadSingle(),
            IsAiming = reader.ReadBoolean(),
            HasSteps = reader.ReadBoolean(),
            Tracks = ReadAll(reader, static reader =>
                new TrackData(reader.ReadInt32(), (TrackChannel)reader.ReadByte(), ReadCurves(reader))),
        });
        // Must wait until everything is read, since pieces, aim and clips refer to bones by index.
        Check(bones, pieces, aim, clips);
        return new SkeletonData { Skins = skins, Bones = bones, Pieces = pieces, Aim = aim, Clips = clips };
    });

    public static byte[] Write(AtlasData atlas) => Write(AtlasMark, writer =>
    {
        writer.Write(atlas.Width);
        writer.Write(atlas.Height);
        WriteAll(writer, atlas.Pictures, rect => WriteValue(writer, rect));
    });

    public static AtlasData ReadAtlas(ReadOnlyMemory<byte> file) => Read(
        file, AtlasMark, static reader => new AtlasData(reader.ReadInt32(), reader.ReadInt32(), ReadAll(reader, ReadValue<AtlasRect>)));

    private static void Check(BoneData[] bones, PieceData[] pieces, AimData? aim, ClipData[] clips)
    {
        // Bone 0 can only have -1 as its parent, and bone 3 only -1 to 2. This rules out cycles
        // and lets a single pass handle each parent before its children.
        for (var i = 0; i < bones.Length; i++)
            Require(bones[i].Parent < i && bones[i].Parent >= -1);
        // Only the lower limit of the picture can be checked, because the pictures are listed in
        // the atlas, which is read separately.
        foreach (var piece in pieces)
            Require(IsBone(piece.Bone) && piece.Picture >= 0);
        // The arm isn't tested with IsBone, since -1 is valid and means that there is none.
        Require(aim is null || (IsBone(aim.Bone) && IsBone(aim.Target) && aim.Arm < bones.Length));
        foreach (var clip in clips)
        {
            // Written as a positive condition, so a length that is NaN fails as well.
            Require(clip is { Length: > 0f, Names.Length: > 0 });
            foreach (var track in clip.Tracks)
                Require(IsBone(track.Bone) && track.Curves.Length > 0);
        }

        // The cast covers both limits with one comparison: -1 becomes 4294967295, which is never
        // below the number of bones.
        bool IsBone(int index) => (uint)index < (uint)bones.Length;
    }

    private static void Require(bool isSound)
    {
        if (!isSound)
            throw new InvalidDataException("The figure is corrupt.");
    }

    private static byte[] Write(uint mark, Action<BinaryWriter> write)
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream, Encoding.UTF8);
        writer.Write(mark);
        writer.Write(Version);
        write(writer);
        // Flushed first, because ToArray copies only what has reached the stream.
        writer.Flush();
        return stream.ToArray();
    }

    private static T Read<T>(ReadOnlyMemory<byte> file, uint mark, Func<BinaryReader, T> read)
    {
        using var stream = new MemoryStream(file.ToArray(), writable: false);
        using var reader = new BinaryReader(stream, Encoding.UTF8);
        try
        {
            // Data too short for the mark or version, such as an empty file, ends in the catch
            // block and is reported as truncated.
            if (reader.ReadUInt32() != mark || reader.ReadInt32() != Version)
                throw new InvalidDataException("This isn't a figure, or it has another version.");
            return read(reader);
        }
        catch (Exception exception) when (exception is IOException or FormatException)
        {
            // Reading past the end raises an EndOfStreamException, which is an IOException, and a
            // malformed string length a FormatException. An InvalidDataException is neither, so
            // those from Require and the header check pass with their own message.
            throw new InvalidDataException("The figure is truncated.", exception);
        }
    }

    private static void WriteAll<T>(BinaryWriter writer, T[] items, Action<T> write)
    {
        writer.Write(items.Length);
        foreach (var item in items)
            write(item);
    }

    private static T[] ReadAll<T>(BinaryReader reader, Func<BinaryReader, T> read)
    {
        // The size of an item isn't known here, but each takes at least one byte, even an empty
        // string. With 10 bytes left, a count of 1000000 is thus refused before the array is
        // allocated.
        var items = new T[ReadCount(reader, 1)];
        for (var i = 0; i < items.Length; i++)
            items[i] = read(reader);
        return items;
    }

    private static CurveData[] ReadCurves(BinaryReader reader)
    {
        var curves = new CurveData[ReadCount(reader, Unsafe.SizeOf<CurveData>())];
        // Reading from the base stream is possible because the reader doesn't buffer ahead, so
        // both share one position.
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(curves.AsSpan()));
        return curves;
    }

    /// <summary>Reads the number of items, and checks that the rest of the file can hold them.</summary>
    private static int ReadCount(BinaryReader reader, int size)
    {
        var count = reader.ReadInt32();
        // The position is already behind the count. The product needs a long: 120000000 curves of
        // 36 bytes make 4320000000, which would wrap to 25032704 in an int and could pass.
        Require(count >= 0 && (long)count * size <= reader.BaseStream.Length - reader.BaseStream.Position);
        return count;
    }

    /// <summary>
    /// Copies the value as it lies in memory, so the order and types of the struct's fields are
    /// part of the format. The constraint excludes references, whose bytes would mean nothing in a
    /// file.
    /// </summary>
    private static void WriteValue<T>(BinaryWriter writer, T value)
        where T : unmanaged => writer.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<T>(in value)));

    private static T ReadValue<T>(BinaryReader reader)
        where T : unmanaged
    {
        T value = default;
        // Fills the local variable directly through a span over it. If too few bytes are left,
        // ReadExactly throws, so no partly filled value is returned.
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(new Span<T>(ref value)));
        return value;
    }
}
