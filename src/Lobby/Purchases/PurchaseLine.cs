using Engine;

namespace Lobby.Purchases;

/// <summary>A part of a good, with a reason to buy it.</summary>
/// <param name="picture">The picture, which is destroyed with the line.</param>
/// <param name="icon">The icon, if there is no picture.</param>
public sealed class PurchaseLine(SceneObject? picture, string? icon, string title, string reason) : ReactiveObject, IDisposable
{
    public SceneObject? StuffTemplateInstance => picture;

    public bool HasIcon => icon is not null;

    public string? Icon => icon;

    public string Title => title;

    public string Reason => reason;

    public void Dispose()
    {
        if (picture.IsAlive())
            picture.Destroy();
    }
}
