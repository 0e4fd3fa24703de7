using System.Numerics;
using Client.App;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Engine;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Ui;
using Screens.Resources;

namespace Desktop;

/// <summary>The loading screen while the content is compiled. Its own pictures are compiled first.</summary>
internal sealed class DrawingScreen : IDisposable
{
    private readonly Canvas _canvas = Canvas.Create("FirstStart");
    private readonly Transform _screen;
    private readonly GameClient _client;
    private readonly string _assetFolder;
    private InterfacePictures? _pictures;
    private bool _hasText;

    private DrawingScreen(GameClient client, string assetFolder)
    {
        _client = client;
        _assetFolder = assetFolder;
        _screen = client.Get<ScreenResources>().Views.Instantiate("Loading", _canvas.Transform).Transform;
        foreach (var path in new[] { "Cast", "Hint", "Logo", "Progress/Way" })
            Show(path, false);
        _screen.SceneObject.SetActive(true);
    }

    /// <param name="game">The game loop, which runs meanwhile.</param>
    /// <param name="making">The compilation.</param>
    /// <param name="client">Contains the screen, and the texts as soon as they are compiled.</param>
    /// <param name="assetFolder">The folder of the compiled assets.</param>
    /// <param name="getProgress">Returns the progress, from 0 to 1.</param>
    public static void ShowWhile(GameHost game, Task making, GameClient client, string assetFolder, Func<float> getProgress)
    {
        // Usually nothing has changed, and the screen isn't needed.
        if (Task.WaitAny([making], TimeSpan.FromSeconds(0.5)) >= 0)
            return;
        using var screen = new DrawingScreen(client, assetFolder);
        game.Run(() =>
        {
            screen.Update(getProgress());
            return making.IsCompleted;
        });
    }

    public void Dispose()
    {
        _canvas.SceneObject.DestroyNow();
        _pictures?.Dispose();
    }

    private void Update(float progress)
    {
        if (_pictures is null && InterfacePictures.Exist(_assetFolder, InterfacePictures.LoadingScreen))
            ShowPictures();
        if (!_hasText && _client.LoadTexts())
        {
            const string Key = "LOADING_DRAWING";
            var text = _client.Get<ILocalizer>().Localize(Key);
            // Texts of an older version may lack it until the new ones are compiled.
            _hasText = text != Key;
            Get<Label>("Progress/Text").Text = _hasText ? text : "";
        }
        Get<Panel>("Progress/Bar/Fill").FillAmount = progress;
        Get<Label>("Progress/Bar/Text").Text = $"{(int)(progress * 100f)} %";
        var runner = _screen.Find("Progress/Way/Kroble")!.Rect!;
        runner.AnchorMin = runner.AnchorMax = new Vector2(progress, 0.5f);
    }

    private void ShowPictures()
    {
        _pictures = new InterfacePictures(_assetFolder, InterfacePictures.LoadingScreen);
        foreach (var (path, picture) in new[] { ("Picture", "loading"), ("Logo", "logo"), ("Progress/Way/Kroble", "kroble") })
            Get<Image>(path).Sprite = SpriteLibrary.Find(picture);
        foreach (var path in new[] { "Cast", "Logo", "Progress/Way" })
            Show(path, true);
    }

    private void Show(string path, bool isShown) => _screen.Find(path)!.SceneObject.SetActive(isShown);

    private T Get<T>(string path)
        where T : Component => _screen.Find(path)!.SceneObject.GetComponent<T>()!;
}
