using Core.Coroutines;
using Lobby.TitleScreen;

namespace Lobby.App;

/// <summary>What the lobby looks like when nothing else wants to be seen.</summary>
public sealed class TitleScreenViewTrigger(IUIManager uiManager, ILogger log) : ViewTriggerBase<TitleScreenViewTrigger>(uiManager, log)
{
    public override IEnumerator<YieldData> ShowViewAsync()
    {
        UIManager.ShowView<TitleScreenViewModel>();
        yield break;
    }

    protected override void OnInitialize() => IsReadyToShow = true;
}
