using Core.Client.Vellum;
using Engine;
using static Client.Hud.Main.MainHUDViewModel;

namespace Client.Hud.Main;

/// <summary>Shows the object that it is on while all of its parts are to be seen.</summary>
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
