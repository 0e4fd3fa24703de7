/*
 * Shows the lobby and, if the detail is a number, first pushes a change of the profile as if a
 * battle had brought that many krobles.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Enums;
using Game.Common.Protocol;
using Lobby.TitleScreen;

namespace Visual.Lobby;

/// <summary>The lobby. The detail is the number of krobles that the last match has brought.</summary>
public class TitleScreenScene : LobbyScene
{
    public override float PictureTime => Detail is null ? 1f : 1.3f;

    public override void Open(VisualStage stage)
    {
        if (int.TryParse(Detail, out var krobles))
            Gain(krobles, UserProfileChangeType.Battle);
        stage.Manager.ShowView<TitleScreenViewModel>();
    }

    /// <summary>
    /// The amount stands only in the difference. The profile comes fresh from CreateProfile and is
    /// not raised by it.
    /// </summary>
    public void Gain(int krobles, UserProfileChangeType reason) => Push(new PlayerMessage.ChangeProfileS2C
    {
        Profile = CreateProfile(),
        ChangeType = reason,
        Diff = new() { ResourcesDiff = new() { [ResourceType.Krobles] = krobles } },
    });
}
