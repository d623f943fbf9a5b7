using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace GameEngine.Utils;

/// <summary>The areas of navigation meshes, with their names and indices.</summary>
public static class AreaType
{
    public const string Area_Walkable = "Walkable";
    public const string Area_Safe = "Safe";
    public const string Area_Not_Walkable = "Not Walkable";
    public const string Area_Flyable = "Flyable";

    public const int Area_Walkable_A = 0;
    public const int Area_Not_Walkable_A = 1;
    public const int Area_Safe_A = 2;
    public const int Area_Flyable_A = 3;

    /// <summary>Registers the areas before any navigation mesh is loaded.</summary>
    [ModuleInitializer]
    [SuppressMessage("Usage", "CA2255", Justification = "Scenes, tests and the content builder need the same numbers.")]
    internal static void RegisterAreas()
    {
        NavAreas.SetName(Area_Walkable_A, Area_Walkable);
        NavAreas.SetName(Area_Not_Walkable_A, Area_Not_Walkable);
        NavAreas.SetName(Area_Safe_A, Area_Safe);
        NavAreas.SetName(Area_Flyable_A, Area_Flyable);
    }
}
