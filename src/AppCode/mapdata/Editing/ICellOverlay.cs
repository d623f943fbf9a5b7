namespace GameEngine.SceneNS;

/// <summary>The colours that lie over the map's cells.</summary>
internal interface ICellOverlay
{
    HEX_RC_INFO GetHexInfo(int rc_index);

    /// <summary>Seen with the next drawing.</summary>
    void PushOneHexInfo(int r, int c, byte grid_type, byte main_color_type, byte sub_color_type);

    /// <summary>Draws everything anew in the next frame.</summary>
    void ForceRefrash();
}
