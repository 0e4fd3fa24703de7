/*
 * Works out where content is downloaded from and which versions the chosen server expects. The
 * resulting ContentRuntimeConfig is logged and passed to Done, and InitStepContent fetches it for
 * its subclasses.
 */
using Client.Server;
using Core.Logging;
using Core.Utils;
using Microsoft.Extensions.Logging;
using Screens.Resources;

namespace Client.App;

[InitStepOrder(1, typeof(InitStepSelectServer))]
public sealed class InitStepCreateContentRuntimeConfig(GameConfig settings, IServerDiscoveryService serverDiscovery, ILogger log) : InitStepBase
{
    /// <summary>
    /// Only checks that a server has been selected; the value itself isn't used.
    /// </summary>
    protected override bool Prerequisites() => ProvideStepResult<InitStepSelectServer, bool>(out _);

    protected override void OnStart()
    {
        var content = serverDiscovery.CurrentHost?.Content ?? new ConfigContent();
        var mode = string.IsNullOrEmpty(content.ContentDir) ? ResourceSystemMode.ContentDeliveryNetwork : ResourceSystemMode.Remote;
        // The end separator matters because InitStepContent appends its address directly: "files"
        // without a content folder becomes "files/cdn/", then "files/cdn/defs/data.raw".
        var baseUrl = settings.ContentBaseUrl.NormalizeSeparators(ExtensionsFileSystem.PathSeparator.ForwardSlash, endSeparator: true)
            + (mode == ResourceSystemMode.ContentDeliveryNetwork ? "cdn/" : "dir/");
        var config = new ContentRuntimeConfig(
            mode, baseUrl, content.ContentDir, content.ResourcesVersion, content.DefinitionsVersion, content.LocaleVersion);
        log.Info($"{config}");
        Done(config);
    }
}
