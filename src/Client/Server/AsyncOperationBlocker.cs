using Core.Client.Utilities;
using Core.Coroutines;
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Client.Server;

/// <summary>The operations that the player may have to wait for.</summary>
public enum AsyncOperationBlockerCode
{
    AdvertisingManagerLoadingRewardedVideo = 1,
    GameServerAPIBlockingRequest = 2,
    RateUsDelay = 3,
}

/// <summary>Counts the operations that the player waits for. If that takes too long without a break, the connection is closed.</summary>
public interface IAsyncOperationBlocker : IReactiveObject<IAsyncOperationBlocker>, IService
{
    /// <summary>The number of different kinds of running operations.</summary>
    int BlockCount { get; }

    int GetBlockCount(AsyncOperationBlockerCode code);

    void IncrementBlockCount(AsyncOperationBlockerCode code);

    void DecrementBlockCount(AsyncOperationBlockerCode code);

    /// <summary>Counts an operation until the result is disposed. After a reset, disposing it has no effect on newer operations.</summary>
    IDisposable Block(AsyncOperationBlockerCode code);

    /// <summary>Removes all operations of one kind.</summary>
    void Free(AsyncOperationBlockerCode code);

    /// <summary>Sets whether the operations may take any amount of time.</summary>
    void SetInfinity(bool isInfinity);

    void ResetBlockTimeStart();
}

public sealed class AsyncOperationBlocker(IGameStateMachine gameStateMachine, ICoroutineManager coroutineManager, ILogger log, TimeProvider? time = null)
    : ReactiveObject<IAsyncOperationBlocker>, IAsyncOperationBlocker
{
    // A bit longer than the timeout of a request, which should expire first.
    private static readonly TimeSpan BlockTimeInterval = TimeSpan.FromSeconds(20.5);

    private readonly SortedDictionary<AsyncOperationBlockerCode, int> _currentBlocks = [];
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private readonly TimeProvider _time = time ?? TimeProvider.System;
    private int _blockCount;
    private int _resets;
    private bool _blocked;
    private bool _isInfinity;
    private long _blockTimeStart;

    public int BlockCount => _blockCount;

    public int GetBlockCount(AsyncOperationBlockerCode code) => _currentBlocks.GetValueOrDefault(code);

    public void IncrementBlockCount(AsyncOperationBlockerCode code)
    {
        _currentBlocks[code] = GetBlockCount(code) + 1;
        Update();
    }

    public void DecrementBlockCount(AsyncOperationBlockerCode code)
    {
        var count = GetBlockCount(code);
        if (count <= 0)
        {
            log.Warn($"Trying to decrement block count for {code} but it doesn't exist or count = 0 {count}");
            return;
        }
        _currentBlocks[code] = count - 1;
        Update();
    }

    public IDisposable Block(AsyncOperationBlockerCode code)
    {
        IncrementBlockCount(code);
        return new Wait(this, code, _resets);
    }

    public void Free(AsyncOperationBlockerCode code)
    {
        _currentBlocks.Remove(code);
        Update();
    }

    public void SetInfinity(bool isInfinity) => _isInfinity = isInfinity;

    public void ResetBlockTimeStart() => _blockTimeStart = _time.GetTimestamp();

    public void Reset() => Dispose();

    /// <summary>Doesn't notify the subscribers of the count, because they are reset as well.</summary>
    public void Dispose()
    {
        _currentBlocks.Clear();
        _resets++;
        _blocked = false;
        _isInfinity = false;
        _blockCount = 0;
        coroutineManager.KillCoroutines(_coroutineTag);
    }

    public override string ToString() =>
        $"AsyncOperationBlocker: {string.Join(';', _currentBlocks.Select(static entry => $"{entry.Key} {entry.Value}"))}";

    private void Update()
    {
        SetField(ref _blockCount, _currentBlocks.Count(static entry => entry.Value > 0), nameof(BlockCount));
        var blocked = BlockCount > 0;
        if (blocked == _blocked)
            return;
        _blocked = blocked;
        coroutineManager.KillCoroutines(_coroutineTag);
        if (!blocked)
            return;
        ResetBlockTimeStart();
        coroutineManager.RunCoroutine(Watch(), _coroutineTag);
    }

    private IEnumerator<YieldData> Watch()
    {
        while (true)
        {
            if (!_isInfinity && _time.GetElapsedTime(_blockTimeStart) > BlockTimeInterval)
            {
                gameStateMachine.SetDisconnectState(DisconnectCodes.REQUEST_TIMEOUT_ERROR);
                yield break;
            }
            yield return 1f;
        }
    }

    private sealed class Wait(AsyncOperationBlocker blocker, AsyncOperationBlockerCode code, int resets) : IDisposable
    {
        public void Dispose()
        {
            if (blocker._resets == resets)
                blocker.DecrementBlockCount(code);
        }
    }
}
