using System.Globalization;
using System.Numerics;
using Engine;
using Engine.Ui;

namespace Screens.Widgets;

/// <summary>
/// Shows a number in the text on its object: "+ CountingNumber Number &lt;- Krobles". After a gain, it counts up and hops at the end, even if the
/// screen was hidden when the number changed. A unit may follow the number.
/// </summary>
public sealed class CountingNumber : Component
{
    private const float CountingTime = 0.6f;
    private const float HoppingTime = 0.2f;
    private const float Hop = 0.15f;
    private const float MinPause = 0.1f;

    // Many languages use a decimal comma.
    private static readonly NumberFormatInfo WithDecimalComma = new() { NumberDecimalSeparator = ",", NumberGroupSeparator = "" };

    private string? _number;
    private NumberFormatInfo _numberFormat = NumberFormatInfo.InvariantInfo;
    private string _format = "0";
    private string _unit = "";
    private double? _value;
    private double _start;
    private bool _isGain;
    private float _time = CountingTime + HoppingTime;
    private float _sinceChange = float.MaxValue;

    /// <summary>Whether to count down as well. The number only hops after a gain.</summary>
    public bool CountsDown { get; set; }

    /// <summary>The number before the screen opened, where counting starts. If null, the first number is shown at once.</summary>
    public string? Before { get; set; }

    /// <summary>The number to show. Other texts are shown unchanged.</summary>
    public string? Number
    {
        get => _number;
        set
        {
            if (_number == value)
                return;
            _number = value;
            _value ??= Parse(Before);
            var next = Parse(value);
            // Counts from the number that is visible now. One that changes in every frame is already animated by its owner, and is shown unchanged.
            _isGain = next > _value;
            (_start, _time) = _isGain || (CountsDown && next < _value)
                ? (GetShown(), _sinceChange is > 0f and < MinPause ? CountingTime : 0f)
                : (next ?? 0, CountingTime + HoppingTime);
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

    private double? Parse(string? text)
    {
        var end = text?.IndexOf(' ', StringComparison.Ordinal) is > 0 and var space ? space : text?.Length ?? 0;
        var number = text.AsSpan(0, end);
        // A comma with less than three digits after it is a decimal comma, not a thousands separator.
        _numberFormat = number.LastIndexOf(',') is >= 0 and var comma && end - comma < 4 ? WithDecimalComma : NumberFormatInfo.InvariantInfo;
        if (!double.TryParse(number, NumberStyles.AllowThousands | NumberStyles.AllowDecimalPoint, _numberFormat, out var value))
            return null;
        var point = number.IndexOf(_numberFormat.NumberDecimalSeparator, StringComparison.Ordinal);
        (_format, _unit) = ($"{(number.Contains(',') ? 'N' : 'F')}{(point < 0 ? 0 : end - point - 1)}", text![end..]);
        return value;
    }

    private double GetShown()
    {
        var progress = Math.Clamp(_time / CountingTime, 0f, 1f);
        return _start + ((_value ?? 0) - _start) * (1f - (1f - progress) * (1f - progress));
    }

    private void Show()
    {
        if (SceneObject.GetComponent<Label>() is { } label)
            label.Text = _time < CountingTime ? GetShown().ToString(_format, _numberFormat) + _unit : _number ?? "";
        var hop = _isGain ? Math.Clamp((_time - CountingTime) / HoppingTime, 0f, 1f) : 0f;
        var scale = 1f + Hop * MathF.Sin(hop * MathF.PI);
        Transform.LocalScale = new Vector3(scale, scale, 1f);
    }
}
