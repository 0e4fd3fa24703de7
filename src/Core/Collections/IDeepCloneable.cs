namespace Core.Collections;

public interface IDeepCloneable<out T>
{
    /// <summary>Returns a copy that shares no mutable state with the original.</summary>
    T DeepClone();
}
