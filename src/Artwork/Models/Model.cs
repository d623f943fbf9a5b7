using System.Text.Json;
using System.Text.Json.Serialization;

namespace Artwork;

/// <summary>
/// A set of map objects that are built by code. A ".model" file names the class and sets its properties, such as { "model": "Trees",
/// "season": "Winter" }.
/// </summary>
/// <remarks>The bundle contains the objects and the list through which the game finds them.</remarks>
internal abstract class Model
{
    public const string Extension = ".model";

    protected const string MapObjectMaterial = "scene/GridScene/shader:Piece";
    private const string DecalMaterial = "scene/GridScene/shader:Veil";

    public Season Season { get; set; }

    /// <summary>Whether the objects are on permanent snow, regardless of the season.</summary>
    public bool Snow { get; set; }

    /// <summary>The default material of the objects, as "bundle:name".</summary>
    [JsonIgnore]
    protected virtual string Material => MapObjectMaterial;

    public static Model Read(string path) => ArtFile.Read<Model>(path, "model");

    /// <summary>Returns the files for a bundle. The last one is the list of the objects.</summary>
    public IEnumerable<(string Name, byte[] Content)> ToFiles(string name)
    {
        var objects = new List<string>();
        foreach (var (objectName, mesh) in Build())
        {
            yield return (objectName + ".obj", mesh.ToObj());
            var children = new List<object>();
            if (mesh.HasDecals)
            {
                yield return (objectName + "_veil.obj", mesh.DecalsToObj());
                children.Add(new { name = "Veil", components = CreateRenderer(objectName + "_veil.obj", DecalMaterial) });
            }

            var components = CreateRenderer(objectName + ".obj", mesh.Material ?? Material);
            yield return (objectName + ".object", JsonSerializer.SerializeToUtf8Bytes(new { components, children }));
            objects.Add(objectName + ".object");
        }

        yield return (name + ".object", JsonSerializer.SerializeToUtf8Bytes(new { components = new { AssetList = new { list = objects } } }));
    }

    private static object CreateRenderer(string mesh, string material) => new { MeshRenderer = new { mesh, sharedMaterial = material } };

    /// <summary>Creates the objects. The game finds most of them by a name such as "3_1", for subtype 3 and level 1.</summary>
    protected abstract IEnumerable<(string Name, MeshBuilder Mesh)> Build();
}
