namespace GameEngine.Utils;

/// <summary>The kinds of ground that path finding tells apart, by name and number.</summary>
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
}
