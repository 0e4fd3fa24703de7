using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using Engine.Running;
using Engine.Ui;

namespace Engine.Graphics;

/// <summary>
/// Collects triangles back to front and submits them in few large draws. With the standard shader, up to <see cref="MaxTextures"/> textures can
/// share a draw, until the material, the clip rectangle or the mask changes.
/// </summary>
public sealed unsafe partial class Batcher : IDisposable
{
    /// <summary>The maximum number of textures per draw.</summary>
    public const int MaxTextures = 16;

    private const int SoftwareDraws = 1000;
    private const int MaxVertices = ushort.MaxValue + 1;
    private const int MaxIndices = MaxVertices * 3;

    // Custom shaders read the position within the quad from these values.
    private static readonly Vector4[] QuadExtras = [new(0, 0, 0, 0), new(0, 1, 0, 0), new(1, 1, 0, 0), new(1, 0, 0, 0)];

    private readonly Vertex* _vertices = (Vertex*)NativeMemory.Alloc(MaxVertices, (nuint)sizeof(Vertex));
    private ushort* _indices = (ushort*)NativeMemory.Alloc(MaxIndices, sizeof(ushort));
    private readonly List<Texture> _textures = [];
    private Vector4* _extras;
    private Draw[] _draws = new Draw[64];

    private int _vertexCount;
    private int _indexCount;
    private int _drawCount;
    private int _partCount;
    private uint _dark;
    private bool _hasExtras;
    private bool _isDrawing;

    private static int _lastDrawNumber;

    // The draw that is being filled. Draw numbers are unique across all batchers, because textures remember them.
    private int _drawNumber;
    private State _state;
    private int _firstIndex;
    private int _firstVertex;
    private int _firstTexture;
    private Texture? _lastTexture;
    private byte _lastSlot;

    private Material? _lastMaterial;
    private MaterialPropertyBlock? _lastBlock;
    private Ink _materialInk;

    private Matrix3x2 _view;
    private Vector2 _pixels;
    private Rect? _clip;
    private uint _vertexBuffer;
    private uint _indexBuffer;
    private uint _extraBuffer;
    private uint _plainLayout;
    private uint _extraLayout;

    /// <summary>The time for animated shaders, in seconds.</summary>
    public float Time { get; set; }

    /// <summary>The number of draws that the last batch needed.</summary>
    public int DrawCount { get; private set; }

    /// <summary>The size of a pixel in the units of the batch.</summary>
    public float PixelSize { get; private set; }

    /// <summary>The clip rectangle in the units of the batch, or null for none.</summary>
    public Rect? Clip
    {
        get => _clip;
        set
        {
            _clip = value;
            ClipArea? pixels = value is { } clip ? ToPixels(clip) : null;
            if (pixels != _state.Clip)
                SetState(_state with { Clip = pixels });
        }
    }

    /// <summary>Starts a batch on the current target of <see cref="GraphicsDevice"/>.</summary>
    /// <param name="view">Converts the units of the batch to (-1, -1) at the bottom left and (1, 1) at the top right of the target.</param>
    public void Begin(in Matrix3x2 view)
    {
        if (_isDrawing)
            throw new InvalidOperationException("The batch has begun already.");
        _isDrawing = true;
        _view = view;
        _pixels = new Vector2(GraphicsDevice.TargetWidth, GraphicsDevice.TargetHeight);
        PixelSize = 2f / (new Vector2(view.M11, view.M12).Length() * _pixels.X);
        _clip = null;
        _lastMaterial = null;
        _lastBlock = null;
        _materialInk = Ink.Picture;
        _drawNumber = ++_lastDrawNumber;
        _state = new State { Blend = BlendMode.Alpha, Stencil = StencilState.Off };
        DrawCount = 0;
    }

