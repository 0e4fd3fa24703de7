/*
 * Gives the renderer direct access to OpenGL through constants and unmanaged function pointers.
 * The static initializer fills the pointers once, no later than the first use of one of them: Load
 * asks Find for each address and throws if it is null, while TexStorage2D uses Find directly and
 * may stay null. The constants are compiled into their users and need no window. Calls act on the
 * context that is current on the calling thread and mostly on whatever is bound there, so bind an
 * object before changing it. Errors inside OpenGL don't raise exceptions.
 */
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Graphics;

/// <summary>
/// The OpenGL functions, as Raylib loads them when it opens its window. Raylib's own wrappers lack stencils and streamed buffers.
/// Use this class only while a window is open.
/// </summary>
internal static unsafe class Gl
{
    /// <summary>
    /// The binding of ElementArrayBuffer belongs to the bound vertex array, whereas that of
    /// ArrayBuffer is global and is captured by VertexAttribPointer.
    /// </summary>
    public const uint ArrayBuffer = 0x8892;
    public const uint ElementArrayBuffer = 0x8893;
    public const uint StreamDraw = 0x88E0;
    public const uint Triangles = 0x0004;
    public const uint UnsignedByte = 0x1401;
    public const uint UnsignedShort = 0x1403;
    public const uint Float = 0x1406;
    public const uint Texture2D = 0x0DE1;
    /// <summary>
    /// The units have consecutive numbers, so GraphicsDevice adds the index: unit 3 is 0x84C3.
    /// </summary>
    public const uint Texture0 = 0x84C0;
    public const uint Red = 0x1903;
    public const uint Rgba = 0x1908;
    /// <summary>
    /// Texture formats, filters and wrap modes are int because TexImage2D and TexParameteri take
    /// them as signed; as constants they still convert implicitly where a uint is expected.
    /// </summary>
    public const int R8 = 0x8229;
    public const int Rgba8 = 0x8058;
    /// <summary>
    /// Magnification accepts only Nearest and Linear; the mipmap filters are valid only for
    /// TextureMinFilter.
    /// </summary>
    public const uint TextureMagFilter = 0x2800;
    public const uint TextureMinFilter = 0x2801;
    public const uint TextureWrapS = 0x2802;
    public const uint TextureWrapT = 0x2803;
    public const int Nearest = 0x2600;
    public const int Linear = 0x2601;
    public const int LinearMipmapNearest = 0x2701;
    public const int LinearMipmapLinear = 0x2703;
    public const int Repeat = 0x2901;
    public const int ClampToEdge = 0x812F;
    public const int MirroredRepeat = 0x8370;
    /// <summary>
    /// Rows of pixels in memory start at multiples of this many bytes, by default 4. A one-byte
    /// format with a width of 5 would therefore need 8 bytes per row unless the alignment is set to
    /// 1.
    /// </summary>
    public const uint UnpackAlignment = 0x0CF5;
    public const uint PackAlignment = 0x0D05;
    /// <summary>
    /// Binding to this target sets both the read and the draw framebuffer, which the next two set
    /// separately for a blit.
    /// </summary>
    public const uint Framebuffer = 0x8D40;
    public const uint ReadFramebuffer = 0x8CA8;
    public const uint DrawFramebuffer = 0x8CA9;
    public const uint Renderbuffer = 0x8D41;
    public const uint ColorAttachment0 = 0x8CE0;
    public const uint DepthStencilAttachment = 0x821A;
    public const uint Depth24Stencil8 = 0x88F0;
    public const uint FragmentShader = 0x8B30;
    public const uint VertexShader = 0x8B31;
    public const uint CompileStatus = 0x8B81;
    public const uint LinkStatus = 0x8B82;
    public const uint ActiveUniforms = 0x8B86;
    /// <summary>
    /// GetActiveUniform reports the type of a uniform with these values and with Float above.
    /// </summary>
    public const uint FloatVec2 = 0x8B50;
    public const uint FloatVec3 = 0x8B51;
    public const uint FloatVec4 = 0x8B52;
    public const uint Int = 0x1404;
    public const uint Sampler2D = 0x8B5E;
    public const uint Vendor = 0x1F00;
    public const uint Renderer = 0x1F01;
    public const uint Version = 0x1F02;
    public const uint Blend = 0x0BE2;
    public const uint CullFace = 0x0B44;
    public const uint DepthTest = 0x0B71;
    public const uint StencilTest = 0x0B90;
    public const uint ScissorTest = 0x0C11;
    /// <summary>
    /// Zero serves as a stencil operation as well as a blend factor; both have the value 0 in
    /// OpenGL.
    /// </summary>
    public const uint Zero = 0;
    public const uint One = 1;
    /// <summary>
    /// With One as the source factor this gives the screen mode: 0.5 over 0.5 is 0.5 + 0.5 * (1 -
    /// 0.5) = 0.75.
    /// </summary>
    public const uint OneMinusSrcColor = 0x0301;
    public const uint SrcAlpha = 0x0302;
    public const uint OneMinusSrcAlpha = 0x0303;
    public const uint DstColor = 0x0306;
    /// <summary>
    /// The first of eight consecutive comparison functions. GraphicsDevice adds the comparison
    /// minus 1, so 1 means Never and 8 means 0x0207, which always passes.
    /// </summary>
    public const uint Never = 0x0200;
    public const uint Keep = 0x1E00;
    public const uint Replace = 0x1E01;
    /// <summary>
    /// Incr and Decr stop at the ends of the range, while IncrWrap and DecrWrap go round: in 8
    /// bits, 255 stays 255 or becomes 0.
    /// </summary>
    public const uint Incr = 0x1E02;
    public const uint Decr = 0x1E03;
    public const uint Invert = 0x150A;
    public const uint IncrWrap = 0x8507;
    public const uint DecrWrap = 0x8508;
    /// <summary>
    /// These are flags, combined with | into a single call of Clear or BlitFramebuffer.
    /// </summary>
    public const uint ColorBufferBit = 0x4000;
    public const uint DepthBufferBit = 0x0100;
    public const uint StencilBufferBit = 0x0400;

