namespace Platform;

public partial class InputField
{
    /// <summary>How long the blinking caret is visible, and then hidden, in seconds.</summary>
    private const float CaretBlinkSeconds = 0.55f;

    private const char PasswordDot = '•';

    private readonly TextGenerator _fullTextLayout = new();
    [Saved]
    private InputCaret? _caretGraphic;
    private float _caretShownSince;
    private Rect? _inputMethodArea;
    private int _firstVisibleCharacter;

    internal static int FindLineIndex(ReadOnlySpan<TextLine> lines, int characterIndex)
    {
        var line = lines.Length - 1;
        while (line > 0 && lines[line].FirstCharacter > characterIndex)
            line--;
        return Math.Max(0, line);
    }

    /// <summary>Displays the part of the text around the caret that fits.</summary>
    private void UpdateVisibleText()
    {
        if (!IsCreated || TextComponent == null)
            return;

        var text = IsPassword ? new string(PasswordDot, _text.Length) : _text;
        if (_composedText.Length > 0 && IsFocused)
            text = text.Insert(_caretIndex, _composedText);
        if (Placeholder != null)
            Placeholder.Enabled = text.Length == 0;

        var (first, end) = FindVisibleRange(text);
        _firstVisibleCharacter = first;
        TextComponent.Content = VisibleText = text[first..end];
        if (_caretGraphic == null)
            _caretGraphic = InputCaret.Create(this);
        if (IsFocused)
            ShowCaret();
        else
            _caretGraphic.Clear();
    }

    private (int First, int End) FindVisibleRange(string text)
    {
        var size = TextComponent!.UIRect.Rect.Size;
        if (size.X <= 0 || size.Y <= 0)
            return (0, text.Length);

        var isSingle = LineType == InputLineType.SingleLine;
        var settings = TextComponent.GetLayoutSettings(isSingle ? Vector2.Zero : size with { Y = 0 });
        _fullTextLayout.LayOut(text, settings with { VerticalOverflow = VerticalOverflow.Overflow });
        var caret = IsFocused ? _caretIndex + _composedText.Length : 0;
        return isSingle
            ? FindVisibleCharacters(text.Length, caret, size.X * settings.ScaleFactor)
            : FindVisibleLines(text.Length, caret, size.Y * settings.ScaleFactor);
    }

    private (int First, int End) FindVisibleCharacters(int textLength, int caretIndex, float availableWidth)
    {
        var characters = _fullTextLayout.Characters;
        var first = Math.Min(_firstVisibleCharacter, caretIndex);
        while (first < caretIndex && characters[caretIndex].CursorPosition.X - characters[first].CursorPosition.X > availableWidth)
            first++;

        // After text was deleted at the end, scrolls back to fill the field.
        while (first > 0 && characters[textLength].CursorPosition.X - characters[first - 1].CursorPosition.X <= availableWidth)
            first--;

        var end = first;
        while (end < textLength && characters[end + 1].CursorPosition.X - characters[first].CursorPosition.X <= availableWidth)
            end++;
        return (first, end);
    }

    private (int First, int End) FindVisibleLines(int textLength, int caretIndex, float availableHeight)
    {
        var lines = _fullTextLayout.Lines;
        var caretLine = FindLineIndex(lines, caretIndex);
        var first = Math.Min(FindLineIndex(lines, _firstVisibleCharacter), caretLine);
        while (first < caretLine && lines[first].Top - (lines[caretLine].Top - lines[caretLine].Height) > availableHeight + 1)
            first++;

        var last = caretLine;
        while (last + 1 < lines.Length && lines[first].Top - (lines[last + 1].Top - lines[last + 1].Height) <= availableHeight + 1)
            last++;
        return (lines[first].FirstCharacter, last + 1 < lines.Length ? lines[last + 1].FirstCharacter : textLength);
    }

    /// <summary>Returns the caret position nearest to the pointer.</summary>
    private int FindCharacterIndex(PointerEvent eventData)
    {
        if (TextComponent == null
            || !ScreenSpace.TryGetLocalPoint(TextComponent.UIRect, eventData.Position, eventData.PressCamera, out var point))
        {
            return _caretIndex;
        }

        var layout = LayOutDisplayedText();
        return FindNearestCharacterIndex(layout, point * TextComponent.PixelsPerUnit) + _firstVisibleCharacter;
    }

    private int FindNearestCharacterIndex(TextGenerator layout, Vector2 pixel)
    {
        var lines = layout.Lines;
        var line = 0;
        while (line + 1 < lines.Length && pixel.Y < lines[line].Top - lines[line].Height)
            line++;

        var characters = layout.Characters;
        var last = line + 1 < lines.Length ? lines[line + 1].FirstCharacter - 1 : characters.Length - 1;
        var index = lines.Length == 0 ? 0 : lines[line].FirstCharacter;
        while (index < last && pixel.X > characters[index].CursorPosition.X + characters[index].Width / 2)
            index++;
        return index;
    }

    /// <summary>Returns where the Up or Down key moves the caret.</summary>
    private int FindInAdjacentLine(int direction)
    {
        if (TextComponent == null || _fullTextLayout.Lines.Length < 2)
            return direction < 0 ? 0 : _text.Length;

        var lines = _fullTextLayout.Lines;
        var line = FindLineIndex(lines, _caretIndex) + direction;
        if (line < 0 || line >= lines.Length)
            return direction < 0 ? 0 : _text.Length;

        var target = new Vector2(_fullTextLayout.Characters[_caretIndex].CursorPosition.X, lines[line].Top - lines[line].Height / 2f);
        return FindNearestCharacterIndex(_fullTextLayout, target);
    }

    private TextGenerator LayOutDisplayedText()
    {
        var text = TextComponent!;
        text.Generator.LayOut(text.Content, text.GetLayoutSettings(text.UIRect.Rect.Size));
        return text.Generator;
    }

    private void ShowCaret()
    {
        var layout = LayOutDisplayedText();
        var (start, end) = Selection;
        var selection = new InputSelection(
            Math.Max(0, start - _firstVisibleCharacter), end - _firstVisibleCharacter,
            _caretIndex - _firstVisibleCharacter, _composedText.Length);
        _caretGraphic!.Show(TextComponent!, layout, selection, SelectionColor);
        UpdateInputMethodArea();
    }

    /// <summary>Keeps the window of the system's input method at the caret, even if the field moves.</summary>
    private void UpdateInputMethodArea()
    {
        if (_caretGraphic == null)
            return;

        var area = _caretGraphic.GetCaretScreenRect();
        if (area == _inputMethodArea)
            return;

        _inputMethodArea = area;
        Engine.Current.Window.SetTextInputArea(area);
    }

    private void BlinkCaret(float currentTime)
    {
        if (_caretGraphic != null)
            _caretGraphic.IsCaretVisible = (int)((currentTime - _caretShownSince) / CaretBlinkSeconds) % 2 == 0;
    }
}
