using Core.Coroutines;
using Core.Reflection;
using Game.Common.Entities;

namespace Client.App;

/// <summary>Builds the tables of all entities while the player looks at other things: one in a frame, so that none is missed.</summary>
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
