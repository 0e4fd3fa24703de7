using Client.App;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Reactive;
using Core.Rx;
using Microsoft.Extensions.Logging;

namespace Lobby.Matchmaking;

public sealed partial class MatchmakingModel(IRoomController roomController, ILogger log) : ModelBase<MatchmakingModel>(log)
{
    private IMatchmakingContext? _context;

    [Observable] public partial IReadOnlyList<string> Players { get; private set; } = [];

    [Observable] public partial bool IsStarting { get; private set; }

    public void Cancel() => _context?.Cancel();

    protected override void OnInitialize()
    {
        if (roomController.Room?.RequestContext<IMatchmakingContext>() is not { } context)
            return;
        _context = context;
        context.When(context => context.Players).Subscribe(_ => Update()).AddTo(CompositeDisposable);
        context.When(context => context.IsStarting).Subscribe(_ => Update()).AddTo(CompositeDisposable);
        Update();
    }

    private void Update() => (Players, IsStarting) = ([.. _context!.Players.Select(static player => player.Name ?? "")], _context.IsStarting);
}

public sealed partial class MatchmakingViewModel(MatchmakingModel model, ILogger log)
    : ViewModelBase<MatchmakingModel, MatchmakingViewModel>(model, log)
{
    public string Title => Model.IsStarting ? "Here we go!" : "Looking for others...";

    public string Names => string.Join("\n", Model.Players);

    public bool CanCancel => !Model.IsStarting;

    public void Cancel() => Model.Cancel();
}
