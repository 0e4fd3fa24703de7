using Game.Client.DevTools;
using Lobby.App;

namespace Lobby.DevTools;

/// <summary>The debug overlay of the lobby.</summary>
public sealed class MetaDebugToolDrawer(DebugToolServices services, MetaRoom room) : BaseDebugToolDrawer<MetaRoom>(services, room);
