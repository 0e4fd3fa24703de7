using Engine;

namespace KrobleView;

/// <summary>Lets work that can wait be spread over frames; all who ask in one frame share its time.</summary>
public static class FrameHelper
{
    // Seconds. Loading shows a bar, which may stutter.
    private const float MaxFrameTime = 0.5f;

    private static int _currentFrameId = -1;
    private static float _frameStart;

    public static bool IsFrameTooHeavy()
    {
        if (Time.Frame != _currentFrameId)
        {
            (_currentFrameId, _frameStart) = (Time.Frame, Time.SinceStart);
            return false;
        }
        return Time.SinceStart - _frameStart >= MaxFrameTime;
    }
}
