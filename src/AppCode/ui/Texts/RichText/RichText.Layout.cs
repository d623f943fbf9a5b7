// Where the text element has put its characters. All lengths of the generator are in pixels.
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

    /// <summary>Places all that lies over the text, and shortens a text that doesn't fit.</summary>
    private void RefreshExtraContents()
    {
        if (_element == null)
            return;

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
