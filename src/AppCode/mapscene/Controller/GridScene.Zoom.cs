namespace GameEngine.SceneNS;

// The zoom into a city, as the scripts begin and end it.
public sealed partial class GridScene
{
    /// <summary>Called once for each zoom, when its battle can begin.</summary>
    public void SetScaleBattleStartFunc(BattleStartFunc? func) => GridSceneScale.instance.SetBattleStartFunc(func);

    /// <param name="city_battle_type">0 for the usual zoom; anything else for that into a battle.</param>
    /// <param name="start_func">Called when the city's details appear.</param>
    /// <param name="end_func">Called when the view has arrived.</param>
    public void StartBattleScale(Vector2i rc, int city_battle_type, Action? start_func, Action? end_func) =>
        GridSceneScale.instance.StartScale(rc, city_battle_type, start_func, end_func);

    /// <param name="start_func">Called when the map's objects appear again.</param>
    /// <param name="end_func">Called when the view is back.</param>
    public void EndBattleScale(Action? start_func, Action? end_func) => GridSceneScale.instance.EndScale(start_func, end_func);
}
