using Game.Common.Fight.Actors;

namespace Game.Server.Fight.Actors;

[ServerSyncedEntity(EntityTypeCode.Obstacle)]
public sealed partial class Obstacle : ObstacleCommon;
