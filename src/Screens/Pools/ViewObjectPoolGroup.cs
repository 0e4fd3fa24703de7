using Core.Logging;
using Core.Reflection;
using Microsoft.Extensions.Logging;

namespace Screens.Pools;

/// <summary>A pooled view. <c>Dispose</c> is called when it returns to the pool, and must leave it usable.</summary>
public interface IPoolableView : IDisposable
{
    string ViewResourceId { get; }
}

public interface IPoolableViewWithModel<in T> : IPoolableView
{
    void SetModel(T model);
}

/// <summary>Pools views by their resource id.</summary>
/// <param name="create">Creates a view for a resource id.</param>
public sealed class ViewObjectPoolGroup<TView>(Func<string, TView> create, ILogger log) : IDisposable
    where TView : class, IPoolableView
{
    private readonly Dictionary<string, Stack<TView>> _pools = [];

    /// <param name="validatePool">Whether to log an error if this is the first view of its kind: creating it costs time during a match.</param>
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

    /// <summary>Creates a view to fill the pool in advance. The caller passes it to <see cref="ReturnView"/>.</summary>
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
