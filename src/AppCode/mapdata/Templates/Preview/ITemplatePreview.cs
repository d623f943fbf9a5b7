namespace GameEngine.SceneNS;

/// <summary>Shows the effects and figures of a template while it is edited.</summary>
public interface ITemplatePreview
{
    /// <summary>None in the game, where the scripts show them.</summary>
    static ITemplatePreview? Host { get; set; }

    /// <summary>The kind of daylight now.</summary>
    int DayNight { get; }

    IPreviewEffect AddEffect(string effect);

    /// <summary>None when the game has no such figure.</summary>
    IPreviewFigure? AddFigure(long uid);
}
