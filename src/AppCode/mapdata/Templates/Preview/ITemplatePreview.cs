namespace GameEngine.SceneNS;

/// <summary>Shows the effects and characters of a template while it is edited.</summary>
public interface ITemplatePreview
{
    /// <summary>Null in the game, where scripts show the effects and characters.</summary>
    static ITemplatePreview? Current { get; set; }

    /// <summary>The current time of day, in the same format as in the conditions of effects.</summary>
    int TimeOfDay { get; }

    IPreviewEffect AddEffect(string effect);

    /// <summary>Adds a character with this ID. Returns null if its data is missing.</summary>
    IPreviewCharacter? AddCharacter(long uid);
}