    /// <summary>Sets the material of what follows; null is the standard one. Material and block must not change before the batch ends.</summary>
    public void SetMaterial(Material? material, MaterialPropertyBlock? block = null)
    {
        if (material == _lastMaterial && block == _lastBlock)
            return;
        (_lastMaterial, _lastBlock) = (material, block);
        material ??= Material.Default;
        _materialInk = material.Blend == BlendMode.Additive ? Ink.Additive : Ink.Picture;
        var isStandard = material.Shader == Shader.Standard;
        var stencil = material.Stencil;
        var blend = material.Blend == BlendMode.Additive ? BlendMode.Alpha : material.Blend;
        if (isStandard)
        {
            // Renderers apply the material's colour to the vertices, so that draws with different standard materials can be merged.
            material = null;
            block = null;
        }
        if (material != _state.Material || block != _state.Block || blend != _state.Blend || stencil != _state.Stencil)
            SetState(_state with { Material = material, Block = block, Blend = blend, Stencil = stencil });
    }

    /// <summary>
    /// Draws a part of a texture into a transformed rectangle. Custom shaders get the position in the rectangle, from 0 to 1, in "extra".
    /// </summary>
    /// <param name="texture">The texture to draw.</param>
    /// <param name="area">The rectangle before the transformation.</param>
    /// <param name="transform">The transformation to the units of the batch.</param>
    /// <param name="uv">The left, bottom, right and top edge of the part in the texture, from 0 to 1.</param>
    /// <param name="color">The colour to multiply the texture by.</param>
    /// <param name="ink">How the shader interprets the texture.</param>
    /// <param name="dark">The colour that black parts of the texture get.</param>
    public void Quad(
        Texture texture,
        in Rect area,
        in Matrix3x2 transform,
        Vector4 uv,
        Color32 color,
        Ink ink = Ink.Picture,
        Color32 dark = default)
    {
        var right = new Vector2(transform.M11, transform.M12);
        var up = new Vector2(transform.M21, transform.M22);
        var corner = right * area.X + up * area.Y + transform.Translation;
        Quad(texture, corner, right * area.Width, up * area.Height, uv, color, ink, dark);
    }

    /// <summary>Draws a part of a texture into the parallelogram that two edges form at a corner.</summary>
    public void Quad(
        Texture texture,
        Vector2 corner,
        Vector2 right,
        Vector2 up,
        Vector4 uv,
        Color32 color,
        Ink ink = Ink.Picture,
        Color32 dark = default)
    {
        var slot = Reserve(texture, 4, 6);
        var first = (uint)_vertexCount;
        var vertex = (byte*)(_vertices + first);
        var tint = Unsafe.BitCast<Color32, uint>(dark) & 0xFFFFFF;
        _dark |= tint;
        var paint = Unsafe.BitCast<Color32, uint>(color) | (ulong)(tint | (uint)(slot | (byte)(ink | _materialInk)) << 24) << 32;

        // Two floats are written as one double.
        var places = uv.AsVector128();
        var crossed = Vector128.Shuffle(places, Vector128.Create(0, 3, 2, 1)).AsDouble();
        var left = corner + up;
        Write(vertex, corner, places.AsDouble()[0], paint);
        Write(vertex + 24, left, crossed[0], paint);
        Write(vertex + 48, left + right, places.AsDouble()[1], paint);
        Write(vertex + 72, corner + right, crossed[1], paint);

        WriteCorners(first);
        if (_state.Material is not null)
            WriteExtras(_vertexCount, QuadExtras);
        _vertexCount += 4;
        _indexCount += 6;

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        static void Write(byte* at, Vector2 position, double uv, ulong paint)
        {
            Vector128.Create(position.AsVector128Unsafe().AsDouble().ToScalar(), uv).Store((double*)at);
            *(ulong*)(at + 16) = paint;
        }
    }

