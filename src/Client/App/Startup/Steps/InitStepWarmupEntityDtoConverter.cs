using Core.Coroutines;
using Core.Reflection;
using Game.Common.Entities;

namespace Client.App;

/// <summary>Builds the property tables of all entity classes in the background, one per frame, so that no frame is late.</summary>
[InitStepOrder(1)]
public sealed class InitStepWarmupEntityDtoConverter(ICoroutineManager coroutineManager) : InitStepBase
{
    public override bool Once => true;

    protected override void OnStart()
    {
        MetatypeCache.Lazy(AppDomain.CurrentDomain.GetTypesDerivingFromWithBaseAssemblyFilter(typeof(IEntity), includeBaseType: false, includeAbstract: false));
        coroutineManager.RunCoroutine(Warmup());
        Done();
    }

    private static IEnumerator<YieldData> Warmup()
    {
        while (MetatypeCache.Dequeue())
            yield return 0f;
    }
}
