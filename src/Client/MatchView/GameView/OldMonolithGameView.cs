namespace KrobleView.MatchView;

/// <summary>The match as a whole in all modes but that of the flag.</summary>
public sealed partial class OldMonolithGameView : GameViewBase;
