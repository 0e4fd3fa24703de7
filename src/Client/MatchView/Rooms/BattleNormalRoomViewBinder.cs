namespace Game.Client.Vellum.Fight.Room;

public sealed partial class BattleNormalRoomViewBinder : EntityViewBinderBase;
