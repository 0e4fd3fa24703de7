using Client.Hud.Sticks;
using Core.Client.UI;
using KrobleView;
using Numerics = System.Numerics;
using Vector2 = Game.Common.Base.Vector2;

namespace Client.Hud.Main;

/// <summary>A sign at the edge of the screen that leads to a hidden target, or an arrow over a visible one.</summary>
public sealed partial class MarkerSign(ILocalizer localizer) : ReactiveObject<MarkerSign>
{
    private const float QuietOpacity = 0.85f;

    /// <summary>With a smaller offset to one side, the arrow would keep switching between the ends of the sign.</summary>
    private const float MinSideOffset = 0.2f;

    private Numerics.Vector2 _targetDirection;
    private MatchHintType? _type;

    [Observable] public partial bool IsVisible { get; private set; }

    [Observable] public partial string MarkerGroupId { get; private set; } = "";

    [Observable] public partial string MarkerName { get; private set; } = "";

    /// <summary>The number of the step that the sign stands for, such as "1" for finding enemies. Empty for signs without an order.</summary>
    [Observable] public partial string Step { get; private set; } = "";

    [Observable] public partial bool HasStep { get; private set; }

    [Observable] public partial float Opacity { get; private set; } = 1f;

    [Observable] public partial IMatchCursor? Cursor { get; set; }

    [Observable] public partial bool IsSeen { get; private set; }

    [Observable] public partial SeenThing SeenThing { get; private set; }

    [Observable] public partial Numerics.Vector2 MarkerNormalizedPosition { get; private set; }

    /// <summary>Whether the arrow is at the left end of the sign.</summary>
    [Observable] public partial bool IsTipLeft { get; private set; }

    /// <summary>The rotation of the arrow, whose picture points down, in degrees.</summary>
    [Observable] public partial Numerics.Vector3 MarkerEulerAngles { get; private set; }

    public void PointTo(MatchHintType type, Vector2 distance, bool isVisible, bool hasSteps)
    {
        Step = hasSteps ? GetStep(type) : "";
        HasStep = Step.Length > 0;
        if (type != _type)
        {
            _type = type;
            MarkerGroupId = $"{type}Root";
            MarkerName = localizer.Localize(GetName(type));
        }
        _targetDirection = distance.normalized.ToVellum();
        IsVisible = isVisible;
    }

    /// <param name="thing">The target, or null if it isn't visible.</param>
    public void FloatOver(SeenThing? thing)
    {
        SeenThing = thing ?? SeenThing;
        IsSeen = thing is not null;
    }

    /// <param name="isNext">Whether this is the next step; other signs are more transparent.</param>
    public void SetNext(bool isNext) => Opacity = isNext ? 1f : QuietOpacity;

    /// <param name="share">The share of the remaining rotation.</param>
    public void Turn(float share)
    {
        var position = MarkerNormalizedPosition + share * (_targetDirection - MarkerNormalizedPosition);
        (MarkerNormalizedPosition, MarkerEulerAngles) = (position, MainHUDMarkersSubViewModel.FindAngles(position));
        ChooseTip();
    }

    /// <summary>Takes over the position and the visibility of the marker.</summary>
    public void Show(MainHUDMarkersSubViewModel marker)
    {
        ArgumentNullException.ThrowIfNull(marker);
        IsVisible = marker.IsVisible;
        MarkerNormalizedPosition = marker.MarkerNormalizedPosition;
        MarkerEulerAngles = marker.MarkerEulerAngles;
        ChooseTip();
    }

    private void ChooseTip()
    {
        if (Math.Abs(MarkerNormalizedPosition.X) > MinSideOffset)
            IsTipLeft = MarkerNormalizedPosition.X < 0f;
    }

    private static string GetStep(MatchHintType type) => type switch
    {
        MatchHintType.Toy => "1",
        MatchHintType.LamaBase => "3",
        MatchHintType.Collector or MatchHintType.HotSpot or MatchHintType.Lama or MatchHintType.Train => "2",
        _ => "",
    };

    private static string GetName(MatchHintType type) => type switch
    {
        MatchHintType.Leader => "MAIN_HUD_MARKER_LEADER",
        MatchHintType.Collector => "MAIN_HUD_MARKER_COLLECTOR",
        MatchHintType.LamaBase => "MAIN_HUD_MARKER_LAMA_BASE",
        MatchHintType.Lama => "MAIN_HUD_MARKER_LAMA",
        MatchHintType.Flag => "MAIN_HUD_MARKER_FLAG",
        MatchHintType.FlagBox => "MAIN_HUD_MARKER_FLAG_BOX",
        MatchHintType.HotSpot => "MAIN_HUD_MARKER_HOT_SPOT",
        MatchHintType.Train => "MAIN_HUD_MARKER_TRAIN",
        _ => "MAIN_HUD_MARKER_TOY",
    };
}
