using GameEngine;

namespace AppCode.Tests.core.Objects;

public class PerRunTests
{
    private readonly List<string> _ends = [];

    [Fact]
    public void Restart_EndsAllButSurvivors_NewestFirst()
    {
        using var game = new TestGame();
        var loader = new PerRun<string>(() => "loader", _ends.Add) { SurvivesRestart = true };
        var map = new PerRun<string>(() => "map", _ends.Add);
        var fog = new PerRun<string>(() => "fog", fog => throw new InvalidOperationException(fog + map.Value));
        var unused = new PerRun<string>(() => "unused", _ends.Add);
        Assert.Same(loader.Value, loader.Value);
        Assert.NotNull(map.Value + fog.Value);

        PerRun.EndAll(isRestart: true);

        Assert.Equal(["map"], _ends);
        Assert.Contains(game.Messages, static message => message.Text.Contains("fogmap"));
        Assert.Null(map.ValueOrNull);
        Assert.Null(fog.ValueOrNull);
        Assert.NotNull(loader.ValueOrNull);
        Assert.Null(unused.ValueOrNull);

        Assert.Equal("map", map.Value);
        game.Dispose();
        Assert.Equal(["map", "map", "loader"], _ends);
    }

    [Fact]
    public void End_MadeAnewByAnother_EndsToo()
    {
        using var game = new TestGame();
        var texts = new PerRun<string>(() => "texts", _ends.Add);
        var army = new PerRun<string>(() => "army", army => _ends.Add(army + texts.Value));
        _ = army.Value;

        army.End();
        army.End();
        Assert.Equal(["armytexts"], _ends);

        PerRun.EndAll(isRestart: true);
        Assert.Equal(["armytexts", "texts"], _ends);
    }
}
