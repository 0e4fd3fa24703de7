using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Screens.Widgets;

/// <summary>A bar that resizes the rectangle of its filler, so that the filler's corners aren't stretched.</summary>
public class ProgressBarWidget : UITankoBase
{
    private float _fillAmount;

    public RectTransform? Filler { get; set; }

    /// <summary>Whether the bar is filled from the right.</summary>
    public bool Flip { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float FillAmount
    {
        get => _fillAmount;
        set
        {
            _fillAmount = Math.Clamp(value, 0f, 1f);
            UpdateFillAmount();
        }
    }

    protected virtual void UpdateFillAmount()
    {
        if (Filler is null)
            return;
        if (Flip)
            Filler.AnchorMin = Filler.AnchorMin with { X = 1f - _fillAmount };
        else
            Filler.AnchorMax = Filler.AnchorMax with { X = _fillAmount };
    }
}

/// <summary>A bar that grows to its value while an animation clip moves the limit from 0 to 100 percent.</summary>
public sealed class ProgressAnimatableBarWidget : ProgressBarWidget
{
    private const int MaxPercentLimit = 100;

    private int _limit = MaxPercentLimit;

    public int FillAmountAnimationPercentLimit
    {
        get => _limit;
        set
        {
            _limit = Math.Clamp(value, 0, MaxPercentLimit);
            UpdateFillAmount();
        }
    }

    protected override void UpdateFillAmount()
    {
        if (Filler is not null)
            Filler.AnchorMax = Filler.AnchorMax with { X = FillAmount * _limit / MaxPercentLimit };
    }
}

/// <summary>A bar that is filled between two values.</summary>
public sealed class ProgressSubBarWidget : UITankoBase
{
    private float _startFillAmount;
    private float _endFillAmount;

    public RectTransform? Filler { get; set; }

    /// <summary>An offset of the start, for a bar before it with a round end.</summary>
    public float CorrectionFillAmount { get; set; }

    public float StartFillAmount
    {
        get => _startFillAmount;
        set
        {
            _startFillAmount = Math.Clamp(value, 0f, 1f);
            UpdateFillAmount();
        }
    }

    public float EndFillAmount
    {
        get => _endFillAmount;
        set
        {
            _endFillAmount = Math.Clamp(value, 0f, 1f);
            UpdateFillAmount();
        }
    }

    private void UpdateFillAmount()
    {
        if (Filler is null)
            return;
        var start = Math.Clamp(_startFillAmount + CorrectionFillAmount, 0f, 1f);
        Filler.AnchorMin = Filler.AnchorMin with { X = start };
        Filler.AnchorMax = Filler.AnchorMax with { X = Math.Max(start, _endFillAmount) };
    }
}

/// <summary>A bar of cells with dividers between them.</summary>
public sealed class SteppedProgressBarWidget : ProgressBarWidget
{
    private float _cellWidth;
    private int _cellsCount;
    private int _filledCellsCount;

    /// <summary>The parent of the dividers. By default, the bar itself.</summary>
    public RectTransform? DividersRoot { get; set; }

    public SceneObject? DividerTemplate { get; set; }

    public int CellsCount
    {
        get => _cellsCount;
        set
        {
            _cellsCount = value;
            UpdateFillAmountByCells();
            UpdateDividers();
        }
    }

    public int FilledCellsCount
    {
        get => _filledCellsCount;
        set
        {
            _filledCellsCount = value;
            UpdateFillAmountByCells();
        }
    }

    public float CellWidth
    {
        get => _cellWidth;
        set
        {
            _cellWidth = value;
            UpdateDividers();
        }
    }

    public void UpdateFillAmountByCells() => FillAmount = _cellsCount > 0 ? (float)_filledCellsCount / _cellsCount : 0f;

    /// <summary>Adds missing dividers, and hides those that aren't needed.</summary>
    public void UpdateDividers()
    {
        if (DividerTemplate is null || _cellsCount < 2)
            return;
        var root = DividersRoot ??= RectTransform;
        while (root.Transform.Children.Count < _cellsCount - 1)
            DividerTemplate.Instantiate(root.Transform);
        var width = DividerTemplate.Transform.Rect!.Size.X;
        RectTransform.SizeDelta = RectTransform.SizeDelta with { X = _cellWidth * (_cellsCount + 1) - 1.5f * width };
        for (var i = 0; i < root.Transform.Children.Count; i++)
        {
            var divider = root.Transform.Children[i];
            divider.SceneObject.SetActive(i < _cellsCount - 1);
            divider.LocalPosition = divider.LocalPosition with { X = _cellWidth * (i + 1) - root.Size.X / 2f };
        }
    }

    protected override void OnEnable()
    {
        UpdateDividers();
        UpdateFillAmountByCells();
    }

    protected override void OnDisable()
    {
        foreach (var divider in DividersRoot?.Transform.Children ?? [])
            divider.SceneObject.SetActive(false);
    }
}

/// <summary>Shows a count as a number of pictures.</summary>
public sealed class QuestCounterWidget : TankoBase
{
    private int _amount;

    public IReadOnlyList<SceneObject> OrderedQuestIcons { get; set; } = [];

    public int Amount
    {
        get => _amount;
        set => SetAmount(value);
    }

    public void SetAmount(int amount)
    {
        for (var i = 0; i < OrderedQuestIcons.Count; i++)
            OrderedQuestIcons[i].SetActive(i < amount);
        _amount = amount;
    }
}
