global using Game.Common.Definitions.Enums;
global using Game.Common.Definitions.Models.GameModes;
global using Game.Common.Entities.Quest;
