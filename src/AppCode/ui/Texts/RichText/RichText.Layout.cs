// Where the text element has put its characters. All lengths of the generator are in pixels.
public sealed partial class RichText
{
    private const string CanvasPath = "UIRoot/Canvas";

    /// <summary>What the units belong to; none when they must be worked out again, such as after a restart.</summary>
    private static CanvasScaler? s_scaledCanvas;

    private static float s_unitsPerPixel = 1;

    private float _placeholderWidth;
    private int _characterCount;
    private string _shownText = "";

    private ReadOnlySpan<TextCharacter> Characters => _element!.Generator.Characters;

    private ReadOnlySpan<TextLine> Lines => _element!.Generator.Lines;

    private TextSettings Settings => _element!.GetGenerationSettings(_element.UIRect.Rect.Size);

    private static void UpdateUnitsPerPixel(bool force)
    {
        if (!force && s_scaledCanvas != null)
            return;

        var canvas = SceneObject.Find(CanvasPath);
        if (canvas == null || canvas.GetComponent<CanvasScaler>() is not CanvasScaler scaler)
            return;

        var window = Engine.Current.Window;
        s_scaledCanvas = scaler;
        s_unitsPerPixel = scaler.Match == 0
            ? scaler.ReferenceResolution.X / window.Width
            : scaler.ReferenceResolution.Y / window.Height;
    }

    private void MeasurePlaceholder()
    {
        if (_element != null)
            _placeholderWidth = _element.Generator.GetPreferredWidth("|", Settings) * s_unitsPerPixel;
    }

    /// <summary>Places all that lies over the text, and shortens a text that doesn't fit.</summary>
    private void RefreshExtraContents()
    {
        if (_element == null)
            return;

        UpdateUnitsPerPixel(force: false);

        // There may be more room than before.
        if (_shownText != _wholeText)
            Show(_wholeText);

        AnchorGroups();
        do
        {
            _element.Generator.Populate(_shownText, Settings);
            _characterCount = _element.Generator.CharacterCount;
            PlaceImages();
            PlaceLinks();
            PlaceUnderlines();
            PlaceBadges();
        }
        while (RefreshEllipsis());
    }

    /// <summary>The first character from here on that takes room; tags take none.</summary>
    private bool TryGetNextValidCharPos(int index, out CharacterPlace place)
    {
        var characters = Characters;
        for (; index >= 0 && index < characters.Length; index++)
        {
            if (characters[index].Width != 0)
                return GetPlace(index, out place);
        }

        place = default;
        return false;
    }

    /// <summary>The last character up to here that takes room.</summary>
    private bool TryGetPrevValidCharPos(int index, out CharacterPlace place)
    {
        var characters = Characters;
        for (; index >= 0 && index < characters.Length; index--)
        {
            if (characters[index].Width != 0)
                return GetPlace(index, out place);
        }

        place = default;
        return false;
    }

    private bool GetPlace(int index, out CharacterPlace place)
    {
        ref readonly var character = ref Characters[index];
        var (left, top) = (character.CursorPosition.X, character.CursorPosition.Y);
        var height = Lines.IsEmpty ? _element!.FontSize : Lines[FindLine(index)].Height;
        place = new CharacterPlace(index, left, left + character.Width, top, top - height);
        return true;
    }

    /// <summary>The last line that begins at the character or before it.</summary>
    private int FindLine(int index)
    {
        var lines = Lines;
        var (low, high) = (0, lines.Length - 1);
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            if (lines[middle].FirstCharacter <= index)
                low = middle;
            else
                high = middle - 1;
        }

        return low;
    }

    private int GetLineEnd(int line) =>
        line + 1 < Lines.Length ? Lines[line + 1].FirstCharacter - 1 : _characterCount;

    private readonly record struct CharacterPlace(int Index, float Left, float Right, float Top, float Bottom);
}
