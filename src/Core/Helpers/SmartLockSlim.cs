namespace Game.Common.Helpers;

/// <summary>A reader-writer lock that is released at the end of a <c>using</c> scope.</summary>
/// <example><code>
/// using (_lock.UpgradeableRead())
/// {
///     if (_names.TryGetValue(type, out var name))
///         return name;
///     using (_lock.Write())
///         return _names[type] = MakeName(type);
/// }
/// </code></example>
public readonly struct SmartLockSlim(ReaderWriterLockSlim? @lock) : IDisposable
{
    private readonly ReaderWriterLockSlim _lock = @lock ?? new ReaderWriterLockSlim();

    /// <summary>Creates a non-recursive lock: a thread that holds it can't enter it again, except after <see cref="UpgradeableRead"/>.</summary>
    public SmartLockSlim()
        : this(null)
    {
    }

    public enum LockType
    {
        Read = 0,
        UpgradeableRead = 1,
        Write = 2,
    }

    public Locker Read() => new(_lock, LockType.Read);

    /// <summary>Enters read mode with the right to enter <see cref="Write"/> later. One thread at a time can do so, beside other readers.</summary>
    public Locker UpgradeableRead() => new(_lock, LockType.UpgradeableRead);

    public Locker Write() => new(_lock, LockType.Write);

    public void Dispose() => _lock.Dispose();

    /// <summary>Leaves the lock when the scope ends, on the thread that entered it.</summary>
    public readonly ref struct Locker
    {
        private readonly ReaderWriterLockSlim _lock;
        private readonly LockType _type;

        internal Locker(ReaderWriterLockSlim @lock, LockType type)
        {
            (_lock, _type) = (@lock, type);
            switch (type)
            {
                case LockType.Read:
                    @lock.EnterReadLock();
                    break;
                case LockType.UpgradeableRead:
                    @lock.EnterUpgradeableReadLock();
                    break;
                default:
                    @lock.EnterWriteLock();
                    break;
            }
        }

        public void Dispose()
        {
            switch (_type)
            {
                case LockType.Read:
                    _lock.ExitReadLock();
                    break;
                case LockType.UpgradeableRead:
                    _lock.ExitUpgradeableReadLock();
                    break;
                default:
                    _lock.ExitWriteLock();
                    break;
            }
        }
    }
}
