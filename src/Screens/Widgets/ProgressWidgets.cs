using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Screens.Widgets;

/// <summary>A bar whose filler grows with its rectangle, so that its corners stay as they are drawn.</summary>
public class ProgressBarWidget : UITankoBase
{
    private float _fillAmount;

    public RectTransform? Filler { get; set; }

    /// <summary>From the right.</summary>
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

/// <summary>Clips move its limit from 0 to 100, and it grows to where it belongs.</summary>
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

/// <summary>Fills what lies between two values.</summary>
public sealed class ProgressSubBarWidget : UITankoBase
{
    private float _startFillAmount;
    private float _endFillAmount;

    public RectTransform? Filler { get; set; }

    /// <summary>Moves its beginning, where the bar before it has a round end.</summary>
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

/// <summary>A bar of cells with marks between them.</summary>
public sealed class SteppedProgressBarWidget : ProgressBarWidget
{
    private float _cellWidth;
    private int _cellsCount;
    private int _filledCellsCount;

    /// <summary>The bar itself unless it is set.</summary>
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

    /// <summary>Marks that are not needed now are kept for later.</summary>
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

/// <summary>Shows a count as so many pictures.</summary>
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
