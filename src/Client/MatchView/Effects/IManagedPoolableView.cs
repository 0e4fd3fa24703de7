using Game.Common.Entities;

namespace KrobleView.MatchView.Bullets;

/// <summary>A view that tells when it has nothing more to show, so that it can be used again.</summary>
public interface IManagedPoolableView<TViewEntity> : IPoolableEntity
    where TViewEntity : View
{
    Signal<TViewEntity> OnViewLiveTimeEnd { get; set; }
}