    /// <summary>
    /// Takes two opposite corners of the source and then of the destination, not widths and
    /// heights. The field names matter throughout, because nameof turns them into the names to look
    /// up; renaming one breaks its lookup.
    /// </summary>
    public static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, uint, uint, void> BlitFramebuffer =
        (delegate* unmanaged<int, int, int, int, int, int, int, int, uint, uint, void>)Load(nameof(BlitFramebuffer));
    public static readonly delegate* unmanaged<int, uint*, void> GenBuffers =
        (delegate* unmanaged<int, uint*, void>)Load(nameof(GenBuffers));
    public static readonly delegate* unmanaged<int, uint*, void> DeleteBuffers =
        (delegate* unmanaged<int, uint*, void>)Load(nameof(DeleteBuffers));
    public static readonly delegate* unmanaged<uint, uint, void> BindBuffer =
        (delegate* unmanaged<uint, uint, void>)Load(nameof(BindBuffer));
    /// <summary>
    /// The size is in bytes and as wide as a pointer. Null data reserves memory without filling it,
    /// and each call replaces the buffer's previous storage.
    /// </summary>
    public static readonly delegate* unmanaged<uint, nint, void*, uint, void> BufferData =
        (delegate* unmanaged<uint, nint, void*, uint, void>)Load(nameof(BufferData));
    public static readonly delegate* unmanaged<int, uint*, void> GenVertexArrays =
        (delegate* unmanaged<int, uint*, void>)Load(nameof(GenVertexArrays));
    public static readonly delegate* unmanaged<int, uint*, void> DeleteVertexArrays =
        (delegate* unmanaged<int, uint*, void>)Load(nameof(DeleteVertexArrays));
    public static readonly delegate* unmanaged<uint, void> BindVertexArray =
        (delegate* unmanaged<uint, void>)Load(nameof(BindVertexArray));
    public static readonly delegate* unmanaged<uint, void> EnableVertexAttribArray =
        (delegate* unmanaged<uint, void>)Load(nameof(EnableVertexAttribArray));
    /// <summary>
    /// The byte says whether integers are normalized, so that 255 reaches the shader as 1. The
    /// pointer is a byte offset into the bound ArrayBuffer, not an address.
    /// </summary>
    public static readonly delegate* unmanaged<uint, int, uint, byte, int, void*, void> VertexAttribPointer =
        (delegate* unmanaged<uint, int, uint, byte, int, void*, void>)Load(nameof(VertexAttribPointer));
    /// <summary>
    /// The count is in indices, not triangles, and the pointer is a byte offset into the bound
    /// ElementArrayBuffer.
    /// </summary>
    public static readonly delegate* unmanaged<uint, int, uint, void*, void> DrawElements =
        (delegate* unmanaged<uint, int, uint, void*, void>)Load(nameof(DrawElements));
    public static readonly delegate* unmanaged<int, uint*, void> GenTextures =
        (delegate* unmanaged<int, uint*, void>)Load(nameof(GenTextures));
    /// <summary>
    /// OpenGL may hand out a deleted name again, so a cache that still holds the old texture must
    /// forget it, as GraphicsDevice.ForgetTexture does.
    /// </summary>
    public static readonly delegate* unmanaged<int, uint*, void> DeleteTextures =
        (delegate* unmanaged<int, uint*, void>)Load(nameof(DeleteTextures));
    public static readonly delegate* unmanaged<uint, void> ActiveTexture =
        (delegate* unmanaged<uint, void>)Load(nameof(ActiveTexture));
    public static readonly delegate* unmanaged<uint, uint, void> BindTexture =
        (delegate* unmanaged<uint, uint, void>)Load(nameof(BindTexture));
    /// <summary>
    /// The sixth argument, the border, must be 0. Null data allocates the level with undefined
    /// content.
    /// </summary>
    public static readonly delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void> TexImage2D =
        (delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void>)Load(nameof(TexImage2D));
    /// <summary>Null before OpenGL 4.2.</summary>
    public static readonly delegate* unmanaged<uint, int, int, int, int, void> TexStorage2D =
        (delegate* unmanaged<uint, int, int, int, int, void>)Find(nameof(TexStorage2D));
    /// <summary>
    /// Overwrites part of an existing level. It is the way to fill storage from TexStorage2D, whose
    /// size and format can't be changed by TexImage2D.
    /// </summary>
    public static readonly delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void> TexSubImage2D =
        (delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void>)Load(nameof(TexSubImage2D));
    public static readonly delegate* unmanaged<uint, uint, int, void> TexParameteri =
        (delegate* unmanaged<uint, uint, int, void>)Load(nameof(TexParameteri));
    public static readonly delegate* unmanaged<uint, int, void> PixelStorei =
        (delegate* unmanaged<uint, int, void>)Load(nameof(PixelStorei));
    public static readonly delegate* unmanaged<int, uint*, void> GenFramebuffers =
        (delegate* unmanaged<int, uint*, void>)Load(nameof(GenFramebuffers));
    public static readonly delegate* unmanaged<int, uint*, void> DeleteFramebuffers =
        (delegate* unmanaged<int, uint*, void>)Load(nameof(DeleteFramebuffers));
    /// <summary>
    /// Framebuffer 0 is the window's own.
    /// </summary>
    public static readonly delegate* unmanaged<uint, uint, void> BindFramebuffer =
        (delegate* unmanaged<uint, uint, void>)Load(nameof(BindFramebuffer));
    public static readonly delegate* unmanaged<uint, uint, uint, uint, int, void> FramebufferTexture2D =
        (delegate* unmanaged<uint, uint, uint, uint, int, void>)Load(nameof(FramebufferTexture2D));
    public static readonly delegate* unmanaged<int, uint*, void> GenRenderbuffers =
        (delegate* unmanaged<int, uint*, void>)Load(nameof(GenRenderbuffers));
    public static readonly delegate* unmanaged<int, uint*, void> DeleteRenderbuffers =
        (delegate* unmanaged<int, uint*, void>)Load(nameof(DeleteRenderbuffers));
    public static readonly delegate* unmanaged<uint, uint, void> BindRenderbuffer =
        (delegate* unmanaged<uint, uint, void>)Load(nameof(BindRenderbuffer));
    public static readonly delegate* unmanaged<uint, uint, int, int, void> RenderbufferStorage =
        (delegate* unmanaged<uint, uint, int, int, void>)Load(nameof(RenderbufferStorage));
    public static readonly delegate* unmanaged<uint, uint, uint, uint, void> FramebufferRenderbuffer =
        (delegate* unmanaged<uint, uint, uint, uint, void>)Load(nameof(FramebufferRenderbuffer));
    /// <summary>
    /// Writes a whole level of the bound texture and takes no buffer size, so the caller must
    /// provide enough memory for the format and the pack alignment.
    /// </summary>
    public static readonly delegate* unmanaged<uint, int, uint, uint, void*, void> GetTexImage =
        (delegate* unmanaged<uint, int, uint, uint, void*, void>)Load(nameof(GetTexImage));
    /// <summary>
    /// Reads from the framebuffer bound for reading, starting with the bottom row.
    /// </summary>
    public static readonly delegate* unmanaged<int, int, int, int, uint, uint, void*, void> ReadPixels =
        (delegate* unmanaged<int, int, int, int, uint, uint, void*, void>)Load(nameof(ReadPixels));
    public static readonly delegate* unmanaged<uint, uint> CreateShader =
        (delegate* unmanaged<uint, uint>)Load(nameof(CreateShader));
    /// <summary>
    /// A shader that is still attached to a program is only marked, and disappears when the program
    /// does.
    /// </summary>
    public static readonly delegate* unmanaged<uint, void> DeleteShader =
        (delegate* unmanaged<uint, void>)Load(nameof(DeleteShader));
    /// <summary>
    /// Takes an array of strings and their lengths; null instead of the lengths means that each
    /// string ends with a zero byte.
    /// </summary>
    public static readonly delegate* unmanaged<uint, int, byte**, int*, void> ShaderSource =
        (delegate* unmanaged<uint, int, byte**, int*, void>)Load(nameof(ShaderSource));
    public static readonly delegate* unmanaged<uint, void> CompileShader =
        (delegate* unmanaged<uint, void>)Load(nameof(CompileShader));
    /// <summary>
    /// A failed compilation shows only here, as a CompileStatus of 0; GetShaderInfoLog then has the
    /// messages.
    /// </summary>
    public static readonly delegate* unmanaged<uint, uint, int*, void> GetShaderiv =
        (delegate* unmanaged<uint, uint, int*, void>)Load(nameof(GetShaderiv));
    public static readonly delegate* unmanaged<uint, int, int*, byte*, void> GetShaderInfoLog =
        (delegate* unmanaged<uint, int, int*, byte*, void>)Load(nameof(GetShaderInfoLog));
    public static readonly delegate* unmanaged<uint> CreateProgram = (delegate* unmanaged<uint>)Load(nameof(CreateProgram));
    public static readonly delegate* unmanaged<uint, void> DeleteProgram =
        (delegate* unmanaged<uint, void>)Load(nameof(DeleteProgram));
    public static readonly delegate* unmanaged<uint, uint, void> AttachShader =
        (delegate* unmanaged<uint, uint, void>)Load(nameof(AttachShader));
    /// <summary>
    /// The shaders must be attached and compiled before. Linking assigns the uniform locations, so
    /// query them afterwards.
    /// </summary>
    public static readonly delegate* unmanaged<uint, void> LinkProgram =
        (delegate* unmanaged<uint, void>)Load(nameof(LinkProgram));
    public static readonly delegate* unmanaged<uint, uint, int*, void> GetProgramiv =
        (delegate* unmanaged<uint, uint, int*, void>)Load(nameof(GetProgramiv));
    public static readonly delegate* unmanaged<uint, int, int*, byte*, void> GetProgramInfoLog =
        (delegate* unmanaged<uint, int, int*, byte*, void>)Load(nameof(GetProgramInfoLog));
    public static readonly delegate* unmanaged<uint, void> UseProgram = (delegate* unmanaged<uint, void>)Load(nameof(UseProgram));
    /// <summary>
    /// Indices run from 0 to the ActiveUniforms count minus 1 and are not locations. The third
    /// argument is the size of the name buffer, including the final zero.
    /// </summary>
    public static readonly delegate* unmanaged<uint, uint, int, int*, int*, uint*, byte*, void> GetActiveUniform =
        (delegate* unmanaged<uint, uint, int, int*, int*, uint*, byte*, void>)Load(nameof(GetActiveUniform));
    /// <summary>
    /// Returns -1 for a name that the linked program doesn't use; the Uniform functions ignore that
    /// location.
    /// </summary>
    public static readonly delegate* unmanaged<uint, byte*, int> GetUniformLocation =
        (delegate* unmanaged<uint, byte*, int>)Load(nameof(GetUniformLocation));
    /// <summary>
    /// This and the other Uniform functions change the program in use, so call UseProgram first. A
    /// sampler takes the index of its unit, such as 3, not Texture0 + 3.
    /// </summary>
    public static readonly delegate* unmanaged<int, int, void> Uniform1i =
        (delegate* unmanaged<int, int, void>)Load(nameof(Uniform1i));
    public static readonly delegate* unmanaged<int, float, void> Uniform1f =
        (delegate* unmanaged<int, float, void>)Load(nameof(Uniform1f));
    public static readonly delegate* unmanaged<int, float, float, void> Uniform2f =
        (delegate* unmanaged<int, float, float, void>)Load(nameof(Uniform2f));
    public static readonly delegate* unmanaged<int, float, float, float, void> Uniform3f =
        (delegate* unmanaged<int, float, float, float, void>)Load(nameof(Uniform3f));
    public static readonly delegate* unmanaged<int, float, float, float, float, void> Uniform4f =
        (delegate* unmanaged<int, float, float, float, float, void>)Load(nameof(Uniform4f));
    /// <summary>
    /// The shader type has three columns of two floats, which matches the memory order of
    /// Matrix3x2, so such a matrix needs no transposing.
    /// </summary>
    public static readonly delegate* unmanaged<int, int, byte, float*, void> UniformMatrix3x2fv =
        (delegate* unmanaged<int, int, byte, float*, void>)Load(nameof(UniformMatrix3x2fv));
    /// <summary>
    /// The returned UTF-8 text belongs to the driver and must not be freed.
    /// </summary>
    public static readonly delegate* unmanaged<uint, byte*> GetString =
        (delegate* unmanaged<uint, byte*>)Load(nameof(GetString));
    public static readonly delegate* unmanaged<uint, void> Enable = (delegate* unmanaged<uint, void>)Load(nameof(Enable));
    public static readonly delegate* unmanaged<uint, void> Disable = (delegate* unmanaged<uint, void>)Load(nameof(Disable));
    public static readonly delegate* unmanaged<uint, uint, void> BlendFunc =
        (delegate* unmanaged<uint, uint, void>)Load(nameof(BlendFunc));
    public static readonly delegate* unmanaged<uint, int, uint, void> StencilFunc =
        (delegate* unmanaged<uint, int, uint, void>)Load(nameof(StencilFunc));
    /// <summary>
    /// The operations are for a failed stencil test, a failed depth test and a pass, in this order.
    /// </summary>
    public static readonly delegate* unmanaged<uint, uint, uint, void> StencilOp =
        (delegate* unmanaged<uint, uint, uint, void>)Load(nameof(StencilOp));
    /// <summary>
    /// Also limits what Clear writes, which is why GraphicsDevice.Clear sets all eight bits first.
    /// </summary>
    public static readonly delegate* unmanaged<uint, void> StencilMask =
        (delegate* unmanaged<uint, void>)Load(nameof(StencilMask));
    public static readonly delegate* unmanaged<byte, byte, byte, byte, void> ColorMask =
        (delegate* unmanaged<byte, byte, byte, byte, void>)Load(nameof(ColorMask));
    /// <summary>
    /// Measured from the bottom left. While the scissor test is on, it also cuts off Clear and
    /// BlitFramebuffer, so GraphicsDevice lifts the clip before both.
    /// </summary>
    public static readonly delegate* unmanaged<int, int, int, int, void> Scissor =
        (delegate* unmanaged<int, int, int, int, void>)Load(nameof(Scissor));
    public static readonly delegate* unmanaged<int, int, int, int, void> Viewport =
        (delegate* unmanaged<int, int, int, int, void>)Load(nameof(Viewport));
    public static readonly delegate* unmanaged<float, float, float, float, void> ClearColor =
        (delegate* unmanaged<float, float, float, float, void>)Load(nameof(ClearColor));
    public static readonly delegate* unmanaged<int, void> ClearStencil =
        (delegate* unmanaged<int, void>)Load(nameof(ClearStencil));
    public static readonly delegate* unmanaged<uint, void> Clear = (delegate* unmanaged<uint, void>)Load(nameof(Clear));
    /// <summary>
    /// Submits the queued commands without waiting for them to finish.
    /// </summary>
    public static readonly delegate* unmanaged<void> Flush = (delegate* unmanaged<void>)Load(nameof(Flush));

    /// <summary>
    /// An exception from here reaches the caller inside a TypeInitializationException. The runtime
    /// doesn't run a failed initializer again, so the function fields then stay unusable for the
    /// rest of the process, even if a window opens later.
    /// </summary>
    private static void* Load(string name) =>
        Find(name) is var address && address is not null ? address : throw new InvalidOperationException($"No window is open, or it lacks {name}.");

    // Raylib exports variables with the addresses, which it sets when it opens its window.
    private static void* Find(string name) =>
        *(void**)NativeLibrary.GetExport(NativeLibrary.Load("raylib", typeof(Raylib).Assembly, null), "glad_gl" + name);
}
