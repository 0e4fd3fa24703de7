using System.Runtime.InteropServices;

namespace Engine.Running;

/// <summary>
/// A snapshot of the components of an object and those below it, because hooks may change the tree while they are called. Nested snapshots share one
/// list as a stack, so that nothing is allocated.
/// </summary>
internal readonly struct ComponentBuffer : IDisposable
{
    private static readonly List<Component> Stack = [];

    private readonly int _start;
    private readonly int _end;

    private ComponentBuffer(int start, int end) => (_start, _end) = (start, end);

    public static ComponentBuffer Below(SceneObject root)
    {
        var start = Stack.Count;
        root.CollectComponents(Stack);
        return new ComponentBuffer(start, Stack.Count);
    }

    public Enumerator GetEnumerator() => new(_start, _end);

    public void Dispose() => CollectionsMarshal.SetCount(Stack, _start);

    public struct Enumerator(int start, int end)
    {
        private int _next = start;

        public Component Current { get; private set; } = null!;

        public bool MoveNext()
        {
            if (_next >= end)
                return false;
            Current = Stack[_next++];
            return true;
        }
    }
}
