namespace GameEngine.GameData;

/// <summary>A story or a guide, as its store knows it.</summary>
public interface IPresentationData : IStoredRecord
{
    string Name { set; }
}
