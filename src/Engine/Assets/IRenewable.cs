namespace Engine.Assets;

/// <summary>An asset that can be replaced while it is in use, so that developers see their changes immediately.</summary>
internal interface IRenewable
{
    /// <param name="newer">The asset from the changed file, which nothing else uses.</param>
    void Renew(object newer);
}
