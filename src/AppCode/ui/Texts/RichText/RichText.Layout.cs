// Measures the laid-out text and places the objects over it. The generator's lengths are in pixels.
public sealed partial class RichText
{
    private float _placeholderWidth;
    private int _characterCount;
    private string _shownText = "";

    private ReadOnlySpan<TextCharacter> Characters => _element!.Generator.Characters;

    private ReadOnlySpan<TextLine> Lines => _element!.Generator.Lines;

    private float UnitsPerPixel => 1 / _element!.PixelsPerUnit;

    private TextSettings Settings => _element!.GetGenerationSettings(_element.UIRect.Rect.Size);

    private void MeasurePlaceholder()
    {
        if (_element != null)
            _placeholderWidth = _element.Generator.GetPreferredWidth("|", Settings) * UnitsPerPixel;
    }

    /// <summary>Places all objects over the text, and shortens the text if it doesn't fit.</summary>
    private void RefreshExtraContents()
    {
        if (_element == null)
            return;

        // The whole text may fit by now.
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

    /// <summary>Finds the first character at or after the index that takes up space. The characters of tags don't.</summary>
    private bool TryGetNextValidCharPos(int index, out CharacterBounds bounds)
    {
        var characters = Characters;
        for (; index >= 0 && index < characters.Length; index++)
        {
            if (characters[index].Width != 0)
                return GetBounds(index, out bounds);
        }

        bounds = default;
        return false;
    }

    /// <summary>Finds the last character at or before the index that takes up space.</summary>
    private bool TryGetPrevValidCharPos(int index, out CharacterBounds bounds)
    {
        var characters = Characters;
        for (; index >= 0 && index < characters.Length; index--)
        {
            if (characters[index].Width != 0)
                return GetBounds(index, out bounds);
        }

        bounds = default;
        return false;
    }

    private bool GetBounds(int index, out CharacterBounds bounds)
    {
        ref readonly var character = ref Characters[index];
        var (left, top) = (character.CursorPosition.X, character.CursorPosition.Y);
        var height = Lines.IsEmpty ? _element!.FontSize : Lines[FindLine(index)].Height;
        bounds = new CharacterBounds(index, left, left + character.Width, top, top - height);
        return true;
    }

    /// <summary>Returns the line that contains a character.</summary>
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

    private readonly record struct CharacterBounds(int Index, float Left, float Right, float Top, float Bottom);
}
