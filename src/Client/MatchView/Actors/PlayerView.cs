using Game.Client.Fight.Actors;

namespace KrobleView.MatchView;

public sealed partial class PlayerView : View<Player>;
