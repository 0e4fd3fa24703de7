using System.ComponentModel;
using System.Numerics;
using Client.Themes;
using Screens.Skeletons;

namespace Client.Results;

/// <summary>A player on a pedestal, for views.</summary>
public interface IStandingPlayer : INotifyPropertyChanged
{
    ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; }

    string PlayerAnimationName { get; }

    /// <summary>The name of the pedestal's picture.</summary>
    string? PedestalImageTexture { get; }
}

/// <summary>A member of a team, for views.</summary>
public interface ITeamPlayer : IStandingPlayer
{
    string Name { get; }

    ITextEffectTheme? PlayerNameTheme { get; }

    string LevelValue { get; }

    bool IsCurrent { get; }

    /// <summary>Winners are shown larger.</summary>
    Vector3 Scale { get; }

    string ReputationValue { get; }

    bool IsReputationGroupEnable { get; }
}
