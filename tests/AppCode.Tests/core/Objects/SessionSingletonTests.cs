using GameEngine;

namespace AppCode.Tests.core.Objects;

public class SessionSingletonTests
{
    private readonly List<string> _ended = [];

    [Fact]
    public void Restart_EndsNonSurvivingInstances_NewestFirst()
    {
        using var game = new TestGame();
        var loader = new SessionSingleton<string>(() => "loader", _ended.Add) { SurvivesRestart = true };
        var map = new SessionSingleton<string>(() => "map", _ended.Add);
        var fog = new SessionSingleton<string>(() => "fog", fog => throw new InvalidOperationException(fog + map.Value));
        var unused = new SessionSingleton<string>(() => "unused", _ended.Add);
        Assert.Same(loader.Value, loader.Value);
        Assert.NotNull(map.Value + fog.Value);

        SessionSingleton.EndAll(isRestart: true);

        Assert.Equal(["map"], _ended);
        Assert.Contains(game.Messages, static message => message.Text.Contains("fogmap"));
        Assert.Null(map.ValueOrNull);
        Assert.Null(fog.ValueOrNull);
        Assert.NotNull(loader.ValueOrNull);
        Assert.Null(unused.ValueOrNull);

        Assert.Equal("map", map.Value);
        game.Dispose();
        Assert.Equal(["map", "map", "loader"], _ended);
    }

    [Fact]
    public void InstanceCreatedDuringEnd_IsEndedToo()
    {
        using var game = new TestGame();
        var texts = new SessionSingleton<string>(() => "texts", _ended.Add);
        var army = new SessionSingleton<string>(() => "army", army => _ended.Add(army + texts.Value));
        _ = army.Value;

        army.End();
        army.End();
        Assert.Equal(["armytexts"], _ended);

        SessionSingleton.EndAll(isRestart: true);
        Assert.Equal(["armytexts", "texts"], _ended);
    }
}
