using Game.Common.Fight.Input;

namespace Game.Server.Fight.Bot;

/// <summary>The sticks of a bot on the server. No client fires its weapons first, so every attack counts as a shot.</summary>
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
