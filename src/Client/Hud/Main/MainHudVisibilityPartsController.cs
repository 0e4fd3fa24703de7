using Core.Client.Vellum;
using Engine;
using static Client.Hud.Main.MainHUDViewModel;

namespace Client.Hud.Main;

/// <summary>Shows its object while all parts of the HUD in <see cref="TargetPart"/> are visible.</summary>
public sealed class MainHudVisibilityPartsController : UITankoBase
{
    public MainHudPartsEnum TargetPart { get; set; }

    [Authored(false)]
    public MainHudPartsEnum FullVisibilityValue
    {
        get;
        set
        {
            field = value;
            SceneObject.SetActive((value & TargetPart) == TargetPart);
        }
    } = MainHudPartsEnum.All;
}
