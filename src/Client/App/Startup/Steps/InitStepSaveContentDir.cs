using Client.Server;
using Screens.Storage;

namespace Client.App;

/// <summary>Stores which content folder the local files come from, once all of them have been loaded.</summary>
[InitStepOrder(1, typeof(InitStepDefinitions), typeof(InitStepLocalizerDynamic), typeof(InitStepResourceSystem))]
public sealed class InitStepSaveContentDir(IServerDiscoveryService serverDiscovery, ILocalPlayerPrefs preferences) : InitStepBase
{
    public const string ContentDirKey = "ContentDir";

    protected override bool Prerequisites() => ProvideStepResult<InitStepSelectServer, bool>(out _);

    protected override void OnStart()
    {
        preferences.SetString(ContentDirKey, serverDiscovery.CurrentHost?.Content?.ContentDir ?? "");
        Done();
    }
}
