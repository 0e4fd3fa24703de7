using Core.Logging;
using Microsoft.Extensions.Logging;
using Screens.Resources;

namespace Client.App;

/// <summary>Looks for what came with the program and needs no download.</summary>
[InitStepOrder(1, typeof(InitStepCheckLocalDirs), typeof(InitStepResourceSystem))]
public sealed class InitStepEmbeddedResources(IEmbeddedResources embeddedResources, ILogger log) : InitStepBase
{
    protected override void OnStart() => embeddedResources.Initialize(isInitialized =>
    {
        if (!isInitialized)
            log.Warn("Embedded Resources were not initialized!");
        Done();
    });
}
