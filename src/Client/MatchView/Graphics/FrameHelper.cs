using Engine;

namespace KrobleView;

/// <summary>Helps to spread long work over several frames. All callers share the time of a frame.</summary>
public static class FrameHelper
{
    // In seconds. Such long frames are acceptable only behind a loading screen.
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
