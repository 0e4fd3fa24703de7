using Client.Battle;
using Core.Client.UI;
using Core.Reactive;
using Microsoft.Extensions.Logging;

namespace Client.LocalMatch;

/// <summary>What the player has decided during a match.</summary>
public sealed partial class MatchHudModel(IMatchContext matchContext, ILogger log) : ModelBase<MatchHudModel>(log)
{
    /// <summary>Raised in every frame: what is shown changes all the time.</summary>
    public event Action? Refreshed;

    /// <summary>There is no other interface.</summary>
    [Observable] public partial bool IsPlain { get; set; }

    /// <summary>Nothing lies over the match that wants the keys for itself.</summary>
    public bool IsFocused { get; set; }

    /// <summary>The stronger weapon is in hand.</summary>
    public bool IsRage { get; set; }

    /// <summary>None before the match has ended.</summary>
    public IReadOnlyCollection<PlayerMatchResult>? Results => matchContext.Results;

    public bool IsAgainWanted { get; private set; }

    public bool IsLeaving { get; private set; }

    public void PlayAgain() => IsAgainWanted = true;

    public void Leave() => IsLeaving = true;

    protected override void OnRefresh() => Refreshed?.Invoke();
}
