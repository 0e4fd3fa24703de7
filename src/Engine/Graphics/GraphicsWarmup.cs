using System.Collections.Concurrent;
using System.Numerics;
using System.Runtime.CompilerServices;
using Engine.Rendering;

namespace Engine.Graphics;

/// <summary>
/// Draws textures and shaders off-screen before they are needed. The first draw uploads the texture and compiles the shader, which would
/// delay a visible frame.
/// </summary>
internal static class GraphicsWarmup
{
    private static readonly ConditionalWeakTable<Texture, object> Drawn = [];
    private static readonly ConcurrentQueue<WeakReference<Texture>> Waiting = [];

    /// <summary>Queues a texture for <see cref="DrawWaiting"/>. Can be called on any thread.</summary>
    public static void DrawLater(Texture texture) => Waiting.Enqueue(new WeakReference<Texture>(texture));

    /// <summary>Draws the queued textures, one per step.</summary>
    public static IEnumerable<Texture> DrawWaiting()
    {
        while (Waiting.TryDequeue(out var waiting))
        {
            if (waiting.TryGetTarget(out var texture) && Draw(texture))
                yield return texture;
        }
    }

    /// <summary>Draws with all shaders that aren't compiled yet, one per step.</summary>
    public static IEnumerable<string> DrawShaders()
    {
        foreach (var name in Shader.Names)
        {
            var shader = Shader.Find(name);
            if (!GraphicsDevice.IsOpen || shader.IsBuilt)
                continue;
            Draw(Texture2D.White, Ink.Picture, new Material(shader), dark: default);
            yield return name;
        }
        // Software renderers have a variant of the standard shader for tinted pictures.
        if (GraphicsDevice.IsOpen && !Shader.StandardFor(Texture2D.Missing, hasDark: true).IsBuilt)
            Draw(Texture2D.Missing, Ink.Picture, material: null, dark: Color32.White);
    }

    /// <returns>False if the texture has already been drawn here or is disposed, or if there is no window.</returns>
    public static bool Draw(Texture texture, Ink ink = Ink.Picture)
    {
        if (!GraphicsDevice.IsOpen || !Drawn.TryAdd(texture, texture.Name) || texture.IsDisposed)
            return false;
        Draw(texture, ink, material: null, dark: default);
        return true;
    }

    private static void Draw(Texture texture, Ink ink, Material? material, Color32 dark)
    {
        using var target = new RenderTexture(8, 8);
        GraphicsDevice.Reset();
        GraphicsDevice.SetTarget(target);
        var batcher = RenderWorld.Batcher;
        batcher.Begin(Matrix3x2.Identity);
        batcher.SetMaterial(material);
        batcher.Quad(texture, new Rect(-1f, -1f, 2f, 2f), Matrix3x2.Identity, new Vector4(0f, 0f, 1f, 1f), Color32.White, ink, dark);
        batcher.End();
        GraphicsDevice.SetTarget(null);
        GraphicsDevice.HandBack();
    }
}
