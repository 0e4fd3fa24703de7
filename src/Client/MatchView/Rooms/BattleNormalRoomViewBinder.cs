using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Common.Entities;
using KrobleView.MatchView.InteractiveObjects;

namespace Game.Client.Vellum.Fight.Room;

public sealed partial class BattleNormalRoomViewBinder : EntityViewBinderBase
{
    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        BindEntityView<Magnet, MagnetView>(context);
        BindEntityView<Wall, WallView>(context);
    }
}
