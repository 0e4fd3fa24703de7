using Game.Client.Fight;
using Game.Common.Fight;
using Game.Common.Fight.PvpCore;

namespace Fight.Tests;

/// <summary>A client session that applies what a test passes to it, and sends nothing.</summary>
internal sealed class TestClientSession(ZariDoro core) : ClientGameSessionBase(core, new NetEventDtoConverter(), new EntityDtoConverter())
{
    public override void OnUpdate(int frameId)
    {
        Core.Dispatcher.ClearOldEvents();
        Core.Dispatcher.CleanSubscriptions();
    }
}
