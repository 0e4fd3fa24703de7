namespace Game.Common.Protocol;

/// <summary>A value that travels as one value of another type.</summary>
public interface IProtoCustomContract<TSelf, TValue>
    where TSelf : IProtoCustomContract<TSelf, TValue>
{
    static abstract TSelf Deserialize(TValue value);

    TValue Serialize();
}
