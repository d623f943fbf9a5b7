using System.Diagnostics;

namespace Bench.mapscene;

/// <summary>
/// Frame times of the game, as a multiple of a bare frame, which only shows a full-screen texture. So the results are also valid on
/// machines without a GPU.
/// </summary>
internal static class FrameBenchmarks
{
    /// <summary>Time for windows to open and for the map to load. Slow machines also turn off antialiasing meanwhile.</summary>
    private static readonly TimeSpan s_settlingTime = TimeSpan.FromSeconds(4);

    public static void Run()
    {
        using var game = new PlayedGame();
        Report(game, "the idle map", 12);

        PlayedGame.RunScript("""
            local forces = GameEngine.CharaSLG.CharaSLGForceMgr.Instance
            local cities = require 'GridScene/MapCities'
            local home = GameEngine.SceneNS.HexCoordinates.RCToWorld(cities.HOME_ROW, cities.HOME_COLUMN)
            for i = 0, 99 do
              local army = forces:AddForce(5000 + i, 10001, i % 2, 1, false, true, false, true)
              army:setPos(home + Vector3(i % 10 * 8.5 - 38, 0, math.floor(i / 10) * 5 - 20), Vector3(0, 0, -1))
            end
            """);
        Report(game, "100 armies", 16);
        PlayedGame.RunScript("for i = 0, 99 do GameEngine.CharaSLG.CharaSLGForceMgr.Instance:RemoveForce(5000 + i) end");

        PlayedGame.RunScript("UIManager.Open(require 'UI/CityView')");
        Report(game, "a window over the map", 8);
        PlayedGame.RunScript("UIManager.Close(require 'UI/CityView')");

        game.Resize(1920, 1080);
        Report(game, "the map at 1920 x 1080", 12);
        game.Resize(1280, 720);

        PlayedGame.RunScript("UIManager.Open(require 'UI/OverviewMapView')");
        Report(game, "the overview map", 12);
    }

    private static void Report(PlayedGame game, string name, double goal)
    {
        var start = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(start) < s_settlingTime)
            game.Engine.RunFrame();

        var graphics = game.Engine.Graphics;
        var texture = new Texture2D(1024, 1024);
        var (bare, frame) = (double.PositiveInfinity, double.PositiveInfinity);

        // The frames alternate and the fastest ones count, since other load on the machine comes and goes.
        for (var i = 0; i < 5; i++)
        {
            bare = Math.Min(bare, Measure.Nanoseconds(() =>
            {
                graphics.Copy(texture, graphics.BackBuffer);
                graphics.Device.CopyToWindow(graphics.BackBuffer, graphics.BackBuffer.Width, graphics.BackBuffer.Height);
                game.Engine.Window.Present();
            }, 5, 5));
            frame = Math.Min(frame, Measure.Nanoseconds(game.Engine.RunFrame, 5, 5));
        }

        texture.DestroyNow();
        Measure.ReportAtMost($"Frame with {name}, compared with a bare frame", frame / bare, "times", goal);
    }
}
