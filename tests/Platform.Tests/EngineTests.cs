namespace Platform.Tests;

public sealed class EngineTests : IDisposable
{
    private readonly TestGame _game = new();

    private string Settings => File.ReadAllText(Path.Combine(_game.Engine.Folders.Persistent, "settings.json"));

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Dispose_SavesSettings_WhenHandlerThrows()
    {
        var saved = "";
        _game.Engine.Settings.Set("before", 1);
        new SceneObject().AddComponent<LastWord>();
        Engine.Ended += Fail;
        Assert.Throws<IOException>(_game.Engine.Dispose);
        Engine.Ended -= Fail;

        Assert.Contains("before", saved);
        Assert.Contains("last word", Settings);
        Assert.False(Engine.IsRunning);

        void Fail()
        {
            saved = Settings;
            throw new IOException();
        }
    }

    [Fact]
    public void TemporaryFolders_AreDeletedWithEngine()
    {
        _game.Engine.Dispose();
        var engine = new Engine(new EngineOptions());
        var folder = engine.Folders.Persistent;
        engine.Settings.Set("a", 1);
        Assert.Empty(Directory.GetFileSystemEntries(folder));

        engine.Dispose();
        Assert.False(Directory.Exists(folder));
    }

    private sealed class LastWord : Component
    {
        protected internal override void OnAppQuit() => Engine.Current.Settings.Set("last word", 1);
    }
}
