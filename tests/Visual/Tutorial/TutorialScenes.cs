/*
 * Shows tutorial screens on top of a room descriptor with the tutorial game mode, which the
 * concrete scenes inherit from TutorialScene. They differ in the view they show and in whether
 * they read Detail, which has to be set before Open because it is read there. VisualScene.All
 * creates them by reflection, so each needs a parameterless constructor and a class name of its
 * own.
 */
using System.Reflection;
using Autofac;
using Client.App;
using Game.Client.UI.Models.Tutorial;
using Game.Client.Vellum.UI.ViewModels.Tutorial;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;
using Game.Common.Fight.Tutorial;
using Visual.App;
using Visual.Lobby;

namespace Visual.Tutorial;

/// <summary>A screen over the scripted first match.</summary>
public abstract class TutorialScene : LobbyScene
{
    /// <summary>
    /// The initializer runs once per scene object, so repeated reads return the same descriptor.
    /// </summary>
    protected override RoomExtendDescriptor Descriptor { get; } = new RoomExtendDescriptor.Meta
    {
        Descriptor = new RoomDescriptor(Guid.Empty, RoomTypeCode.Meta, GameModeIdent.DefaultFor(GameModeCode.Tutorial), 79000),
    };
}

/// <summary>A hint of the tutorial: "rival", "controls" or "grave" as detail, otherwise the first one with the goal.</summary>
public sealed class TutorialHintScene : TutorialScene
{
    /// <summary>
    /// The match is exact and case-sensitive: "Rival", an unknown word or null all end in the last
    /// case, with a goal of 25.
    /// </summary>
    public override void Open(VisualStage stage) => stage.Manager.ShowView<TutorialHintViewModel, TutorialHintModel>()!.Show(Detail switch
    {
        "rival" => new HintShowContainer
        {
            IsUpperHintOnRight = true,
            UpperHintSkinName = "rival_angry",
            UpperHint = "TUTORIAL_HINT_BOT_SPEECH",
            HugeMiddleHint = "TUTORIAL_HINT_TRY_ENEMY_SHOOT",
        },
        "controls" => new HintShowContainer
        {
            UpperHintSkinName = "friend",
            UpperHint = "TUTORIAL_HINT_USE_PERK",
            LeftHint = "TUTORIAL_HINT_STICK_MOVE",
            RightHint = "TUTORIAL_HINT_STICK_TAP_ATTACK",
            PerkHint = "TUTORIAL_HINT_PERK_STICK_TAP",
            MiddleHint = "TUTORIAL_HINT_MOVE_PERK_STICK",
        },
        "grave" => new HintShowContainer
        {
            UpperHintSkinName = "friend",
            UpperHint = "TUTORIAL_HINT_COLLECT_GRAVE_REWARD",
            IsTutorialGoalVisible = true,
            TutorialGoalCount = 5,
        },
        _ => new HintShowContainer { UpperHintSkinName = "friend", UpperHint = "TUTORIAL_HINT_KROBLES", IsTutorialGoalVisible = true, TutorialGoalCount = 25 },
    });
}

/// <summary>A pointer of the tutorial. The detail is its number.</summary>
public sealed class TutorialFingerScene : TutorialScene
{
    /// <summary>
    /// A detail of "2" becomes the FingersTooltips value numbered 2; null or text that is not a
    /// whole number makes TryParse fail and gives MoveTooltip.
    /// </summary>
    public override void Open(VisualStage stage) => stage.Manager.ShowView<TutorialFingerViewModel, TutorialFingerModel>()!.ActiveTooltip =
        int.TryParse(Detail, out var number) ? (FingersTooltips)number : FingersTooltips.MoveTooltip;
}

public sealed class TutorialHudScene : TutorialScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<TutorialHudViewModel, TutorialHudModel>();
}

public sealed class TutorialFinalMessageScene : TutorialScene
{
    public override void Register(ContainerBuilder builder)
    {
        base.Register(builder);
        // The proxy is generated at run time and passes its calls to Nobody. Its static type makes
        // IErrorHandler the registered service, and coming after the base call lets it win over an
        // earlier registration of that service.
        builder.RegisterInstance(DispatchProxy.Create<IErrorHandler, Nobody>());
    }

    public override void Open(VisualStage stage) => stage.Manager.ShowView<TutorialFinalMessageViewModel, TutorialFinalMessageModel>();
}
