using Core.Coroutines;
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Engine.Coroutines;

/// <summary>A coroutine manager that is updated in every frame by an object of its own in the scene.</summary>
public sealed class VellumCoroutineManager : CoroutineManagerBase
{
    /// <param name="parent">The parent of the object. Coroutines only run while it is active. Null means no parent.</param>
    /// <param name="initializeSize">The initial capacity for coroutines.</param>
    /// <param name="framesUntilMaintenance">The number of frames after which finished coroutines are removed.</param>
    /// <param name="log">The logger for exceptions in coroutines.</param>
    public VellumCoroutineManager(Transform? parent, int initializeSize, uint framesUntilMaintenance, ILogger log)
        : base(initializeSize, framesUntilMaintenance, log) => CoroutineManagerComponent.Create(parent, this);

    /// <summary>Logs the exception of a coroutine. If it were thrown, the remaining coroutines wouldn't be updated in this frame.</summary>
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
