namespace Game.Common.Helpers;

/// <summary>A reader-writer lock that is held for a scope.</summary>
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

    /// <summary>A thread that holds it can't enter it again.</summary>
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

    /// <summary>One thread at a time, beside those that only read. It may then enter <see cref="Write"/>.</summary>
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
