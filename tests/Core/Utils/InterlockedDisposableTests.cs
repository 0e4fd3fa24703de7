/*
 * Races four Dispose calls on each of 1000 new objects and checks that OnDispose ran once; the
 * repetition gives a rare overlap more chances to occur.
 */
using Core.Utils;

namespace Core.Tests.Utils;

public class InterlockedDisposableTests
{
    [Fact]
    public void IsDisposedOnceByManyThreads()
    {
        for (var i = 0; i < 1000; i++)
        {
            var resource = new Resource();
            Parallel.For(0, 4, _ => resource.Dispose());
            Assert.Equal(1, resource.Disposals);
            Assert.True(resource.IsDisposed);
        }
    }

    private sealed class Resource : InterlockedDisposable
    {
        private int _disposals;

        public int Disposals => _disposals;

        /// <summary>
        /// Counted atomically, so that two overlapping runs couldn't be recorded as one.
        /// </summary>
        protected override void OnDispose(bool disposing) => Interlocked.Increment(ref _disposals);
    }
}
