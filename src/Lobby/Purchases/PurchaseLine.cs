using Engine;

namespace Lobby.Purchases;

/// <summary>A part of what is sold, and what it is good for.</summary>
/// <param name="picture">It ends with the line.</param>
/// <param name="icon">Where there is no picture of the thing itself.</param>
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
