/*
 * Makes sure that the folders for downloaded content exist and hands their paths to later steps.
 * OnStart builds a Result from one root folder, creates the folders and passes the Result to Done.
 * InitStepContent fetches it in Prerequisites, so its subclasses read and write at the paths
 * computed here.
 */
using Engine.Storage;

namespace Client.App;

/// <summary>Creates the folders for downloaded content.</summary>
[InitStepOrder(1, typeof(InitStepSelectServer))]
public sealed class InitStepCheckLocalDirs : InitStepBase
{
    protected override void OnStart()
    {
        try
        {
            var result = new Result(Path.Combine(UserFolder.Path, "content"));
            // CreateDirectory leaves an existing folder and its files alone, so local copies from
            // an earlier run survive.
            foreach (var folder in new[] { result.ContentLocalDir, result.ResourcesLocalDir, result.DefinitionsLocalDir, result.LocaleLocalDir })
                Directory.CreateDirectory(folder);
            Done(result);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Fail(AppExceptionCode.Init_ContentDirCreation, exception);
        }
    }

    /// <summary>
    /// Each path derives from ContentLocalDir: a root of "content" gives "content/defs/data.raw".
    /// Archives are extracted into these folders, so they must contain files with the names used
    /// here.
    /// </summary>
    public sealed record Result(string ContentLocalDir)
    {
        public string DefinitionsLocalDir => Path.Combine(ContentLocalDir, "defs");

        public string ResourcesLocalDir => Path.Combine(ContentLocalDir, "res");

        public string LocaleLocalDir => Path.Combine(ContentLocalDir, "locale");

        public string DefinitionsLocalFilePath => Path.Combine(DefinitionsLocalDir, "data.raw");

        public string LocaleLocalFilePath => Path.Combine(LocaleLocalDir, "LocaleStrings.json");

        public string ResourcesPhysicalFilesLocalPath => Path.Combine(ResourcesLocalDir, "physical_files.json");

        public string ResourcesLogicalFilesLocalPath => Path.Combine(ResourcesLocalDir, "logical_files.json");

        /// <summary>Only for humans to read, if the server's archive contains it. This project's own server leaves it out.</summary>
        public string ResourcesVersionPath => Path.Combine(ResourcesLocalDir, "version.txt");
    }
}