    /// <summary>Draws interface quads of four vertices each, after a transformation.</summary>
    /// <param name="texture">The texture to draw.</param>
    /// <param name="vertices">The vertices, clockwise from the bottom left of each quad.</param>
    /// <param name="transform">The transformation to the units of the batch.</param>
    /// <param name="ink">How the shader interprets the texture.</param>
    /// <param name="tint">The colour to multiply the vertex colours by.</param>
    /// <param name="light">A colour to blend over the result, by its alpha.</param>
    public void Quads(
        Texture texture, ReadOnlySpan<UiVertex> vertices, in Matrix3x2 transform, Ink ink, Color32 tint, Color32 light = default)
    {
        if (TextureLimit == 1)
        {
            CloseDraw();
            _partCount++;
        }
        Span<Vector4> extras = stackalloc Vector4[4];
        for (; vertices.Length >= 4; vertices = vertices[4..])
        {
            var kind = (byte)(Reserve(texture, 4, 6) | (byte)(ink | _materialInk));
            var first = _vertexCount;
            for (var i = 0; i < 4; i++)
            {
                ref readonly var source = ref vertices[i];
                var position = Vector2.Transform(new Vector2(source.Position.X, source.Position.Y), transform);
                var color = tint == Color32.White ? source.Color : source.Color * tint;
                var dark = source.Dark;
                if (light.A != 0)
                {
                    color = (Color32)Color.Lerp(color, ((Color)light).WithAlpha(color.A / 255f), light.A / 255f);
                    // Dark parts of a picture can only be lit through the dark colour.
                    if ((ink & Ink.Corner) == Ink.Picture)
                        dark = (Color32)((Color)light * (light.A / 255f));
                }
                _dark |= Unsafe.BitCast<Color32, uint>(dark) & 0xFFFFFF;
                _vertices[first + i] = new Vertex(position, source.Uv, color, dark with { A = kind });
            }
            WriteCorners((uint)first);
            if (_state.Material is not null)
            {
                for (var i = 0; i < 4; i++)
                    extras[i] = new Vector4(vertices[i].Uv1, vertices[i].Uv2.X, vertices[i].Uv2.Y);
                WriteExtras(first, extras);
            }
            _vertexCount += 4;
            _indexCount += 6;
        }
    }

    /// <summary>Draws triangles, three indices each, after a transformation.</summary>
    /// <param name="texture">The texture to draw.</param>
    /// <param name="vertices">At most 65,536 vertices.</param>
    /// <param name="indices">Indexes of the vertices, three for each triangle.</param>
    /// <param name="transform">The transformation to the units of the batch.</param>
    /// <param name="ink">How the shader interprets the texture.</param>
    /// <param name="extras">An additional value per vertex, for shaders that read "extra"; may be empty.</param>
    public void Triangles(
        Texture texture,
        ReadOnlySpan<Vertex> vertices,
        ReadOnlySpan<ushort> indices,
        in Matrix3x2 transform,
        Ink ink = Ink.Picture,
        ReadOnlySpan<Vector4> extras = default)
    {
        if (indices.IsEmpty)
            return;
        if (vertices.Length > MaxVertices || indices.Length > MaxIndices)
            throw new ArgumentException($"{vertices.Length} vertices with {indices.Length} indices are too many for one draw.");

        var kind = (byte)(Reserve(texture, vertices.Length, indices.Length) | (byte)(ink | _materialInk));
        var first = _vertexCount;
        for (var i = 0; i < vertices.Length; i++)
        {
            ref readonly var source = ref vertices[i];
            var dark = new Color32(source.Dark.R, source.Dark.G, source.Dark.B, kind);
            _dark |= Unsafe.BitCast<Color32, uint>(dark) & 0xFFFFFF;
            _vertices[first + i] = new Vertex(Vector2.Transform(source.Position, transform), source.Uv, source.Color, dark);
        }
        for (var i = 0; i < indices.Length; i++)
        {
            if (indices[i] >= vertices.Length)
                throw new ArgumentException($"Index {indices[i]} points past {vertices.Length} vertices.", nameof(indices));
            _indices[_indexCount + i] = (ushort)(first + indices[i]);
        }
        if (!extras.IsEmpty)
            WriteExtras(first, extras[..vertices.Length]);
        _vertexCount += vertices.Length;
        _indexCount += indices.Length;
    }

    /// <summary>Ends the batch and draws what it has collected.</summary>
    public void End()
    {
        if (!_isDrawing)
            throw new InvalidOperationException("The batch has not begun.");
        try
        {
            Flush();
        }
        finally
        {
            _isDrawing = false;
            Forget();
            // Release the references to materials and textures.
            _state = default;
            _lastMaterial = null;
            _lastBlock = null;
            Array.Clear(_draws);
        }
    }

