namespace GameEngine.SceneNS;

// The minimap's colors, depending on the property that it shows.
public sealed partial class GridMinimapHelper
{
    private const int GroundView = 0;
    private const int RegionView = 1;
    private const int PartView = 2;
    private const int StartView = 4;

    private static readonly Color32[] s_layerColors =
    [
        new(84, 112, 33, 255), new(142, 126, 90, 255), new(0, 255, 255, 255), new(89, 0, 255, 255),
        new(185, 183, 186, 255), new(109, 255, 0, 255), new(255, 0, 0, 255), new(255, 115, 0, 255),
        new(255, 88, 255, 255), new(128, 88, 255, 255), new(0, 88, 255, 255), new(0, 255, 0, 255),
        new(255, 255, 0, 255), new(0, 0, 195, 255), new(0, 0, 165, 255), new(0, 0, 135, 255),
    ];

    /// <summary>The colors of the current view, by region × 16 + subregion.</summary>
    private readonly Color32[] _stateColors = new Color32[256];

    private int ValueAt(GridSceneData map, int row, int col)
    {
        map.GetSubStateByRC(row, col, out var state, out var part);
        return data_show_type switch
        {
            GroundView => map.GetRenderData(row, col).GetMaxValueLayer(),
            RegionView or StartView => state,
            PartView => part,
            _ => 0,
        };
    }

    private Color32 ColorAt(GridSceneData map, int row, int col)
    {
        if (data_show_type is not (RegionView or PartView or StartView))
            return s_layerColors[data_show_type == GroundView ? map.GetRenderData(row, col).GetMaxValueLayer() : 0];

        map.GetSubStateByRC(row, col, out var state, out var part);
        return data_show_type == StartView && Marks.StartCells?.Contains(GridSceneDefine.GetDataIDByRC(row, col)) == true
            ? s_layerColors[state]
            : _stateColors[state << 4 | part];
    }

    private void FindStateColors()
    {
        for (var full = 0; full < _stateColors.Length; full++)
        {
            var (state, part) = (full >> 4, full & 15);
            _stateColors[full] = data_show_type switch
            {
                StartView => Scale(s_layerColors[state], 0.5f),
                _ when state == 0 => part switch { 1 => new(0, 0, 255, 255), 2 => new(100, 100, 100, 255), _ => new(0, 0, 0, 255) },
                PartView => Blend(s_layerColors[state], s_layerColors[part], 0.3f),
                _ => Scale(s_layerColors[state], 1 - part / 20f),
            };
        }
    }

    private static Color32 Scale(Color32 color, float factor) => Blend(new Color32(0, 0, 0, 255), color, factor);

    private static Color32 Blend(Color32 from, Color32 to, float part)
    {
        return new Color32(Mix(from.r, to.r), Mix(from.g, to.g), Mix(from.b, to.b), 255);

        byte Mix(byte a, byte b) => (byte)(a + (b - a) * part);
    }
}
