using Client.Features;
using Game.Common.Entities.Room;

namespace Client.App;

/// <summary>The last step. The server knows where the player belongs, be it in a match that he has lost sight of.</summary>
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
