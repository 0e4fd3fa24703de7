using Engine;

namespace Lobby.Purchases;

/// <summary>A part of what is sold, and what it is good for.</summary>
/// <param name="picture">It ends with the line.</param>
public sealed class PurchaseLine(SceneObject? picture, string title, string reason) : ReactiveObject, IDisposable
{
    public SceneObject? StuffTemplateInstance => picture;

    public string Title => title;

    public string Reason => reason;

    public void Dispose()
    {
        if (picture.IsAlive())
            picture.Destroy();
    }
}
