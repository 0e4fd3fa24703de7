using Game.Common.Entities.Badges;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Input;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Common.Fight.PredictionDependent.State;
using Game.Common.Fight.SignalParameters;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Common.Fight.StatsTracker;
using Game.Common.Fight.StatusEffectsSystem;
using Game.Common.Fight.Tutorial;
using Game.Common.Fight.WeaponSystem;
using Game.Common.Protocol.SyncOptimizations;
using ClientFight = Game.Client.Fight;
using ServerFight = Game.Server.Fight;

namespace Game.Common.Fight.Generated;

// The records of changes and signals, one for each type of value.

[ProtoSubtype(NetEventTypeCode.FcSyncedKinematicsPvDto)]
public sealed partial class FcSyncedKinematicsPvDto : FieldChangedNetEventDto<SyncedKinematicsPv>;

[ProtoSubtype(NetEventTypeCode.FcTimeSpanDto)]
public sealed partial class FcTimeSpanDto : FieldChangedNetEventDto<TimeSpan>;

[ProtoSubtype(NetEventTypeCode.FcBooleanDto)]
public sealed partial class FcBooleanDto : FieldChangedNetEventDto<bool>;

[ProtoSubtype(NetEventTypeCode.FcByteDto)]
public sealed partial class FcByteDto : FieldChangedNetEventDto<byte>;

[ProtoSubtype(NetEventTypeCode.FcSByteDto)]
public sealed partial class FcSByteDto : FieldChangedNetEventDto<sbyte>;

[ProtoSubtype(NetEventTypeCode.FcInt32Dto)]
public sealed partial class FcInt32Dto : FieldChangedNetEventDto<int>;

[ProtoSubtype(NetEventTypeCode.FcUInt32Dto)]
public sealed partial class FcUInt32Dto : FieldChangedNetEventDto<uint>;

[ProtoSubtype(NetEventTypeCode.FcInt64Dto)]
public sealed partial class FcInt64Dto : FieldChangedNetEventDto<long>;

[ProtoSubtype(NetEventTypeCode.FcUInt64Dto)]
public sealed partial class FcUInt64Dto : FieldChangedNetEventDto<ulong>;

[ProtoSubtype(NetEventTypeCode.FcSingleDto)]
public sealed partial class FcSingleDto : FieldChangedNetEventDto<float>;

[ProtoSubtype(NetEventTypeCode.FcDoubleDto)]
public sealed partial class FcDoubleDto : FieldChangedNetEventDto<double>;

[ProtoSubtype(NetEventTypeCode.FcStringDto)]
public sealed partial class FcStringDto : FieldChangedNetEventDto<string?>;

[ProtoSubtype(NetEventTypeCode.FcVector2Dto)]
public sealed partial class FcVector2Dto : FieldChangedNetEventDto<Vector2>;

[ProtoSubtype(NetEventTypeCode.FcRectDto)]
public sealed partial class FcRectDto : FieldChangedNetEventDto<Rect>;

[ProtoSubtype(NetEventTypeCode.FcEnemySettingsInfoDto)]
public sealed partial class FcEnemySettingsInfoDto : FieldChangedNetEventDto<EnemySettingsInfo>;

[ProtoSubtype(NetEventTypeCode.FcEnemyTrapDescriptorDto)]
public sealed partial class FcEnemyTrapDescriptorDto : FieldChangedNetEventDto<EnemyTrapDescriptor?>;

[ProtoSubtype(NetEventTypeCode.FcPlayerGameStateDto)]
public sealed partial class FcPlayerGameStateDto : FieldChangedNetEventDto<PlayerGameState>;

[ProtoSubtype(NetEventTypeCode.FcEnemyStateDto)]
public sealed partial class FcEnemyStateDto : FieldChangedNetEventDto<EnemyState>;

[ProtoSubtype(NetEventTypeCode.FcMatchStateDto)]
public sealed partial class FcMatchStateDto : FieldChangedNetEventDto<MatchState>;

[ProtoSubtype(NetEventTypeCode.FcProfileStateDto)]
public sealed partial class FcProfileStateDto : FieldChangedNetEventDto<ProfileState>;

[ProtoSubtype(NetEventTypeCode.FcCapabilitiesDto)]
public sealed partial class FcCapabilitiesDto : FieldChangedNetEventDto<Capabilities>;

[ProtoSubtype(NetEventTypeCode.FcInputAxisStateDto)]
public sealed partial class FcInputAxisStateDto : FieldChangedNetEventDto<InputAxisState>;

[ProtoSubtype(NetEventTypeCode.FcActiveAttackAxisDto)]
public sealed partial class FcActiveAttackAxisDto : FieldChangedNetEventDto<ActiveAttackAxis>;

[ProtoSubtype(NetEventTypeCode.FcWeaponServerStatesDto)]
public sealed partial class FcWeaponServerStatesDto : FieldChangedNetEventDto<WeaponServerStates>;

