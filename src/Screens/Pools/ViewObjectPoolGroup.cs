using Core.Logging;
using Core.Reflection;
using Microsoft.Extensions.Logging;

namespace Screens.Pools;

/// <summary>A view that waits for its next use. Disposing it makes it fit for that.</summary>
public interface IPoolableView : IDisposable
{
    string ViewResourceId { get; }
}

public interface IPoolableViewWithModel<in T> : IPoolableView
{
    void SetModel(T model);
}

/// <summary>Views that wait for their next use, by what they look like.</summary>
/// <param name="create">Makes a new one for a resource id.</param>
/// <param name="log">Told of looks that nobody has prepared.</param>
public sealed class ViewObjectPoolGroup<TView>(Func<string, TView> create, ILogger log) : IDisposable
    where TView : class, IPoolableView
{
    private readonly Dictionary<string, Stack<TView>> _pools = [];

    /// <param name="viewResourceId">What it is to look like.</param>
    /// <param name="validatePool">Log it when this is the first of its look: making it costs time during a match.</param>
    public TView GetView(string viewResourceId, bool validatePool)
    {
        if (!_pools.TryGetValue(viewResourceId, out var pool))
        {
            if (validatePool)
                log.Error($"Pool is without warmup: {this.GetTypeName()} ResourceId: {viewResourceId}");
            _pools.Add(viewResourceId, pool = new Stack<TView>());
        }
        return pool.TryPop(out var view) ? view : create(viewResourceId);
    }

    /// <summary>One that has not been used yet, to be returned for later.</summary>
    public TView GetNewView(string viewResourceId)
    {
        _pools.TryAdd(viewResourceId, new Stack<TView>());
        return create(viewResourceId);
    }

    public void ReturnView(TView view)
    {
        var pool = _pools[view.ViewResourceId];
        view.Dispose();
        pool.Push(view);
    }

    public void Dispose()
    {
        foreach (var view in _pools.Values.SelectMany(static pool => pool))
            view.Dispose();
        _pools.Clear();
    }
}
