using Client.Features;
using Game.Common.Entities.Room;

namespace Client.App;

/// <summary>The last step: lets the server choose the room, which may be a match that the player has been disconnected from.</summary>
[InitStepOrder(3)]
public sealed class InitStepJoinDefaultRoom(IRoomController roomController, IPurchasingContext purchasing) : InitStepBase
{
    protected override void OnStart()
    {
        purchasing.Initialize();
        roomController.RoomJoin(RoomTypeCode.Null);
        Done();
    }
}