[ProtoSubtype(NetEventTypeCode.FcUserBadgesFlagsDto)]
public sealed partial class FcUserBadgesFlagsDto : FieldChangedNetEventDto<UserBadgesFlags>;

// References are sent as node ids. The type parameters are the server's and the client's class.

[ProtoSubtype(NetEventTypeCode.FcActivatorBaseDto)]
public sealed partial class FcActivatorBaseDto
    : ReferenceChangedNetEventDto<ServerFight.Actors.Activatables.Activator.ActivatorBase, ClientFight.Actors.Activatables.Activator.ActivatorBase>;

[ProtoSubtype(NetEventTypeCode.FcBattleProfileDto)]
public sealed partial class FcBattleProfileDto : ReferenceChangedNetEventDto<ServerFight.BattleProfile, ClientFight.BattleProfile>;

[ProtoSubtype(NetEventTypeCode.FcPlayerTeamDto)]
public sealed partial class FcPlayerTeamDto : ReferenceChangedNetEventDto<ServerFight.PlayerTeam, ClientFight.PlayerTeam>;

[ProtoSubtype(NetEventTypeCode.FcPlayerScoresDto)]
public sealed partial class FcPlayerScoresDto : ReferenceChangedNetEventDto<ServerFight.PlayerScores, ClientFight.PlayerScores>;

[ProtoSubtype(NetEventTypeCode.FcPlayerDto)]
public sealed partial class FcPlayerDto : ReferenceChangedNetEventDto<ServerFight.Actors.Player, ClientFight.Actors.Player>;

[ProtoSubtype(NetEventTypeCode.FcGameModeBaseDto)]
public sealed partial class FcGameModeBaseDto : ReferenceChangedNetEventDto<ServerFight.GameModes.GameModeBase, ClientFight.GameModes.GameModeBase>;

[ProtoSubtype(NetEventTypeCode.FcCollectorDto)]
public sealed partial class FcCollectorDto
    : ReferenceChangedNetEventDto<ServerFight.Actors.InteractiveObjects.Collector, ClientFight.Actors.InteractiveObjects.Collector>;

[ProtoSubtype(NetEventTypeCode.FcGraveDto)]
public sealed partial class FcGraveDto : ReferenceChangedNetEventDto<ServerFight.Actors.InteractiveObjects.Grave, ClientFight.Actors.InteractiveObjects.Grave>;

[ProtoSubtype(NetEventTypeCode.FcEnemyDto)]
public sealed partial class FcEnemyDto : ReferenceChangedNetEventDto<ServerFight.Actors.Enemies.Enemy, ClientFight.Actors.Enemies.Enemy>;

[ProtoSubtype(NetEventTypeCode.FcKrobleReceiverGravePipeDto)]
public sealed partial class FcKrobleReceiverGravePipeDto
    : ReferenceChangedNetEventDto<ServerFight.Pipes.KrobleReceiverGravePipe, ClientFight.Pipes.KrobleReceiverGravePipe>;

[ProtoSubtype(NetEventTypeCode.FcSenderToReceiverKroblePipeDto)]
public sealed partial class FcSenderToReceiverKroblePipeDto
    : ReferenceChangedNetEventDto<ServerFight.Pipes.SenderToReceiverKroblePipe, ClientFight.Pipes.SenderToReceiverKroblePipe>;

[ProtoSubtype(NetEventTypeCode.FcRageModelDto)]
public sealed partial class FcRageModelDto : ReferenceChangedNetEventDto<ServerFight.RageSystem.RageModel, ClientFight.RageSystem.RageModel>;

[ProtoSubtype(NetEventTypeCode.FcStatusEffectHolderDto)]
public sealed partial class FcStatusEffectHolderDto
    : ReferenceChangedNetEventDto<ServerFight.StatusEffectsSystem.StatusEffectHolder, ClientFight.StatusEffectsSystem.StatusEffectHolder>;

[ProtoSubtype(NetEventTypeCode.FcBaseScenarioStepDto)]
public sealed partial class FcBaseScenarioStepDto
    : ReferenceChangedNetEventDto<ClientFight.Tutorial.Server.ScenarioSteps.BaseScenarioStep, ClientFight.Tutorial.Client.ScenarioSteps.BaseScenarioStep>;

[ProtoSubtype(NetEventTypeCode.FcIKroblesReceiverDto)]
public sealed partial class FcIKroblesReceiverDto : ReferenceChangedNetEventDto<ServerFight.Pipes.IKroblesReceiver, ClientFight.Actors.IKroblesReceiver>;

[ProtoSubtype(NetEventTypeCode.FcIKroblesSenderDto)]
public sealed partial class FcIKroblesSenderDto : ReferenceChangedNetEventDto<ServerFight.Pipes.IKroblesSender, ClientFight.Actors.IKroblesSender>;

[ProtoSubtype(NetEventTypeCode.FcBaseServerWeaponDto)]
public sealed partial class FcBaseServerWeaponDto : ReferenceChangedNetEventDto<BaseServerWeapon, ZaridoroWeaponModel>;

