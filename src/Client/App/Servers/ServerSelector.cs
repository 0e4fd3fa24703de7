/*
 * Shows the servers that discovery has found and reports the chosen one as an index.
 * ServerSelectorModel follows the host list and fills its collection with one ServerHostModel per
 * host, to which the view models are bound. A click goes from ServerHostViewModel through the
 * Selected callback to SelectHost, which calls the action given to Set and closes the screen. Set
 * has to come before the choice, because without an action the screen just closes.
 */
using System.Globalization;
using Client.Server;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Microsoft.Extensions.Logging;

namespace Client.App;

/// <summary>Lets developers choose a server. Players never see this screen.</summary>
public sealed partial class ServerSelectorModel(IServerDiscoveryService serverDiscovery, ModelCollection<ServerHostModel> hosts, ILogger log)
    : ModelBase<ServerSelectorModel>(log)
{
    private Action<int>? _onSelect;

    public ModelCollection<ServerHostModel> Hosts { get; } = hosts;

    /// <param name="onSelect">Receives the index of the server in <see cref="IServerDiscoveryService.Hosts"/>.</param>
    public void Set(Action<int> onSelect) => _onSelect = onSelect;

    public void SelectHost(ConfigHost host)
    {
        // The list may have changed meanwhile.
        var index = serverDiscovery.Hosts.ToList().IndexOf(host);
        // A host that is no longer listed is ignored: the action isn't called and the screen stays
        // open.
        if (index < 0)
            return;
        _onSelect?.Invoke(index);
        Dispose();
    }

    public void RefreshHost() => serverDiscovery.RefreshServersConfig();

    protected override void OnInitialize()
    {
        base.OnInitialize();
        CompositeDisposable.Follow(serverDiscovery, discovery => discovery.Hosts, Show);
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        Hosts.Clear();
    }

    /// <summary>
    /// Gets the complete list, so the old entries are cleared first, or each host would appear
    /// again.
    /// </summary>
    private void Show(IReadOnlyList<ConfigHost> hosts)
    {
        Hosts.Clear();
        foreach (var host in hosts)
        {
            // Host and Selected are assigned before Initialize, so the model is never initialized
            // with the empty default host.
            Hosts.AddNew(host, (host, model) =>
            {
                (model.Host, model.Selected) = (host, SelectHost);
                model.Initialize();
            });
        }
    }
}

public sealed class ServerHostModel(ILogger log) : ModelBase<ServerHostModel>(log)
{
    public ConfigHost Host { get; set; } = new();

    public Action<ConfigHost>? Selected { get; set; }
}

public sealed partial class ServerHostViewModel(ServerHostModel model, ILogger log) : ViewModelBase<ServerHostModel, ServerHostViewModel>(model, log)
{
    public string Name => Model.Host.Name;

    /// <summary>The folder and the versions of the server's content.</summary>
    public string Details
    {
        // With the folder "a", resources 5, definitions 0 and locale 7, this gives "CD:a  :R5:L7".
        // An empty folder and versions of 0 are left out.
        get
        {
            var content = Model.Host.Content ?? new ConfigContent();
            return (content.ContentDir.Length > 0 ? $"CD:{content.ContentDir}  " : "")
                + Describe('R', content.ResourcesVersion) + Describe('D', content.DefinitionsVersion) + Describe('L', content.LocaleVersion);
        }
    }

    public void HostButtonClickHandler() => Model.Selected?.Invoke(Model.Host);

    private static string Describe(char kind, int version) => version == 0 ? "" : string.Create(CultureInfo.InvariantCulture, $":{kind}{version}");
}

public sealed partial class ServerSelectorViewModel(
    ServerSelectorModel model, ViewModelCollection<ServerHostViewModel, ServerHostModel> hosts, ILogger log)
    : ViewModelBase<ServerSelectorModel, ServerSelectorViewModel>(model, log)
{
    public ViewModelCollection<ServerHostViewModel, ServerHostModel> Hosts => hosts;

    public void RefreshButtonClickHandler() => Model.RefreshHost();

    protected override void OnInitialize() => hosts.Bind(Model.Hosts);
}
