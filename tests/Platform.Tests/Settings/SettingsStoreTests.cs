namespace Platform.Tests.Settings;

public sealed class SettingsStoreTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("settings").FullName;

    private string File => Path.Combine(_folder, "settings.json");

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void Values_ArePersisted()
    {
        using (var store = Open())
        {
            store.Set("volume", 7);
            store.Set("name", "城");
            Assert.False(store.Has("other"));
        }

        using var next = Open();
        Assert.Equal((7, "城", 3, "none"),
            (next.GetInt("volume"), next.GetString("name"), next.GetInt("name", 3), next.GetString("volume", "none")));
    }

    /// <summary>If changes were only written at the end, a crash would lose them.</summary>
    [Fact]
    public void Changes_AreWrittenInBackground()
    {
        using var store = Open();
        store.Set("a", 1);
        Assert.True(SpinWait.SpinUntil(() => System.IO.File.Exists(File), 20_000));
    }

    [Fact]
    public void InvalidEntries_AreSkipped_AndOthersKept()
    {
        System.IO.File.WriteAllText(File, """
            {
              // A comment.
              "on": true, "off": false, "part": 1.5, "large": 1e10, "none": null, "list": [1], "realm": "mine",
            }
            """);
        using var terminal = new StringWriter();
        GameConsole.Output = terminal;
        using (var store = Open())
            store.Set("new", 1);
        GameConsole.Output = null;

        using var next = Open();
        Assert.Equal((1, 0, "mine", 1), (next.GetInt("on", 7), next.GetInt("off", 7), next.GetString("realm"), next.GetInt("new")));
        foreach (var invalid in new[] { "part", "large", "none", "list" })
        {
            Assert.False(next.Has(invalid));
            Assert.Contains(invalid, terminal.ToString());
        }

        Assert.Contains("[1]", System.IO.File.ReadAllText(File + ".damaged"));
    }

    [Theory]
    [InlineData(@"a\ud83db", "a\uFFFDb")]
    [InlineData(@"\uDE00\ud83d\ude00", "\uFFFD😀")]
    [InlineData(@"\\ud83d \\\ud83d", @"\ud83d \�")]
    public void UnpairedSurrogate_IsReplaced(string written, string read)
    {
        System.IO.File.WriteAllText(File, $$"""{ "name": "{{written}}", "{{written}}": 1 }""");
        using var store = Open();
        Assert.Equal((read, 1), (store.GetString("name"), store.GetInt(read)));
    }

    [Fact]
    public void DamagedFiles_AreBackedUp_AndReportedWithLine()
    {
        using var terminal = new StringWriter();
        GameConsole.Output = terminal;
        foreach (var text in new[] { "{\n half", "[]" })
        {
            System.IO.File.WriteAllText(File, text);
            using var store = Open();
            Assert.True(store.WasDamaged);
            store.Set("a", 1);
        }

        GameConsole.Output = null;
        Assert.Contains("line 2: ", terminal.ToString());
        Assert.Equal("{\n half", System.IO.File.ReadAllText(File + ".damaged"));
        Assert.Equal("[]", System.IO.File.ReadAllText(File + ".damaged2"));
        using var next = Open();
        Assert.Equal((1, false), (next.GetInt("a"), next.WasDamaged));
    }

    [Fact]
    public void FailedWrite_KeepsOldFile_AndIsRetried()
    {
        using (var store = Open())
            store.Set("a", 1);

        // Writing the new file fails, since there is a folder with its name.
        Directory.CreateDirectory(File + ".new");
        GameConsole.Output = null;
        using var next = Open();
        next.Set("a", 2);
        next.Dispose();
        Assert.True(next.HasSaveFailed);
        using (var old = Open())
            Assert.Equal(1, old.GetInt("a"));

        Directory.Delete(File + ".new");
        next.Dispose();
        Assert.False(next.HasSaveFailed);
        using var last = Open();
        Assert.Equal(2, last.GetInt("a"));
    }

    private SettingsStore Open() => new(File, TimeProvider.System);
}
