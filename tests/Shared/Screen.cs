namespace TestTools;

/// <summary>A game with a canvas that fills the screen of 1280 × 720 pixels.</summary>
internal sealed class Screen : IDisposable
{
    public Screen()
    {
        Canvas = Add<Canvas>("Canvas", null);
        Canvas.AddComponent<CanvasRaycaster>();
        Game.RunFrames();
    }

    public TestGame Game { get; } = new();

    public Canvas Canvas { get; }

    public UIRect Root => Canvas.UIRect;

    public EventSystem Events => Game.Engine.UI.Events;

    /// <summary>Adds an object with a component. Its position is relative to the parent's lower left corner.</summary>
    public T Add<T>(string name, UIRect? parent, float x = 0, float y = 0, float width = 100, float height = 100)
        where T : Component, new()
    {
        var sceneObject = new SceneObject(name);
        var rect = sceneObject.AddComponent<UIRect>();
        if (parent != null)
            rect.SetParent(parent, keepWorldPosition: false);
        rect.Stretch(Vector2.Zero, Vector2.Zero, new Vector2(x, y), new Vector2(x + width, y + height));
        return sceneObject.AddComponent<T>();
    }

    /// <summary>The names of the elements at a pixel, from front to back.</summary>
    public IEnumerable<string> HitsAt(float x, float y)
    {
        Game.RunFrames();
        var hits = new List<GraphicHit>();
        Events.Raycast(new Vector2(x, y), hits);
        return hits.Select(hit => hit.SceneObject!.Name);
    }

    public void MoveTo(float x, float y) => Send(sink => sink.OnPointerMoved(new Vector2(x, y)));

    public void Press(float x, float y)
    {
        MoveTo(x, y);
        Send(sink => sink.OnPointerButtonChanged(0, true));
    }

    public void Release() => Send(sink => sink.OnPointerButtonChanged(0, false));

    public void Type(Key key) => Send(sink => sink.OnKeyChanged(key, true, false));

    public void Type(string text) => Send(sink => sink.OnTextTyped(text));

    /// <summary>Sends text that an input method is still composing.</summary>
    public void Compose(string text) => Send(sink => sink.OnTextComposed(text));

    /// <summary>Types keys while another one is held.</summary>
    public void Hold(Key held, params Key[] typed)
    {
        Send(sink => sink.OnKeyChanged(held, true, false));
        foreach (var key in typed)
            Type(key);
        Send(sink => sink.OnKeyChanged(held, false, false));
    }

    public void Dispose() => Game.Dispose();

    /// <summary>Sends all input within one frame.</summary>
    public void Send(params ReadOnlySpan<Action<IInputSink>> input) => Game.Send(input);
}
