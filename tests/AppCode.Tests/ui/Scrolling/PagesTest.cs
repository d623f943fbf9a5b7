namespace AppCode.Tests.ui.Scrolling;

/// <summary>Base of tests with pages side by side in a view.</summary>
public abstract class PagesTest : IDisposable
{
    private protected readonly Screen _screen = new();

    public void Dispose() => _screen.Dispose();

    private protected ScrollView AddView(int pages, float size, float spacing, float pivot = 0)
    {
        var view = _screen.Add<ScrollView>("view", _screen.Root, 0, 0, size, size);
        view.AddComponent<EmptyRaycast>();
        view.Vertical = false;
        view.Content = _screen.Add<HorizontalLayoutGroup>("content", view.UIRect).UIRect;
        view.Content.GetComponent<HorizontalLayoutGroup>()!.Spacing = spacing;
        view.UIRect.Pivot = new Vector2(pivot, 1);
        view.Content.Pivot = new Vector2(0, 1);
        view.UIRect.Stretch(Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(size));
        view.Content.Stretch(new Vector2(0, 1), new Vector2(0, 1), new Vector2(0, -size), new Vector2(pages * (size + spacing) - spacing, 0));
        for (var i = 0; i < pages; i++)
            AddPage(view.Content, size);

        _screen.Game.RunFrames(2);
        return view;
    }

    private protected void AddPage(UIRect content, float size)
    {
        var page = _screen.Add<LayoutElement>("page", content);
        page.preferredWidth = page.preferredHeight = size;
    }

    /// <summary>Drags the content to the left. The first ten pixels only turn the press into a drag.</summary>
    private protected void Swipe(float distance, int frames)
    {
        var start = new Vector2(distance > 0 ? 190 : 10, 100);
        var dragStart = start - new Vector2(10 * MathF.Sign(distance), 0);
        _screen.Press(start.X, start.Y);
        _screen.MoveTo(dragStart.X, dragStart.Y);
        for (var i = 1; i <= frames; i++)
            _screen.MoveTo(dragStart.X - distance * i / frames, dragStart.Y);
        _screen.Release();
    }
}
