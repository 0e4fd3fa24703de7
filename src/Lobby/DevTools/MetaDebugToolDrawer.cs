using Game.Client.DevTools;
using Lobby.App;

namespace Lobby.DevTools;

/// <summary>The information window in the lobby.</summary>
public sealed class MetaDebugToolDrawer(DebugToolServices services, MetaRoom room) : BaseDebugToolDrawer<MetaRoom>(services, room);
