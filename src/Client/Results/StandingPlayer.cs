using System.ComponentModel;
using System.Numerics;
using Client.Themes;
using Screens.Skeletons;

namespace Client.Results;

/// <summary>For views that show a player on his pedestal.</summary>
public interface IStandingPlayer : INotifyPropertyChanged
{
    ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; }

    string PlayerAnimationName { get; }

    /// <summary>The name of a picture.</summary>
    string? PedestalImageTexture { get; }
}

/// <summary>For views that show members of a team.</summary>
public interface ITeamPlayer : IStandingPlayer
{
    string Name { get; }

    ITextEffectTheme? PlayerNameTheme { get; }

    string LevelValue { get; }

    bool IsCurrent { get; }

    /// <summary>Winners stand larger.</summary>
    Vector3 Scale { get; }

    string ReputationValue { get; }

    bool IsReputationGroupEnable { get; }
}
