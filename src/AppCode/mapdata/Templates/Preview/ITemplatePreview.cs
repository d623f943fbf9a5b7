namespace GameEngine.SceneNS;

/// <summary>Shows the effects and characters of a template while it is edited.</summary>
public interface ITemplatePreview
{
    /// <summary>Null in the game, where scripts show them.</summary>
    static ITemplatePreview? Host { get; set; }

    /// <summary>The current time of day, as a number that the conditions of effects use.</summary>
    int DayNight { get; }

    IPreviewEffect AddEffect(string effect);

    /// <summary>Returns null if the game has no such character.</summary>
    IPreviewFigure? AddFigure(long uid);
}
