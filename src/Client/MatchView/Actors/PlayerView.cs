using System.Numerics;
using Game.Client.Fight.Actors;

namespace KrobleView.MatchView;

public sealed partial class PlayerView : View<Player>
{
    protected override void Update()
    {
        if (Model?.CurrentStateToView is { } state)
            Transform.Position = new Vector3(state.Position.ToVellum(), 0f);
    }
}
