namespace Artwork;

/// <summary>Cities of each size, for the zoom from the map into a city.</summary>
internal sealed class CityDetails : Model
{
    public const int CityModelId = 1;

    protected override IEnumerable<(string Name, MeshBuilder Mesh)> Build()
    {
        var cities = new Cities { Season = Snow ? Season.Winter : Season };
        for (var level = 1; level <= Cities.LevelCount; level++)
            yield return ($"{level}_{CityModelId}", cities.BuildMesh(level));
    }
}
