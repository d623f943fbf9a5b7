namespace GameEngine.SceneNS;

/// <summary>The states of a world map's cells.</summary>
public interface IHexMap
{
    /// <summary>Gets the state and sub-state of a cell. Both are 0 outside the map.</summary>
    void GetSubStateByRC(int row, int col, out byte state, out byte sub_state);
}
