using Game.Common.Fight.Actors;

namespace Game.Client.Fight.Actors;

/// <summary>An obstacle in the client's own physics, so that the predicted player stops at it without waiting for the server.</summary>
[ClientSyncedEntity(EntityTypeCode.Obstacle)]
public sealed partial class Obstacle : ObstacleCommon;
