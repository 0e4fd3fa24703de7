using Core.Collections;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level;

/// <summary>The start of the match camera, instead of at the player's character.</summary>
[ProtoRecord]
public partial class CameraSpawnConfig : IDeepCloneable<CameraSpawnConfig>
{
    public Vector2 Position;

    public CameraSpawnConfig DeepClone() => new() { Position = Position };
}
