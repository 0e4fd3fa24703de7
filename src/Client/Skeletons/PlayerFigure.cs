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
/// The figure of a player on a screen. Asked for another one, it lets the one before go, also when that is still being made; asked for the
/// same one again, it leaves him as he is.
/// </summary>
public sealed class PlayerFigure(ISkeltaSkeletonManager skeletons, ILogger log, Action<ISkeltaSkeletonBuilderResult> onCreated)
{
    private readonly ICompositeDisposable _request = RxExtensions.CreateCompositeDisposable();
    private PlayerSkeltaSkeletonDescriptor? _descriptor;
    private PlayerDescriptor? _player;

    public ISkeltaSkeletonBuilderResult? Result { get; private set; }

    /// <summary>The figure before stays until the next one has been made.</summary>
    public bool IsKeptUntilNext { get; init; }

    /// <summary>None just takes the figure away.</summary>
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
    /// <summary>What the player has chosen to be known by; none below 0.</summary>
    public static string? GetAvatar(int avatarId) => avatarId < 0 ? null
        : Find($"Avatars-icon_avatar_{avatarId.ToStringInvariant()}") ?? $"Avatars-icon_avatar_{BaseDataFacade.Instance.AvatarsModel.FallbackId.ToStringInvariant()}";

    /// <summary>That of the game for those from nowhere.</summary>
    public static string GetFlag(string? country) =>
        (string.IsNullOrEmpty(country) ? null : Find($"Flag-icon_flag_{country.ToLowerInvariant()}")) ?? "Flag-icon_flag_kroble";

    /// <summary>The plain one for those who have none.</summary>
    public static string GetPedestal(int pedestalId) => $"pedestal_{Math.Max(1, pedestalId % 1000)}";

    /// <summary>Its picture; none for those who have none, or where nobody has drawn it.</summary>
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

    /// <inheritdoc cref="GetPedestal"/>
    public static string GetGrave(int graveId) => Find($"grave_{graveId % 1000}") ?? "grave_1";

    private static string? Find(string name) => SpriteLibrary.Contains(name) ? name : null;
}
