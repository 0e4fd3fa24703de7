/*
 * Runs a small InitStepContent subclass against a temporary folder and checks when it keeps the
 * local copy, when it downloads, and which error it ends with. The test class plays both the
 * download manager and the provider of earlier step results, so its fields decide what the server
 * offers. Downloads answer before the call returns, which lets a test inspect the step right after
 * Start. The version and the content folder of the local copy are kept in preferences, apart from
 * the file itself.
 */
using System.Text;
using Client.App;
using Core.Rx.IoC;
using Core.Utils;
using Engine.Storage;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Resources;
using Screens.Storage;

namespace Client.Tests.App;

/// <summary>Tests the steps that load a file of the server. Here it is a text that must begin with "good".</summary>
public sealed class ContentStepTests : IDownloadManager, IInitStepResultProvider, IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    private readonly FakePreferences _preferences = new();
    private readonly List<string> _downloads = [];
    /// <summary>
    /// What the server answers. Null makes the download fail.
    /// </summary>
    private string? _served;
    /// <summary>
    /// If empty, the configuration uses the content delivery network, otherwise the remote mode
    /// with this folder.
    /// </summary>
    private string _contentDir = "";
    /// <summary>
    /// The version that the server announces. A local copy is current if the stored version equals
    /// it.
    /// </summary>
    private int _version = 7;

    private string File => Path.Combine(_folder, "text.txt");

    [Theory]
    // A current file isn't downloaded again, and an outdated one isn't used.
    [InlineData("good 7", 7, "", "", null)]
    [InlineData("good 6", 6, "", "good 7", "good 7")]
    [InlineData(null, 0, "", "good 7", "good 7")]
    [InlineData("damaged", 7, "", "good 7", "good 7")]
    // A different content folder of the server may have another text with the same version.
    [InlineData("good 7", 7, "new", "good too", "good too")]
    [InlineData("good 7", 7, "Old", "", null)]
    public void AFileIsDownloadedIfTheLocalCopyIsOutdatedOrInvalid(string? copy, int version, string contentDir, string served, string? stored)
    {
        if (copy is not null)
            System.IO.File.WriteAllText(File, copy);
        // Describes the copy as a previous start would have left it. The stored folder is "old",
        // which matches "Old" in the last case despite the capital letter, so nothing is
        // downloaded there.
        _preferences.SetInt("TextVersion", version);
        _preferences.SetString("ContentDir", "old");
        (_served, _contentDir) = (served, contentDir);
        var step = new TextStep(this);
        step.Start(this);
        Assert.Equal(InitStepBase.StateCode.Done, step.State);
        // A null in stored means that no download is expected. For the folder "new", the address
        // also carries cd=new, and so the copy is replaced although its version is already 7.
        Assert.Equal(stored is null ? [] : [contentDir.Length > 0 ? "http://server/texts?cd=new&v=7" : "http://server/texts?v=7"], _downloads);
        Assert.Equal(stored ?? copy, System.IO.File.ReadAllText(File));
        // The version ends at 7 in all cases, whether it was already there or was saved after the
        // download.
        Assert.Equal(7, _preferences.GetInt("TextVersion"));
    }

    [Theory]
    [InlineData(null, AppExceptionCode.Locale_DownloadDynamicFailed)]
    [InlineData("damaged", AppExceptionCode.Locale_LoadDynamicFailed)]
    [InlineData("good, but odd", AppExceptionCode.Locale_LoadDynamicFailed)]
    public void AFileThatCannotBeLoadedEndsTheStartUp(string? served, AppExceptionCode code)
    {
        _served = served;
        var step = new TextStep(this);
        step.Start(this);
        Assert.Equal(code, step.Error?.Code);
        // One request, so neither a failed download nor an unusable file is tried again within the
        // step.
        Assert.Single(_downloads);
        // The version must not be saved for a file that failed, or the next start would take it
        // for current.
        Assert.Equal(0, _preferences.GetInt("TextVersion"));
    }

    /// <summary>Both instances share the local copy, and check it each time they connect again.</summary>
    [Fact]
    public void InstancesWithDifferentServersNeverUseEachOthersFiles()
    {
        // Both instances use one preferences file as well as one text file.
        var path = Path.Combine(_folder, "preferences.json");
        using var first = new Preferences(path);
        Play(first, 7);
        using var second = new Preferences(path);
        foreach (var (game, version) in new[] { (second, 8), (first, 7), (second, 8), (second, 8) })
        {
            Play(game, version);
            Assert.Equal($"good {version}", System.IO.File.ReadAllText(File));
        }
        // The first instance downloads 7, then the loop downloads 8, 7 and 8. The last round finds
        // version 8 in place and downloads nothing, which makes four.
        Assert.Equal(4, _downloads.Count);

        void Play(Preferences game, int version)
        {
            (_served, _version) = ($"good {version}", version);
            new TextStep(this, new VellumLocalPlayerPrefs(game)).Start(this);
            // Writes the version to disk, where the other instance can notice that the shared copy
            // has changed.
            game.Save();
        }
    }

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    IBinaryNotifier IDownloadManager.GetNotifier(ICompositeDisposable compositeDisposable) =>
        new BinaryNotifierPool(new BinaryNotifierFactory(static () => new BinaryNotifier(NullLogger.Instance))).GetNotifier(compositeDisposable);

    /// <summary>
    /// The step has no timeout and is expected to use the shorter overload, so a call to this one
    /// is an error.
    /// </summary>
    void IDownloadManager.DownloadFile(
        string url, IBinaryNotifier notifier, int retryCount, int timeout, params (string? Name, object? Value)[]? parameters) =>
        throw new NotSupportedException();

    /// <summary>
    /// Records the full address first, so failed downloads are counted too, and then notifies at
    /// once.
    /// </summary>
    void IDownloadManager.DownloadFile(string url, IBinaryNotifier notifier, params (string? Name, object? Value)[]? parameters)
    {
        _downloads.Add(url.MakeQueryUrl(parameters));
        if (_served is null)
            notifier.Fail();
        else
            notifier.Success(Encoding.UTF8.GetBytes(_served));
    }

    /// <summary>
    /// Knows two results, the configuration and the local folder. A request for any other type
    /// fails in the cast.
    /// </summary>
    TResult IInitStepResultProvider.GetResult<TStep, TResult>() => (TResult)(typeof(TResult) == typeof(ContentRuntimeConfig)
        ? new ContentRuntimeConfig(
            _contentDir.Length > 0 ? ResourceSystemMode.Remote : ResourceSystemMode.ContentDeliveryNetwork, "http://server/", _contentDir, 1, 2, _version)
        : (object)new InitStepCheckLocalDirs.Result(_folder));

    private sealed class TextStep(ContentStepTests test, ILocalPlayerPrefs? preferences = null) : InitStepContent(preferences ?? test._preferences, test)
    {
        protected override string VersionKey => "TextVersion";

        protected override string Address => "texts";

        protected override string VersionParameter => "v";

        protected override int? Timeout => null;

        protected override AppExceptionCode DownloadFailed => AppExceptionCode.Locale_DownloadDynamicFailed;

        protected override AppExceptionCode InitializationFailed => AppExceptionCode.Locale_LoadDynamicFailed;

        protected override int GetVersion(ContentRuntimeConfig config) => config.LocaleVersion;

        /// <summary>
        /// Null is a valid result here, and a bad text is signalled by the exception. For an old
        /// copy that leads to a download, for a fresh one to InitializationFailed.
        /// </summary>
        protected override object? Load(ContentRuntimeConfig config) =>
            System.IO.File.ReadAllText(test.File).StartsWith("good", StringComparison.Ordinal) ? null : throw new InvalidDataException();

        /// <summary>
        /// Throws on a comma, so "good, but odd" fails while being stored although Load would
        /// accept its beginning.
        /// </summary>
        protected override bool Store(byte[] data)
        {
            if (data.Contains((byte)','))
                throw new ArgumentException("on purpose");
            System.IO.File.WriteAllBytes(test.File, data);
            return true;
        }
    }
}
