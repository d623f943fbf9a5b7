namespace GameEngine.GameData;

/// <summary>A story or a guide.</summary>
public interface IPresentationData : IStoredRecord
{
    string Name { set; }
}
