namespace Platform;

/// <summary>
/// Draws the caret and the selection behind the text of an <see cref="InputField"/>, and underlines text that an input method is
/// composing.
/// </summary>
public sealed class InputCaret : Graphic, ILayoutIgnorer
{
    private readonly List<(Rect Area, bool IsCaret, Color Color)> _areas = [];
    private Text? _text;
    private Rect _caretRect;

    /// <summary>Whether the blinking caret is currently visible.</summary>
    internal bool IsCaretVisible
    {
        get;
        set
        {
            if (TrySetField(ref field, value))
                MarkVerticesDirty();
        }
    }
        = true;

    /// <summary>Always true, so that the caret takes no space if the field lays out its children.</summary>
    bool ILayoutIgnorer.IgnoreLayout => true;

    /// <summary>Creates the child object that draws the caret behind the text of a field.</summary>
    internal static InputCaret Create(InputField field)
    {
        var rect = field.UIRect.AddStretchedChild(field.Name + " Input Caret");
        rect.SetAsFirstSibling();
        var caret = rect.AddComponent<InputCaret>();
        caret.RaycastTarget = false;
        return caret;
    }

    internal void Clear()
    {
        _areas.Clear();
        MarkVerticesDirty();
    }

    internal void Show(Text text, TextGenerator layout, in InputSelection selection, Color selectionColor)
    {
        _text = text;
        _areas.Clear();
        var unit = 1 / text.PixelsPerUnit;
        for (var line = 0; line < layout.Lines.Length; line++)
        {
            AddCharacterRange(layout, line, selection.Start, selection.End, unit, selectionColor, isUnderline: false);
            AddCharacterRange(
                layout, line, selection.Caret, selection.Caret + selection.ComposedLength, unit, text.Color, isUnderline: true);
        }

        AddCaret(layout, Math.Clamp(selection.Caret + selection.ComposedLength, 0, layout.CharacterCount - 1), unit);
        MarkVerticesDirty();
    }

    /// <summary>Returns the caret's rectangle in window pixels, for the system's input method.</summary>
    internal Rect GetCaretScreenRect()
    {
        if (_text == null || Canvas is not Canvas canvas)
            return default;

        var toPixels = _text.Transform.LocalToWorld * canvas.WorldToPixels;
        var corner = Vector2.Transform(_caretRect.Position, toPixels);
        return new Rect(corner.X, corner.Y, 1, _caretRect.height * canvas.ScaleFactor);
    }

    protected override void FillMesh(UIMeshBuilder mesh)
    {
        if (_text == null)
            return;

        // The areas are in the local space of the text, which may differ from that of this graphic.
        var toLocal = _text.Transform.LocalToWorld * Transform.WorldToLocal;
        foreach (var (area, isCaret, color) in _areas)
        {
            if (isCaret && !IsCaretVisible)
                continue;

            var min = Vector2.Transform(area.Position, toLocal);
            mesh.AddRect(min, min + area.Size, new Vector4(0, 0, 1, 1), color);
        }
    }

    private void AddCharacterRange(
        TextGenerator layout, int lineIndex, int start, int end, float unitsPerPixel, Color color, bool isUnderline)
    {
        var lines = layout.Lines;
        var lineEnd = lineIndex + 1 < lines.Length ? lines[lineIndex + 1].FirstCharacter : layout.CharacterCount - 1;
        start = Math.Max(start, lines[lineIndex].FirstCharacter);
        end = Math.Min(end, lineEnd);
        if (start >= end)
            return;

        var left = layout.Characters[start].CursorPosition.X;
        var last = layout.Characters[end - 1];
        var right = last.CursorPosition.X + last.Width;
        var height = isUnderline ? Math.Max(1, lines[lineIndex].Height / 16) : lines[lineIndex].Height;
        var bottom = lines[lineIndex].Top - lines[lineIndex].Height;
        var area = new Rect(left * unitsPerPixel, bottom * unitsPerPixel, (right - left) * unitsPerPixel, height * unitsPerPixel);
        _areas.Add((area, false, color));
    }

    private void AddCaret(TextGenerator layout, int characterIndex, float unitsPerPixel)
    {
        var lines = layout.Lines;
        if (lines.Length == 0)
            return;

        var line = InputField.FindLineIndex(lines, characterIndex);
        var x = layout.Characters[characterIndex].CursorPosition.X;
        var width = Math.Max(1, MathF.Round(lines[line].Height / 16f));
        _caretRect = new Rect(x * unitsPerPixel, (lines[line].Top - lines[line].Height) * unitsPerPixel,
            width * unitsPerPixel, lines[line].Height * unitsPerPixel);
        _areas.Add((_caretRect, true, _text!.Color));
    }
}
