namespace GameEngine.SceneNS;

// The zoom into a city and back, which the scripts start.
public sealed partial class GridScene
{
    /// <summary>Sets the callback for the moment when the city's battle can start. It is called once per zoom.</summary>
    public void SetScaleBattleStartFunc(BattleStartFunc? func) => GridSceneScale.instance.SetBattleStartFunc(func);

    /// <param name="city_battle_type">0 for the default zoom; other values zoom into a battle.</param>
    /// <param name="start_func">Called when the city's details appear.</param>
    /// <param name="end_func">Called when the zoom is complete.</param>
    public void StartBattleScale(Vector2i rc, int city_battle_type, Action? start_func, Action? end_func) =>
        GridSceneScale.instance.StartScale(rc, city_battle_type, start_func, end_func);

    /// <param name="start_func">Called when the map's objects reappear.</param>
    /// <param name="end_func">Called when the view is back at its original scale.</param>
    public void EndBattleScale(Action? start_func, Action? end_func) => GridSceneScale.instance.EndScale(start_func, end_func);
}
