namespace GameEngine.SceneNS;

/// <summary>The overlay that colors the map's cells.</summary>
internal interface ICellOverlay
{
    HEX_RC_INFO GetHexInfo(int rc_index);

    /// <summary>Sets the colors of a cell. They become visible with the next redraw.</summary>
    void PushOneHexInfo(int r, int c, byte grid_type, byte main_color_type, byte sub_color_type);

    /// <summary>Redraws the whole overlay in the next frame.</summary>
    void ForceRefrash();
}
