using System.ComponentModel;
using System.Numerics;
using Client.Profile;
using Client.Skeletons;
using Client.Themes;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Engine.Graphics;
using Microsoft.Extensions.Logging;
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

/// <summary>Loads one player's figure at a time, and lets go of it when it ends.</summary>
/// <param name="skeletons">Makes it.</param>
/// <param name="show">Gets the figure when it is there, and none when it goes.</param>
/// <param name="log">Hears what couldn't be made.</param>
internal sealed class PlayerFigure(ISkeltaSkeletonManager skeletons, Action<ISkeltaSkeletonBuilderResult?> show, ILogger log) : IDisposable
{
    private const int PedestalsInRow = 1000;

    private readonly ICompositeDisposable _loading = RxExtensions.CreateCompositeDisposable();
    private ISkeltaSkeletonBuilderResult? _figure;

    /// <returns>The picture; none for 0, or where nobody has drawn it.</returns>
    public static string? FindPedestal(int pedestalId, ILogger log)
    {
        if (pedestalId == 0)
            return null;
        var name = $"pedestal_{pedestalId % PedestalsInRow}";
        if (SpriteLibrary.Contains(name))
            return name;
        log.Error($"Sprite was not found: {name}");
        return null;
    }

    public void Show(PlayerDescriptor? descriptor)
    {
        Unload();
        if (descriptor is null)
            return;
        skeletons.Create(
            PlayerSkeltaSkeletonDescriptor.FromDescription(descriptor, SkeltaSkeletonType.Front, isForUI: true),
            skeletons.GetNotifier(_loading)
                .OnFail(() => log.Error("Unable to create skelta"))
                .OnSuccess((ISkeltaSkeletonBuilderResult figure) => show(_figure = figure)));
    }

    public void Dispose()
    {
        Unload();
        _loading.Dispose();
    }

    private void Unload()
    {
        _loading.Clear();
        if (_figure is not { } figure)
            return;
        _figure = null;
        show(null);
        skeletons.Release(figure.Descriptor);
        figure.Dispose();
    }
}
