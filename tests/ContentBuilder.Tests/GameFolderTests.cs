namespace ContentBuilder.Tests;

public sealed class GameFolderTests : IDisposable
{
    private static readonly DateTime s_time = new(2000, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    private readonly string _game = Directory.CreateTempSubdirectory("game").FullName;

    public void Dispose() => Directory.Delete(_game, recursive: true);

    /// <summary>The file keeps its size and time, but names another class, so only the code behind it differs.</summary>
    [Theory]
    [InlineData("Icons.atlas/a.draw", "Icons", "Linked")]
    [InlineData("Man.assetbundle/a.figure", "Clips", "Man")]
    [InlineData("A.assetbundle/a.model", "A")]
    [InlineData("A.assetbundle/a.sound", "A")]
    [InlineData("A.assetbundle/a.formations", "A")]
    [InlineData("A.assetbundle/a.stories", "A")]
    [InlineData("A.assetbundle/a.guides", "A")]
    [InlineData("A.assetbundle/a.txt")]
    public void ChangedDrawingCode_ChangesFingerprintOfDependentBundles(string file, params string[] bundles)
    {
        Write("Icons.atlas/a.draw", "");
        Write("Linked.atlas/b.link", "../Icons.atlas/a.draw");
        Write("Man.assetbundle/a.figure", "");
        Write("Clips.assetbundle/b.clips", """[{ "model": 7, "figure": "../Man.assetbundle/a.figure" }]""");

        Write(file, "Logo");
        var before = GameFolder.Scan(_game);
        Write(file, "Puff");
        var after = GameFolder.Scan(_game);

        Assert.Equal(bundles, before.Zip(after).Where(static pair => pair.First.Fingerprint != pair.Second.Fingerprint)
            .Select(static pair => Path.GetFileNameWithoutExtension(pair.First.Path)));
    }

    [Theory]
    [InlineData("a.txt.link")]
    [InlineData("b.txt.link")]
    public void LinkThatLeadsBackToItself_IsReported(string target)
    {
        Write("A.assetbundle/a.txt.link", target);
        Write("A.assetbundle/b.txt.link", "a.txt.link");

        Assert.EndsWith("a.txt.link: this link leads back to itself", Record.Exception(() => GameFolder.Scan(_game))!.Message);
    }

    /// <summary>Players run what update servers send, so it must not be possible to change it on the way.</summary>
    [Theory]
    [InlineData("https://vorhal.example/{0}", true)]
    [InlineData("http://127.0.0.1:8080/{0}", true)]
    [InlineData("http://192.168.1.20/{0}", true)]
    [InlineData("http://[fd00::1]/{0}", true)]
    [InlineData("", true)]
    [InlineData("http://vorhal.example/{0}", false)]
    [InlineData("http://172.32.0.1/{0}", false)]
    [InlineData("http://[2001:db8::1]/{0}", false)]
    [InlineData("http://127.0.0.1:8080/{0}", true, "127.0.0.1|10.0.0.1")]
    [InlineData("http://127.0.0.1:8080/{0}", false, "127.0.0.1|vorhal.example")]
    public void UpdateServers_MustUseHttps_OnTheInternet(string address, bool isAllowed, string domains = "")
    {
        Write("UrlList_Android.txt", $$"""{ "configFileUrl": "https://vorhal.example", "updateUrl": "{{address}}", "useBackup": "{{domains}}" }""");
        var file = Assert.Single(GameFolder.Scan(_game));

        var error = Record.Exception(() => file.CreateContent());

        Assert.Equal(isAllowed, error == null);
    }

    private void Write(string path, string text)
    {
        var file = new FileInfo(Path.Combine(_game, path));
        file.Directory!.Create();
        File.WriteAllText(file.FullName, text);
        file.LastWriteTimeUtc = s_time;
    }
}
