using Core.Collections;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level;

/// <summary>Where the match camera starts, in place of the player's character.</summary>
[ProtoRecord]
public partial class CameraSpawnConfig : IDeepCloneable<CameraSpawnConfig>
{
    public Vector2 Position;

    public CameraSpawnConfig DeepClone() => new() { Position = Position };
}
