using Game.Common.Fight.Input;

namespace Game.Server.Fight.Bot;

/// <summary>The sticks of a bot that plays on the authoritative side: it shoots when it says so, as no client does it first.</summary>
public sealed class BotInputController : InputManagerEntity
{
    public override void CalculateInputDTO()
    {
        base.CalculateInputDTO();
        var input = Player!.ProfileCommon!.Input!;
        input.ShootWasMade = input.AttackAxisState.IsAttack();
        input.FrameIdx = Node.Container.CurrentFrameId;
    }
}
