namespace GameEngine.SceneNS;

/// <summary>The cell states of one world map.</summary>
public interface IHexMap
{
    /// <summary>Gives the state and sub-state of a cell; both are 0 outside the map.</summary>
    void GetSubStateByRC(int row, int col, out byte state, out byte sub_state);
}
