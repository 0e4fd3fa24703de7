using Game.Common.Fight.Actors;

namespace Game.Client.Fight.Actors;

/// <summary>Stops the own player before the server does.</summary>
[ClientSyncedEntity(EntityTypeCode.Obstacle)]
public sealed partial class Obstacle : ObstacleCommon;
