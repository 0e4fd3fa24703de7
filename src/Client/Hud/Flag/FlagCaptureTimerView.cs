/*
 * Passes values on to the widgets of the flag timer. It holds no state besides the widgets: the
 * controller decides on text, colours and sizes, and reads the shown time back to find out whether
 * an update is needed.
 */
using System.Numerics;
using Core.Client.Vellum;
using Engine;
using Engine.Graphics;
using Engine.Ui;

namespace Client.Hud.Flag;

/// <summary>The timer of a flag match, with the goal and the current bonus for holding the flag.</summary>
public sealed class FlagCaptureTimerView : TankoBase
{
    public Label Time { get; set; } = null!;

    public CanvasGroup TimerCanvasGroup { get; set; } = null!;

    public Transform TimerHolder { get; set; } = null!;

    public RectTransform BackgroundHolder { get; set; } = null!;

    public SceneObject RewardBonusHolder { get; set; } = null!;

    public Label BonusValue { get; set; } = null!;

    public Label MatchGoal { get; set; } = null!;

    /// <summary>
    /// Comes straight from the label, so it has to stay exactly what SetTimerValue wrote; a
    /// decorated text would make the controller redraw on every call.
    /// </summary>
    public string ShowingTime => Time.Text;

    public void SetTimerValue(string time) => Time.Text = time;

    public void SetTimerFontSize(float size) => Time.FontSize = size;

    public void SetTimerColor(Color color) => Time.Color = color;

    public void SetBackgroundDeltaSize(float width, float height) => BackgroundHolder.SizeDelta = new Vector2(width, height);

    /// <summary>
    /// Depth stays at 1, since only width and height are animated.
    /// </summary>
    public void SetTimerLocalScale(float x, float y) => TimerHolder.LocalScale = new Vector3(x, y, 1f);

    public void SetTimerCanvasAlpha(float alpha) => TimerCanvasGroup.Opacity = alpha;

    public void SetRewardVisibility(bool isVisible) => RewardBonusHolder.SetActive(isVisible);

    public void SetBonusValue(string value) => BonusValue.Text = value;

    public void SetMatchGoal(string goal) => MatchGoal.Text = goal;
}
