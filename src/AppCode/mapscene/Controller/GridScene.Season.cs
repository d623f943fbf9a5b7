using GameEngine.Utils;

namespace GameEngine.SceneNS;

// The season and its fog. The tables are in the order spring, summer, autumn, winter.
public sealed partial class GridScene
{
    private static readonly float[] s_fogStarts = [105, 105, 105, 100];
    private static readonly float[] s_fogEnds = [180, 180, 180, 170];
    private static readonly Color[] s_fogColors =
        [new(0.47f, 0.9f, 1), new(0.55f, 1, 0.92f), new(1, 0.95f, 0.78f), new(0.82f, 0.94f, 1)];

    private int _season;

    /// <summary>Whether a season was ever set. Until then the ground has no texture.</summary>
    private bool _isSeasonSet;

    /// <summary>The scene's light and fog. Scripts may adjust them; opening a map or changing the season resets the fog.</summary>
    public SceneLook Look => Engine.Current.Graphics.Look;

    public int GetSeason() => _season;

    /// <param name="season">0 spring, 1 summer, 2 autumn, 3 winter.</param>
    /// <param name="force">Whether to reload the season if it is already the current one.</param>
    public void SetSeason(int season, bool force)
    {
        var isSeason = (uint)season < (uint)s_fogColors.Length;
        GameLogger.Assert(isSeason, "季节传入错误:{0}", season);
        if (!isSeason || (_isSeasonSet && season == _season && !force))
            return;

        _season = season;
        _isSeasonSet = true;
        if (_terrain == null)
            return;

        _terrain.SetSeason(season);
        ResetFogData();
    }

    private void ResetFogData()
    {
        Look.HasFog = true;
        Look.FogColor = s_fogColors[_season];
        Look.FogMode = FogMode.Linear;
        CalcFog();
    }

    /// <summary>Moves the fog further away when the view zooms out. Zooming in doesn't bring it closer than the tables say.</summary>
    private void CalcFog()
    {
        var reach = Math.Max(1, 1 / _viewScale);
        Look.FogStart = s_fogStarts[_season] * reach;
        Look.FogEnd = s_fogEnds[_season] * reach;
    }
}
