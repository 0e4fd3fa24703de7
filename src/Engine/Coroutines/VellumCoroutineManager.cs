using Core.Coroutines;
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Engine.Coroutines;

/// <summary>The scheduler that makes a step in every frame, by an object of its own in the scene.</summary>
public sealed class VellumCoroutineManager : CoroutineManagerBase
{
    /// <param name="parent">What the object is put under: the scheduler runs while that is active. Without one it stands at the root.</param>
    /// <param name="initializeSize">For how many routines there is room at first.</param>
    /// <param name="framesUntilMaintenance">How rarely the places of finished routines are cleared away.</param>
    /// <param name="log">Hears of routines that fail.</param>
    public VellumCoroutineManager(Transform? parent, int initializeSize, uint framesUntilMaintenance, ILogger log)
        : base(initializeSize, framesUntilMaintenance, log) => CoroutineManagerComponent.Create(parent, this);

    /// <summary>
    /// A failing routine is told of and holds up nobody. If one ended the frame for those behind it, a failure in every frame would stop
    /// them for good.
    /// </summary>
    protected override void ProcessCoroutine(CoroutineProcess process, float deltaTime)
    {
        try
        {
            base.ProcessCoroutine(process, deltaTime);
        }
        catch (Exception error)
        {
            Log.Error("A routine has failed", error);
        }
    }
}