    public void Dispose()
    {
        NativeMemory.Free(_vertices);
        NativeMemory.Free(_indices);
        NativeMemory.Free(_joinedIndices);
        NativeMemory.Free(_extras);
        if (_vertexBuffer == 0 || !GraphicsDevice.IsOpen)
            return;
        var buffers = stackalloc uint[] { _vertexBuffer, _indexBuffer, _extraBuffer };
        var layouts = stackalloc uint[] { _plainLayout, _extraLayout };
        Gl.DeleteBuffers(3, buffers);
        Gl.DeleteVertexArrays(2, layouts);
    }

    // Custom shaders sample one texture of the batch and bind others by name. Software renderers sample all textures of a draw for each pixel,
    // so there textures share a draw only once the batch has very many draws.
    private int TextureLimit =>
        _state.Material is not null || (GraphicsDevice.IsSoftware && _drawCount - _partCount < SoftwareDraws) ? 1 : MaxTextures;

    /// <summary>Makes room for the vertices and returns the texture's slot in the current draw.</summary>
    private byte Reserve(Texture texture, int vertexCount, int indexCount)
    {
        if (_vertexCount + vertexCount > MaxVertices || _indexCount + indexCount > MaxIndices)
            Flush();
        return texture == _lastTexture ? _lastSlot : SelectTexture(texture);
    }

    private byte SelectTexture(Texture texture)
    {
        if (!_isDrawing)
            throw new InvalidOperationException("The batch has not begun.");
        var (draw, slot) = texture.BatchSlot;
        if (draw != _drawNumber)
        {
            if (_textures.Count - _firstTexture == TextureLimit)
                CloseDraw();
            slot = (byte)(_textures.Count - _firstTexture);
            _textures.Add(texture);
            texture.BatchSlot = (_drawNumber, slot);
        }
        _lastTexture = texture;
        return _lastSlot = slot;
    }

    private void SetState(in State state)
    {
        CloseDraw();
        _state = state;
    }

    private void CloseDraw()
    {
        if (_indexCount > _firstIndex)
        {
            if (_drawCount == _draws.Length)
                Array.Resize(ref _draws, _drawCount * 2);
            _draws[_drawCount++] = new Draw(
                _state, _firstIndex, _indexCount - _firstIndex, _firstTexture, _textures.Count - _firstTexture, _dark != 0, _firstVertex, _vertexCount);
        }
        _dark = 0;
        _firstIndex = _indexCount;
        _firstVertex = _vertexCount;
        _firstTexture = _textures.Count;
        _lastTexture = null;
        _drawNumber = ++_lastDrawNumber;
    }

    private void Flush()
    {
        CloseDraw();
        if (_drawCount > 0)
        {
            if (_partCount > 0)
                JoinDraws();
            FrameMeter.Current?.BeginGraphics();
            Upload();
            for (var i = 0; i < _drawCount; i++)
                Execute(_draws[i]);
            Gl.BindVertexArray(0);
            FrameMeter.Current?.EndGraphics();
        }
        DrawCount += _drawCount;
        Forget();
    }

    private void Forget()
    {
        _vertexCount = _indexCount = _drawCount = _partCount = _firstIndex = _firstVertex = _firstTexture = 0;
        _textures.Clear();
        _hasExtras = false;
    }

    private void Execute(in Draw draw)
    {
        var (shader, state) = (draw.State.Material?.Shader ?? Shader.Standard, draw.State);
        if (state.Material is null && draw.TextureCount == 1 && GraphicsDevice.IsSoftware)
            shader = Shader.StandardFor(_textures[draw.FirstTexture], draw.HasDark);
        for (var i = 0; i < draw.TextureCount; i++)
            GraphicsDevice.BindTexture(i, _textures[draw.FirstTexture + i]);
        var program = shader.Program(draw.TextureCount);
        program.Use(_view, Time);
        if (state.Material is not null)
            program.Apply(state.Material, state.Block);
        GraphicsDevice.SetBlend(state.Blend);
        GraphicsDevice.SetStencil(state.Stencil);
        GraphicsDevice.SetClip(state.Clip);
        Gl.DrawElements(Gl.Triangles, draw.IndexCount, Gl.UnsignedShort, (void*)(draw.FirstIndex * sizeof(ushort)));
    }

