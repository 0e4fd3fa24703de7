using System.ComponentModel;
using System.Numerics;
using Core.Rx;
using Core.Rx.IoC;
using Screens.Formatting;
using Screens.Resources;
using Screens.Widgets.Tweens;

namespace Client.Results;

/// <summary>A badge for a bonus. It is animated while its share of the reward is counted.</summary>
public interface IBonusTemplate
{
    Source Source { get; }

    /// <summary>The resources that the bonus increases.</summary>
    IReadOnlyCollection<Resource> Resources { get; }

    ITween BuildScaleUpTween();

    ITween BuildScaleDownTween();

    /// <param name="delta">The change of the number on the badge.</param>
    ITween BuildProcessTween(int delta);
}

/// <summary>The properties of a badge that are displayed.</summary>
public interface IBonusBadge : IBonusTemplate, INotifyPropertyChanged
{
    string Icon { get; }

    string Label { get; }

    Vector3 Scale { get; }
}

public abstract partial class BonusTemplateBase<TSelf>(ITweenManager tweenManager) : ReactiveObject<TSelf>, IBonusBadge, IDisposable
    where TSelf : class, IReactiveObject<TSelf>
{
    private const float MAX_SCALE = 1.5f;
    private const float ANIMATION_DURATION = 0.3f;

    private protected static readonly Resource[] Both = [Resource.Kroble, Resource.Bp];

    public abstract Source Source { get; }

    public abstract IReadOnlyCollection<Resource> Resources { get; }

    public abstract string Icon { get; }

    [Observable] public partial string Label { get; protected set; } = "";

    [Observable] public partial Vector3 Scale { get; private set; } = Vector3.One;

    protected ITweenManager TweenManager { get; } = tweenManager;

    /// <summary>The subscriptions to the current bonus.</summary>
    protected ICompositeDisposable CompositeDisposable { get; } = RxExtensions.CreateCompositeDisposable();

    public virtual ITween BuildScaleUpTween() => TweenManager.BuildTweenChain()
        .PlaySound("SpawnMultiplier")
        .Vector3(Vector3.One, new Vector3(MAX_SCALE), ANIMATION_DURATION, scale => Scale = scale, Ease.EaseOutQuint)
        .Sequence();

    public virtual ITween BuildScaleDownTween() =>
        TweenManager.BuildTween().Vector3(new Vector3(MAX_SCALE), Vector3.One, ANIMATION_DURATION, scale => Scale = scale, Ease.EaseOutQuint);

    public virtual ITween BuildProcessTween(int delta) => TweenManager.BuildTweenChain().EmptyTween().Sequence();

    public void Dispose()
    {
        CompositeDisposable.Dispose();
        GC.SuppressFinalize(this);
    }
}

/// <summary>The badge for the bonus of the player's league.</summary>
public sealed class EnemyBonusTemplate(ITweenManager tweenManager)
    : BonusTemplateBase<EnemyBonusTemplate>(tweenManager)
{
    private int _league;

    public override Source Source => Source.EnemyBonus;

    public override IReadOnlyCollection<Resource> Resources => Both;

    public override string Icon => AtlasProviderExtensions.GetLeaguePowerSpriteName(_league);

    public void Initialize(EnemyBonusInfo bonusModel)
    {
        ArgumentNullException.ThrowIfNull(bonusModel);
        CompositeDisposable.Clear();
        _league = bonusModel.League;
        CompositeDisposable.Follow(bonusModel, bonus => bonus.Percents, percents => Label = $"+{percents.ToStringInvariant()}%");
    }
}

/// <summary>The badge for a video that was watched before the match.</summary>
public class AdBonusTemplate(ITweenManager tweenManager) : BonusTemplateBase<AdBonusTemplate>(tweenManager)
{
    public override Source Source => Source.Ad;

    public override IReadOnlyCollection<Resource> Resources => Both;

    public override string Icon => "video";

    /// <summary>Shows what the video has added, because the player may have watched it several matches ago.</summary>
    public void ShowGains(IReadOnlyList<ResourceChangeDto> changes)
    {
        var gains = RewardExtensions.DescribeGains(Sum(Resource.Kroble), Sum(Resource.Bp));
        Label = gains.Length > 0 ? gains : "+0";

        int Sum(Resource resource) =>
            changes.Where(change => (change.Source, change.Resource) == (Source, resource)).Sum(static change => change.Delta);
    }
}

/// <summary>The badge for the same bonus of players with a VIP pass, who get it without a video.</summary>
public sealed class AdVipBonusTemplate(ITweenManager tweenManager) : AdBonusTemplate(tweenManager)
{
    public override string Icon => "badge_vip_pass_1";
}

/// <summary>The badge for a video that was watched after the match.</summary>
public sealed class AdActivationBonusTemplate(ITweenManager tweenManager) : BonusTemplateBase<AdActivationBonusTemplate>(tweenManager)
{
    public override Source Source => Source.AdActivation;

    public override IReadOnlyCollection<Resource> Resources => Both;

    public override string Icon => "video";
}

/// <summary>The badge for multipliers, with the number that is left.</summary>
public abstract class MultiplierBonusTemplate(ITweenManager tweenManager) : BonusTemplateBase<MultiplierBonusTemplate>(tweenManager)
{
    private const float CountingDuration = 1f;

    public override Source Source => Source.ResourceMultiplier;

    public int AmountLeft
    {
        get;
        private set
        {
            if (SetField(ref field, value))
                Label = value.ToStringInvariant();
        }
    }

    public void Initialize(MultiplierBonusInfo info)
    {
        ArgumentNullException.ThrowIfNull(info);
        CompositeDisposable.Clear();
        CompositeDisposable.Follow(info, bonus => bonus.PreMatch, amount => AmountLeft = amount);
    }

    public override ITween BuildProcessTween(int delta) =>
        TweenManager.BuildTween().Int(AmountLeft, AmountLeft + delta, CountingDuration, amount => AmountLeft = amount);
}

public sealed class BattlePointsMultiplierBonusTemplate(ITweenManager tweenManager) : MultiplierBonusTemplate(tweenManager)
{
    public override IReadOnlyCollection<Resource> Resources { get; } = [Resource.Bp];

    public override string Icon => "battle_points";
}

public sealed class KroblesMultiplierBonusTemplate(ITweenManager tweenManager) : MultiplierBonusTemplate(tweenManager)
{
    public override IReadOnlyCollection<Resource> Resources { get; } = [Resource.Kroble];

    public override string Icon => "kroble";
}

/// <summary>The badge for a booster that multiplies the krobles of one match, with its factor.</summary>
public sealed class MatchmakingBonusTemplate(ITweenManager tweenManager) : BonusTemplateBase<MatchmakingBonusTemplate>(tweenManager)
{
    public override Source Source => Source.MmBonus;

    public override IReadOnlyCollection<Resource> Resources => Both;

    public override string Icon => "krobles_small";

    public void Initialize(MatchmakingBonusInfo info)
    {
        ArgumentNullException.ThrowIfNull(info);
        Label = $"<size=70%>x</size>{info.Multiplier.ToStringInvariant()}";
    }
}
