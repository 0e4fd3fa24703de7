/*
 * Mirrors the profile of a player, the score of a team and the insurance data of a player for the
 * HUD. Each of the three classes binds values of its entity to observable properties in Rules. The
 * profile mirror replaces missing name, pedestal and grave data with constants, so the HUD has
 * something to show before the player's info is there.
 */
using Client.Profile;
using Game.Common.Entities;
using Game.Common.Entities.Badges;
using Game.Common.Fight.Actors;
using PlayerScores = Game.Client.Fight.PlayerScores;

namespace KrobleView._Zaridoro.Facade.DI;

public interface IRxProfile : IRxEntity<IBattleProfile, IRxProfile>
{
    /// <summary>Whether this is the player of this client.</summary>
    bool IsCurrent { get; }

    string Name { get; }

    int PedestalId { get; }

    ProfileState State { get; }

    UserBadgesEntry? UserBadges { get; }

    PlayerDescriptor PlayerDescriptor { get; }
}

public sealed partial class RxProfile(IBattleProfile? profile) : RxEntity<IBattleProfile, IRxProfile>(profile), IRxProfile
{
    /// <summary>
    /// Used both as the initial value and as the fallback in Rules, so Name is never null before
    /// the first binding.
    /// </summary>
    private const string UnknownName = "NOOB";
    private const int DefaultPedestal = 4001;
    private const int DefaultGrave = 5001;

    [Observable] public partial bool IsCurrent { get; private set; }

    [Observable] public partial string Name { get; private set; } = UnknownName;

    [Observable] public partial int PedestalId { get; private set; }

    /// <summary>
    /// Available on the class only; IRxProfile doesn't declare it.
    /// </summary>
    [Observable] public partial int GraveId { get; private set; }

    [Observable] public partial ProfileState State { get; private set; }

    [Observable] public partial UserBadgesEntry? UserBadges { get; private set; }

    /// <summary>
    /// Built anew from the skin id on each read, and it raises no change notification. Unlike the
    /// name, it has no fallback: Entity and Info must both be there, or the read throws.
    /// </summary>
    public PlayerDescriptor PlayerDescriptor => PlayerDescriptor.FromSkinId(Entity!.Info!.SkinId);

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(Entity).On(profile => profile.IsCurrent).BindToValue(value => IsCurrent = value);
        context.For(Entity).On(profile => profile?.Info?.Name ?? UnknownName).BindToValue(value => Name = value);
        // The default applies when the profile, its Info or the value is null. A stored 0 isn't
        // null and would pass through. Before Rules runs, PedestalId is 0 and not 4001.
        context.For(Entity).On(profile => profile?.Info?.Pedestal ?? DefaultPedestal).BindToValue(value => PedestalId = value);
        context.For(Entity).On(profile => profile?.Info?.Grave ?? DefaultGrave).BindToValue(value => GraveId = value);
        context.For(Entity).On(profile => profile.State).BindToValue(value => State = value);
        // Badges have no fallback, so readers have to handle null.
        context.For(Entity).On(profile => profile.Info!.UserBadges).BindToValue(value => UserBadges = value);
    }
}

public interface IRxPlayerTeam : IRxEntity<IPlayerTeam, IRxPlayerTeam>
{
    int Score { get; }
}

public sealed partial class RxPlayerTeam(IPlayerTeam? team) : RxEntity<IPlayerTeam, IRxPlayerTeam>(team), IRxPlayerTeam
{
    [Observable] public partial int Score { get; private set; }

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        // The same kind of score that RxPlayer reads through its profile, here bound straight to
        // the team.
        context.For(Entity).On(team => team.Score).BindToValue(value => Score = value);
    }
}

public interface IRxPlayerInsuranceScore : IRxEntity<PlayerScores, IRxPlayerInsuranceScore>
{
    bool HasInsurance { get; }

    int MaxKrobles { get; }

    int TransferredKrobles { get; }
}

public sealed partial class RxPlayerInsuranceScore(PlayerScores? scores)
    : RxEntity<PlayerScores, IRxPlayerInsuranceScore>(scores), IRxPlayerInsuranceScore
{
    [Observable] public partial bool HasInsurance { get; private set; }

    [Observable] public partial int MaxKrobles { get; private set; }

    [Observable] public partial int TransferredKrobles { get; private set; }

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        // The insurance flag belongs to the profile's info, while the two amounts below belong to
        // the scores. The flag therefore depends on Profile and Info being there.
        context.For(Entity).On(scores => scores.Profile!.Info!.HasInsurance).BindToValue(value => HasInsurance = value);
        context.For(Entity).On(scores => scores.MaxKrobles).BindToValue(value => MaxKrobles = value);
        context.For(Entity).On(scores => scores.TransferredKrobles).BindToValue(value => TransferredKrobles = value);
    }
}
