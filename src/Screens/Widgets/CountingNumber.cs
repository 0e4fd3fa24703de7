using System.Globalization;
using System.Numerics;
using Engine;
using Engine.Ui;

namespace Screens.Widgets;

/// <summary>
/// Writes a number into the text beside it: "+ CountingNumber Number &lt;- Krobles". One that has grown counts up and hops when it is
/// there, also on a screen that was away meanwhile.
/// </summary>
public sealed class CountingNumber : Component
{
    private const float CountingTime = 0.6f;
    private const float HoppingTime = 0.2f;
    private const float Hop = 0.15f;
    private const float Steady = 0.1f;

    private string? _number;
    private int? _value;
    private int _start;
    private bool _isGain;
    private float _time = CountingTime + HoppingTime;
    private float _sinceChange = float.MaxValue;

    /// <summary>Also counts what is spent. It hops for gains only.</summary>
    public bool CountsDown { get; set; }

    /// <summary>Other texts are shown as they are.</summary>
    public string? Number
    {
        get => _number;
        set
        {
            if (_number == value)
                return;
            _number = value;
            int? next = int.TryParse(value, NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out var parsed) ? parsed : null;
            // From where it is seen to be, if it is still on its way. Who changes it in every frame counts himself.
            _isGain = next > _value;
            (_start, _time) = _isGain || (CountsDown && next < _value) ? (GetShown(), _sinceChange is > 0f and < Steady ? CountingTime : 0f) : (parsed, CountingTime + HoppingTime);
            _sinceChange = 0f;
            _value = next;
            Show();
        }
    }

    protected override void Update()
    {
        _sinceChange += Time.UnscaledDeltaTime;
        if (_time >= CountingTime + HoppingTime)
            return;
        _time += Time.UnscaledDeltaTime;
        Show();
    }

    private int GetShown()
    {
        var part = Math.Clamp(_time / CountingTime, 0f, 1f);
        return _start + (int)(((_value ?? 0) - _start) * (double)(1f - (1f - part) * (1f - part)));
    }

    private void Show()
    {
        if (SceneObject.GetComponent<Label>() is { } label)
            label.Text = _time < CountingTime ? GetShown().ToString(_number!.Contains(',') ? "N0" : "0", CultureInfo.InvariantCulture) : _number ?? "";
        var hop = _isGain ? Math.Clamp((_time - CountingTime) / HoppingTime, 0f, 1f) : 0f;
        var scale = 1f + Hop * MathF.Sin(hop * MathF.PI);
        Transform.LocalScale = new Vector3(scale, scale, 1f);
    }
}
