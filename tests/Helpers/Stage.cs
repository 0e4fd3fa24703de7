/*
 * Gives a test a host without a window and a root object; each Step advances the host by 0.02.
 */
using Engine;
using Engine.Hosting;

namespace Helpers;

/// <summary>A running scene for one test.</summary>
public sealed class Stage : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });

    public SceneObject Root { get; } = new("Root");

    public void Step() => _host.Step(0.02f);

    public void Dispose() => _host.Dispose();
}
