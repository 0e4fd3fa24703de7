/*
 * Builds a GPU program from shader text and uploads the values it draws with. TryBuild compiles
 * one text twice, as vertex and as fragment stage, links both and only then calls the constructor,
 * which looks up the uniforms once. Before drawing, Use makes the program current and Apply fills
 * the remaining uniforms. That order matters, because OpenGL writes uniforms to whichever program
 * is current.
 */
using System.Numerics;
using System.Text;

namespace Engine.Graphics;

/// <summary>A shader compiled for a maximum number of textures, with the locations of its uniforms.</summary>
internal sealed unsafe class ShaderProgram
{
    private readonly uint _program;
    private readonly int _slots;
    private readonly int _view;
    private readonly int _time;
    /// <summary>
    /// Their order decides which texture unit each sampler gets in Apply.
    /// </summary>
    private readonly Uniform[] _uniforms;

    private ShaderProgram(uint program, int slots)
    {
        _program = program;
        _slots = slots;
        _view = Location("_View");
        _time = Location("_Time");
        // Uniform1i below writes to the current program, so this one must be current first.
        GraphicsDevice.UseProgram(program);
        // Sampler i reads from texture unit i for good, so units 0 to slots - 1 are reserved for
        // the batch's textures.
        for (var i = 0; i < slots; i++)
            Gl.Uniform1i(Location($"_Textures[{i}]"), i);
        _uniforms = FindUniforms();
    }

    public static ShaderProgram? TryBuild(string common, string source, string main, int slots, out string error)
    {
        var defines = $"\n#define SLOTS {slots}\n#define GLYPH_PAGE {GlyphPage.Size}.0\n#define GLYPH_SPREAD {GlyphPage.Spread}.0";
        // GLSL wants a #version directive ahead of other code, so the defines go after the first
        // line of the common text. That text must contain a line break, or the index is -1 and the
        // slice throws.
        var version = common.IndexOf('\n');
        var text = common[..version] + defines + "{0}" + common[version..] + source + main;
        var vertex = Compile(Gl.VertexShader, text.Replace("{0}", "\n#define VERTEX"), out error);
        // If the vertex stage failed, the fragment stage is skipped, which also keeps the first
        // error from being overwritten.
        var fragment = vertex == 0 ? 0 : Compile(Gl.FragmentShader, text.Replace("{0}", ""), out error);
        if (fragment == 0)
        {
            // OpenGL ignores the deletion of shader 0, so this also works if the vertex stage
            // failed.
            Gl.DeleteShader(vertex);
            return null;
        }

        var program = Gl.CreateProgram();
        Gl.AttachShader(program, vertex);
        Gl.AttachShader(program, fragment);
        Gl.LinkProgram(program);
        // Attached shaders are only marked here and go away together with the program.
        Gl.DeleteShader(vertex);
        Gl.DeleteShader(fragment);
        int isLinked;
        Gl.GetProgramiv(program, Gl.LinkStatus, &isLinked);
        if (isLinked != 0)
            return new ShaderProgram(program, slots);

        var log = stackalloc byte[1024];
        int length;
        Gl.GetProgramInfoLog(program, 1024, &length, log);
        error = Encoding.UTF8.GetString(log, length).Trim();
        Gl.DeleteProgram(program);
        return null;
    }

    public void Use(in Matrix3x2 view, float time)
    {
        GraphicsDevice.UseProgram(_program);
        // The six floats lie in memory as three columns of two, the layout of a GLSL mat3x2, so no
        // transposition is needed.
        fixed (Matrix3x2* matrix = &view)
            Gl.UniformMatrix3x2fv(_view, 1, 0, (float*)matrix);
        if (_time >= 0)
            Gl.Uniform1f(_time, time);
    }

    /// <summary>Sets the uniforms from the block, or else from the material. Values that neither has are zero, textures white.</summary>
    public void Apply(Material material, MaterialProperties? block)
    {
        // Starts behind the reserved units: with 8 slots, the first sampler gets unit 8, the next
        // one 9.
        var unit = _slots;
        foreach (var uniform in _uniforms)
        {
            if (uniform.Type == Gl.Sampler2D)
            {
                // Out of units, so this sampler is skipped, but the loop goes on because vectors
                // and numbers may follow.
                if (unit == GraphicsDevice.TextureUnits)
                    continue;
                GraphicsDevice.BindTexture(unit, block?.GetTexture(uniform.Id) ?? material.GetTexture(uniform.Id) ?? Texture2D.White);
                Gl.Uniform1i(uniform.Location, unit++);
                continue;
            }

            if ((block is null || !block.TryGetVector(uniform.Id, out var value)) && !material.TryGetVector(uniform.Id, out value))
                value = Vector4.Zero;
            switch (uniform.Type)
            {
                // The cast truncates, so 2.9 becomes 2.
                case Gl.Int:
                    Gl.Uniform1i(uniform.Location, (int)value.X);
                    break;
                case Gl.Float:
                    Gl.Uniform1f(uniform.Location, value.X);
                    break;
                case Gl.FloatVec2:
                    Gl.Uniform2f(uniform.Location, value.X, value.Y);
                    break;
                case Gl.FloatVec3:
                    Gl.Uniform3f(uniform.Location, value.X, value.Y, value.Z);
                    break;
                case Gl.FloatVec4:
                    Gl.Uniform4f(uniform.Location, value.X, value.Y, value.Z, value.W);
                    break;
            }
        }
    }

    /// <summary>
    /// Returns 0 on failure, with at most 1023 bytes of the log as the error. On success the error
    /// is empty.
    /// </summary>
    private static uint Compile(uint type, string source, out string error)
    {
        var bytes = Encoding.UTF8.GetBytes(source);
        var shader = Gl.CreateShader(type);
        int length = bytes.Length, isCompiled;
        fixed (byte* text = bytes)
        {
            var lines = text;
            Gl.ShaderSource(shader, 1, &lines, &length);
        }
        Gl.CompileShader(shader);
        Gl.GetShaderiv(shader, Gl.CompileStatus, &isCompiled);
        error = "";
        if (isCompiled != 0)
            return shader;

        var log = stackalloc byte[1024];
        Gl.GetShaderInfoLog(shader, 1024, &length, log);
        error = Encoding.UTF8.GetString(log, length).Trim();
        Gl.DeleteShader(shader);
        return 0;
    }

    private int Location(string name)
    {
        // OpenGL expects a name that ends with a zero byte. It returns -1 for a uniform that the
        // linked program doesn't use.
        fixed (byte* text = Encoding.UTF8.GetBytes(name + "\0"))
            return Gl.GetUniformLocation(_program, text);
    }

    private Uniform[] FindUniforms()
    {
        var uniforms = new List<Uniform>();
        int count;
        Gl.GetProgramiv(_program, Gl.ActiveUniforms, &count);
        var buffer = stackalloc byte[128];
        for (var i = 0; i < count; i++)
        {
            int length, size;
            uint type;
            Gl.GetActiveUniform(_program, (uint)i, 128, &length, &size, &type, buffer);
            var name = Encoding.UTF8.GetString(buffer, length);
            // The skipped uniforms are set by the constructor and by Use. Arrays are reported as
            // "_Textures[0]", hence the prefix test.
            if (name is not ("_View" or "_Time") && !name.StartsWith("_Textures", StringComparison.Ordinal))
                uniforms.Add(new Uniform(Shader.PropertyToId(name), Location(name), type));
        }
        return [.. uniforms];
    }

    private readonly record struct Uniform(int Id, int Location, uint Type);
}
