namespace Core.Collections;

public interface IDeepCloneable<out T>
{
    /// <summary>A copy that shares nothing changeable with the original.</summary>
    T DeepClone();
}
