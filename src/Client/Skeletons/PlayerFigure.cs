using Client.Profile;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Engine.Graphics;
using Game.Common.Definitions;
using Microsoft.Extensions.Logging;
using Screens.Formatting;
using Screens.Skeletons;

namespace Client.Skeletons;

/// <summary>
/// Loads the figure of a player for a screen. Showing another player releases the previous figure, even if it is still loading. Showing the same
/// player again does nothing.
/// </summary>
public sealed class PlayerFigure(ISkeltaSkeletonManager skeletons, ILogger log, Action<ISkeltaSkeletonBuilderResult> onCreated)
{
    private readonly ICompositeDisposable _request = RxExtensions.CreateCompositeDisposable();
    private PlayerSkeltaSkeletonDescriptor? _descriptor;
    private PlayerDescriptor? _player;

    public ISkeltaSkeletonBuilderResult? Result { get; private set; }

    /// <summary>Whether the previous figure stays until the next one has been loaded.</summary>
    public bool IsKeptUntilNext { get; init; }

    /// <summary>Shows the figure of a player, or none for null.</summary>
    public void Show(PlayerDescriptor? player)
    {
        if (player is not null && player.IsEquals(_player))
            return;
        _player = player;
        _request.Clear();
        if (_descriptor is not null)
            skeletons.Release(_descriptor);
        _descriptor = null;
        if (!IsKeptUntilNext || player is null)
        {
            Result?.Dispose();
            Result = null;
        }
        if (player is null)
            return;
        _descriptor = PlayerSkeltaSkeletonDescriptor.FromDescription(player, SkeltaSkeletonType.Front, isForUI: true);
        skeletons.Create(_descriptor, skeletons.GetNotifier(_request)
            .OnSuccess((ISkeltaSkeletonBuilderResult result) =>
            {
                Result?.Dispose();
                Result = result;
                onCreated(result);
            })
            .OnFail(() => log.Error("Unable to create skelta")));
    }
}

public static class PlayerPictures
{
    /// <summary>Returns the name of an avatar's sprite, or null for negative ids.</summary>
    public static string? GetAvatar(int avatarId) => avatarId < 0 ? null
        : Find($"Avatars-icon_avatar_{avatarId.ToStringInvariant()}")
            ?? $"Avatars-icon_avatar_{BaseDataFacade.Instance.AvatarsModel.FallbackId.ToStringInvariant()}";

    /// <summary>Returns the name of the sprite for a country's flag, or for the game's own flag if there is none.</summary>
    public static string GetFlag(string? country) =>
        (string.IsNullOrEmpty(country) ? null : Find($"Flag-icon_flag_{country.ToLowerInvariant()}")) ?? "Flag-icon_flag_kroble";

    /// <summary>Returns the name of a pedestal's sprite, or of the plain pedestal for players who have none.</summary>
    public static string GetPedestal(int pedestalId) => $"pedestal_{Math.Max(1, pedestalId % 1000)}";

    /// <summary>Returns the name of a pedestal's sprite, or null if the player has none or the sprite is missing.</summary>
    public static string? FindPedestal(int pedestalId, ILogger log)
    {
        if (pedestalId == 0)
            return null;
        var name = $"pedestal_{pedestalId % 1000}";
        var picture = Find(name);
        if (picture is null)
            log.Error($"Sprite was not found: {name}");
        return picture;
    }

    /// <summary>Returns the name of a grave's sprite, or of the plain grave if there is none.</summary>
    public static string GetGrave(int graveId) => Find($"grave_{graveId % 1000}") ?? "grave_1";

    private static string? Find(string name) => SpriteLibrary.Contains(name) ? name : null;
}