    private void Upload()
    {
        if (_vertexBuffer == 0)
            CreateBuffers();
        // Allocate new storage each time, because the graphics card may still be reading the previous data.
        Gl.BindVertexArray(_hasExtras ? _extraLayout : _plainLayout);
        Gl.BindBuffer(Gl.ArrayBuffer, _vertexBuffer);
        Gl.BufferData(Gl.ArrayBuffer, _vertexCount * sizeof(Vertex), _vertices, Gl.StreamDraw);
        Gl.BufferData(Gl.ElementArrayBuffer, _indexCount * sizeof(ushort), _indices, Gl.StreamDraw);
        if (!_hasExtras)
            return;
        Gl.BindBuffer(Gl.ArrayBuffer, _extraBuffer);
        Gl.BufferData(Gl.ArrayBuffer, _vertexCount * sizeof(Vector4), _extras, Gl.StreamDraw);
    }

    private void CreateBuffers()
    {
        var buffers = stackalloc uint[3];
        var layouts = stackalloc uint[2];
        Gl.GenBuffers(3, buffers);
        Gl.GenVertexArrays(2, layouts);
        _vertexBuffer = buffers[0];
        _indexBuffer = buffers[1];
        _extraBuffer = buffers[2];
        _plainLayout = layouts[0];
        _extraLayout = layouts[1];
        for (var i = 0; i < 2; i++)
        {
            Gl.BindVertexArray(layouts[i]);
            Gl.BindBuffer(Gl.ElementArrayBuffer, _indexBuffer);
            Gl.BindBuffer(Gl.ArrayBuffer, _vertexBuffer);
            Attribute(0, 2, Gl.Float, 0);
            Attribute(1, 2, Gl.Float, 8);
            Attribute(2, 4, Gl.UnsignedByte, 16);
            Attribute(3, 4, Gl.UnsignedByte, 20);
        }
        Gl.BindBuffer(Gl.ArrayBuffer, _extraBuffer);
        Gl.EnableVertexAttribArray(4);
        Gl.VertexAttribPointer(4, 4, Gl.Float, 0, sizeof(Vector4), null);

        static void Attribute(uint index, int size, uint type, nint offset)
        {
            Gl.EnableVertexAttribArray(index);
            Gl.VertexAttribPointer(index, size, type, (byte)(type == Gl.Float ? 0 : 1), sizeof(Vertex), (void*)offset);
        }
    }

    /// <summary>Writes the indices of a quad's two triangles, two indices per number.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private void WriteCorners(uint first)
    {
        var index = (uint*)(_indices + _indexCount);
        index[0] = first | first + 1 << 16;
        index[1] = first + 2 | first + 2 << 16;
        index[2] = first + 3 | first << 16;
    }

    private void WriteExtras(int first, ReadOnlySpan<Vector4> extras)
    {
        if (_extras is null)
            _extras = (Vector4*)NativeMemory.AllocZeroed(MaxVertices, (nuint)sizeof(Vector4));
        extras.CopyTo(new Span<Vector4>(_extras + first, extras.Length));
        _hasExtras = true;
    }

    private ClipArea ToPixels(in Rect clip)
    {
        var shown = clip.Transform(_view);
        var min = (shown.Min + Vector2.One) * 0.5f * _pixels;
        var max = (shown.Max + Vector2.One) * 0.5f * _pixels;
        var (x, y) = ((int)MathF.Round(min.X), (int)MathF.Round(min.Y));
        return new ClipArea(x, y, Math.Max((int)MathF.Round(max.X) - x, 0), Math.Max((int)MathF.Round(max.Y) - y, 0));
    }

    private readonly record struct State
    {
        public Material? Material { get; init; }

        public MaterialPropertyBlock? Block { get; init; }

        public BlendMode Blend { get; init; }

        public StencilState Stencil { get; init; }

        public ClipArea? Clip { get; init; }
    }

    private readonly record struct Draw(
        State State, int FirstIndex, int IndexCount, int FirstTexture, int TextureCount, bool HasDark, int FirstVertex, int EndVertex);
}
