using Game.Common.Entities;

namespace KrobleView.MatchView.Bullets;

/// <summary>A pooled view that signals when it has finished.</summary>
public interface IManagedPoolableView<TViewEntity> : IPoolableEntity
    where TViewEntity : View
{
    Signal<TViewEntity> OnViewLiveTimeEnd { get; set; }
}
