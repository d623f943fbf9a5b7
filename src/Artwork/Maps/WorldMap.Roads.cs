using System.Text.Json;
using GameEngine.SceneNS;

namespace Artwork.Maps;

// Roads as armies use them.
internal sealed partial class WorldMap
{
    /// <summary>For the scripts: where each bridge begins and ends, in X and Z of the world.</summary>
    public byte[] WriteBridges() => JsonSerializer.SerializeToUtf8Bytes(_realm.Roads.FindBridges().Select(static bridge =>
    {
        var (from, to) = (bridge.From + RoadShape.Middle, bridge.To + RoadShape.Middle);
        return new[] { from.X, from.Y, to.X, to.Y }.Select(static place => GridSceneDefine.GRID_SIZE * place);
    }));
}
