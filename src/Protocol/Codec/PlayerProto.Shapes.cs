/*
 * Adds the geometry types to the reader and writer, each as an array whose items are its fields in
 * a fixed order, without names. Reading checks the number of fields first, so adding or reordering
 * one means changing both halves together. Polygons and intervals can be nil, vectors and
 * rectangles can't.
 */
using Game.Common.Base;

namespace Game.Common.Protocol;

// Types of Core can't be marked as records, because Core doesn't reference this project.
public static partial class PlayerProto
{
    public sealed partial class Reader
    {
        /// <summary>In bytes: a header of one and two numbers of five.</summary>
        private const int PointSize = 11;

        public Vector2 ReadVector2()
        {
            ReadValueHeader(2, "Game.Common.Base.Vector2");
            // Arguments are evaluated from left to right, which matches the order of writing.
            return new Vector2(ReadFloat32(), ReadFloat32());
        }

        public Rect ReadRect()
        {
            ReadValueHeader(4, "Game.Common.Base.Rect");
            return new Rect(ReadFloat32(), ReadFloat32(), ReadFloat32(), ReadFloat32());
        }

        public Polygon? ReadPolygon()
        {
            if (!ReadRecordHeader(1, "Game.Common.Base.Polygon"))
                return null;
            // PointSize bounds the count by the remaining bytes before the array is allocated. A
            // nil list gives -1, which the next line turns into an empty array.
            var count = ReadArrayHeader(PointSize, "Game.Common.Base.Vector2[]");
            var points = new Vector2[Math.Max(0, count)];
            for (var i = 0; i < points.Length; i++)
                points[i] = ReadVector2();
            return new Polygon(points);
        }

        public IntegerInterval? ReadIntegerInterval() => ReadRecordHeader(2, "Game.Common.Base.IntegerInterval")
            ? new IntegerInterval { Min = Read4ByteSignedInteger(), Max = Read4ByteSignedInteger() }
            : null;
    }

    public sealed partial class Writer
    {
        public void Write(Vector2 value)
        {
            WriteArrayHeader(2);
            Write(value.x);
            Write(value.y);
        }

        public void Write(Rect value)
        {
            WriteArrayHeader(4);
            Write(value.x);
            Write(value.y);
            Write(value.width);
            Write(value.height);
        }

        public void Write(Polygon? value)
        {
            if (value is null)
            {
                WriteNull();
                return;
            }
            // The outer header is the record with its single field, the next one the list of
            // points. A triangle takes 1 + 1 + 3 * 11 = 35 bytes.
            WriteArrayHeader(1);
            WriteArrayHeader(value.Points.Length);
            foreach (var point in value.Points)
                Write(point);
        }

        public void Write(IntegerInterval? value)
        {
            if (value is null)
            {
                WriteNull();
                return;
            }
            // Min goes first, as the reader assigns it first. The numbers vary in size: -5 and 300
            // take 1 + 1 + 3 bytes.
            WriteArrayHeader(2);
            Write(value.Min);
            Write(value.Max);
        }
    }
}