[ProtoSubtype(NetEventTypeCode.FcPlayerCommonDto)]
public sealed partial class FcPlayerCommonDto : ReferenceChangedNetEventDto<PlayerCommon, PlayerCommon>;

[ProtoSubtype(NetEventTypeCode.FcIPlayerDto)]
public sealed partial class FcIPlayerDto : ReferenceChangedNetEventDto<IPlayer, IPlayer>;

[ProtoSubtype(NetEventTypeCode.FcProfileDataDto)]
public sealed partial class FcProfileDataDto : ReferenceChangedNetEventDto<ProfileData, ProfileData>;

[ProtoSubtype(NetEventTypeCode.FcInputDTODto)]
public sealed partial class FcInputDTODto : ReferenceChangedNetEventDto<InputDTO, InputDTO>;

[ProtoSubtype(NetEventTypeCode.FcActorDto)]
public sealed partial class FcActorDto : ReferenceChangedNetEventDto<Actor, Actor>;

[ProtoSubtype(NetEventTypeCode.FcPlayerStateDto)]
public sealed partial class FcPlayerStateDto : ReferenceChangedNetEventDto<PlayerState, PlayerState>;

[ProtoSubtype(NetEventTypeCode.FcStatusEffectHolderBaseDto)]
public sealed partial class FcStatusEffectHolderBaseDto : ReferenceChangedNetEventDto<StatusEffectHolderBase, StatusEffectHolderBase>;

[ProtoSubtype(NetEventTypeCode.SignalWeaponUsedParametersDto)]
public sealed partial class SignalWeaponUsedParametersDto : SignalNetEventDto<WeaponUsedParameters?>;

[ProtoSubtype(NetEventTypeCode.SignalApplyPerkParametersDto)]
public sealed partial class SignalApplyPerkParametersDto : SignalNetEventDto<ApplyPerkParameters?>;

[ProtoSubtype(NetEventTypeCode.SignalActivityRewardParametersDto)]
public sealed partial class SignalActivityRewardParametersDto : SignalNetEventDto<ActivityRewardParameters?>;

[ProtoSubtype(NetEventTypeCode.SignalVector2Dto)]
public sealed partial class SignalVector2Dto : SignalNetEventDto<Vector2>;

[ProtoSubtype(NetEventTypeCode.SignalBooleanDto)]
public sealed partial class SignalBooleanDto : SignalNetEventDto<bool>;

[ProtoSubtype(NetEventTypeCode.SignalListGameEntityStatDto)]
public sealed partial class SignalListGameEntityStatDto : SignalNetEventDto<List<GameEntityStat?>?>;

[ProtoSubtype(NetEventTypeCode.SignalScenarioStepStateDto)]
public sealed partial class SignalScenarioStepStateDto : SignalNetEventDto<ScenarioStepState>;

[ProtoSubtype(NetEventTypeCode.SignalGameViewEventTutorialStepsDto)]
public sealed partial class SignalGameViewEventTutorialStepsDto : SignalNetEventDto<GameViewEventTutorialSteps>;

[ProtoSubtype(NetEventTypeCode.SignalSeveralSettingsContainerDto)]
public sealed partial class SignalSeveralSettingsContainerDto : SignalNetEventDto<SeveralSettingsContainer?>;

[ProtoSubtype(NetEventTypeCode.SignalSeveralAnimationToHideDto)]
public sealed partial class SignalSeveralAnimationToHideDto : SignalNetEventDto<SeveralAnimationToHide?>;

[ProtoSubtype(NetEventTypeCode.SignalTutorialIntroDto)]
public sealed partial class SignalTutorialIntroDto : SignalNetEventDto<TutorialIntro?>;

[ProtoSubtype(NetEventTypeCode.SignalFingersTooltipsDto)]
public sealed partial class SignalFingersTooltipsDto : SignalNetEventDto<FingersTooltips>;

[ProtoSubtype(NetEventTypeCode.SignalHintShowContainerDto)]
public sealed partial class SignalHintShowContainerDto : SignalNetEventDto<HintShowContainer?>;

[ProtoSubtype(NetEventTypeCode.SignalInt32Dto)]
public sealed partial class SignalInt32Dto : SignalNetEventDto<int>;

[ProtoSubtype(NetEventTypeCode.SignalTutorialBoolBoolParametersDto)]
public sealed partial class SignalTutorialBoolBoolParametersDto : SignalNetEventDto<TutorialBoolBoolParameters?>;

[ProtoSubtype(NetEventTypeCode.SignalPerksCooldownChangedParametersDto)]
public sealed partial class SignalPerksCooldownChangedParametersDto : SignalNetEventDto<PerksCooldownChangedParameters?>;

[ProtoSubtype(NetEventTypeCode.SignalPickupTypeDto)]
public sealed partial class SignalPickupTypeDto : SignalNetEventDto<PickupType>;
