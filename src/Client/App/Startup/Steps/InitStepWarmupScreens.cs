using Core.Client.Vellum.UI;
using Core.Coroutines;

namespace Client.App;

/// <summary>Makes screens ready behind the loading picture, a piece in each frame, so that none stutters when it first opens.</summary>
[InitStepOrder(1)]
public sealed class InitStepWarmupScreens(ICoroutineManager coroutineManager, ScreenResources resources) : InitStepBase
{
    public override bool Once => true;

    protected override void OnStart()
    {
        coroutineManager.RunCoroutine(Warmup());
        Done();
    }

    private IEnumerator<YieldData> Warmup()
    {
        foreach (var _ in resources.Views.Prepare())
            yield return 0f;
    }
}
