namespace Game.Common.Protocol;

/// <summary>A value that is sent as a value of another type. Its constructor converts it back.</summary>
public interface IProtoCustomContract<out T>
{
    T Serialize();
}
