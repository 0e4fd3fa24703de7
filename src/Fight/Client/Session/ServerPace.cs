using Game.Common.Definitions.Models;

namespace Game.Client.Fight;

/// <summary>
/// Knows how old the server's word is, and where everything has got meanwhile. Word comes with the ticks; what is lost on its way comes late,
/// and all that follows with it.
/// </summary>
public sealed partial class ServerPace : Entity, ISingleton
{
    // Two seconds: a line that is later than that all the time has become longer.
    private const int Window = 20;

    // Seconds. The longer nothing is heard, the less is sure: all slow down.
    private const float Trust = 0.8f;

    // Targets also turn and stop. More makes them overshoot, and with less many a shot is seen to hit that doesn't.
    private const float LeadShare = 0.5f;

    private const int LongestAnswer = 5;

    private readonly float _tickTime = GlobalConfiguration.Shared.TickSeconds;
    private int _heard;
    private int _steps;
    private int _leastLate;
    private int _leastAnswer;

    /// <summary>The number of ticks that the server has told.</summary>
    public int Tick { get; private set; }

    /// <summary>How many more it should have told by now.</summary>
    public int LateTicks { get; private set; }

    /// <summary>Seconds since the last step of this side.</summary>
    public float SinceStep { get; private set; }

    /// <summary>How many seconds ahead targets are seen, so that a shot meets them where they will be when the server hears of it.</summary>
    public float Lead { get; private set; }

    /// <summary>For how many seconds everything has gone on as the server said, and how fast it still does, as a share.</summary>
    public (float Seconds, float Share) Progress
    {
        get
        {
            var age = SinceStep + LateTicks * _tickTime;
            if (age <= _tickTime)
                return (age, 1f);
            var share = MathF.Exp((_tickTime - age) / Trust);
            return (_tickTime + Trust * (1f - share), share);
        }
    }

    /// <summary>Both sides step at the same moments of their clocks.</summary>
    public void SetTime(long nowMs) => SinceStep = nowMs % GlobalConfiguration.Shared.TickDurationMs / 1000f;

    public void Hear() => (Tick, _heard) = (Tick + 1, _heard + 1);

    /// <summary>A step has been made here.</summary>
    /// <param name="answeredFrame">The last one of which the server has said that it knows it.</param>
    public void Pass(int answeredFrame)
    {
        LateTicks = Math.Max(0, LateTicks + 1 - _heard);
        _heard = 0;
        // The next step is the first that can know.
        var answer = Math.Clamp(Node.Container.CurrentFrameId - answeredFrame - LateTicks - 1, 0, LongestAnswer);
        (_leastLate, _leastAnswer) = _steps == 0 ? (LateTicks, answer) : (Math.Min(_leastLate, LateTicks), Math.Min(_leastAnswer, answer));
        if (++_steps < Window)
            return;
        LateTicks -= _leastLate;
        Lead = _leastAnswer * _tickTime * LeadShare;
        _steps = 0;
    }
}
