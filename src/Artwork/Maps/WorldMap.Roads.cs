using System.Text.Json;
using GameEngine.SceneNS;

namespace Artwork.Maps;

// Road data for scripts.
internal sealed partial class WorldMap
{
    /// <summary>Returns the ends of all bridges as JSON, in world coordinates: [x1, z1, x2, z2].</summary>
    public byte[] WriteBridges() => JsonSerializer.SerializeToUtf8Bytes(_realm.Roads.FindBridges().Select(static bridge =>
    {
        var (from, to) = (bridge.From + RoadShape.Middle, bridge.To + RoadShape.Middle);
        return new[] { from.X, from.Y, to.X, to.Y }.Select(static place => GridSceneDefine.GRID_SIZE * place);
    }));
}
