using Core.Logging;
using Microsoft.Extensions.Logging;
using Screens.Resources;

namespace Client.App;

/// <summary>Finds the resources that come with the program and need no download.</summary>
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
