/*
 * Carries tutorial signal values in plain records, whose fields are public so that they are sent.
 */
namespace Game.Common.Fight.SignalParameters;

[ProtoRecord]
public sealed partial class TutorialBoolBoolParameters
{
    public bool Item1;
    public bool Item2;
}

[ProtoRecord]
public sealed partial class PerksCooldownChangedParameters
{
    public int PerkCooldown;
    public bool ResetCooldown;
}
