namespace Game.Common.Fight.WeaponSystem;

/// <summary>The clip of a main weapon. Each attack uses a cell, and the cells recover one after another.</summary>
public sealed class WeaponClipController(int cellCount, int cellRecoverTicks, int cellSuspendTicks)
{
    private int _fullCellsCount = cellCount;
    private int _recoverTicksPassed;
    private bool _isRecoverStarted;
    private int _suspendTicksLeft;

    public int CellCount { get; } = cellCount;

    /// <summary>The number of full cells plus the recovered part of the next one, before the last update.</summary>
    public float FilledCellsCount { get; private set; }

    public void Update()
    {
        FilledCellsCount = _fullCellsCount + Mathf.Clamp01(_recoverTicksPassed / (float)Math.Max(1, cellRecoverTicks));
        if (!_isRecoverStarted)
            return;
        if (_suspendTicksLeft >= 1)
        {
            _suspendTicksLeft--;
            return;
        }
        // Not an equality: without a recovery time, a cell is full at once.
        if (++_recoverTicksPassed < cellRecoverTicks)
            return;
        _fullCellsCount++;
        _recoverTicksPassed = 0;
        _isRecoverStarted = _fullCellsCount < CellCount;
    }

    /// <summary>Uses a cell, if there is one. A cell that is recovering keeps its progress, but pauses again.</summary>
    public bool UseCell()
    {
        if (_fullCellsCount < 1)
            return false;
        _suspendTicksLeft = cellSuspendTicks;
        _fullCellsCount--;
        if (!_isRecoverStarted)
            StartCellRecovering();
        return true;
    }

    public void StartCellRecovering() => (_recoverTicksPassed, _isRecoverStarted) = (0, true);

    public void StopCellRecovering() => (_recoverTicksPassed, _isRecoverStarted) = (0, false);

    /// <summary>Fills the clip.</summary>
    public void Reset()
    {
        StopCellRecovering();
        _suspendTicksLeft = 0;
        _fullCellsCount = CellCount;
    }
}
