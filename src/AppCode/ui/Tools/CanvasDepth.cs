/// <summary>Gives an element, or all renderers below an object, its own place in the drawing order.</summary>
[LuaVisible]
public sealed class CanvasDepth : Component, IStep
{
    /// <summary>Greater draws later within the layer.</summary>
    public int order;

    /// <summary>Taken over together with the next change of the order.</summary>
    public string sortingLayerName = SortingLayers.Default;

    /// <summary>Whether the object is a screen element; otherwise the renderers on it and below it are sorted.</summary>
    public bool isUI = true;

    /// <summary>For scripts alone.</summary>
    public int extraOrder;

    private int _order = int.MinValue;

    public void SetLayerAndOrder(string layer_name, int order, bool isUI)
    {
        (sortingLayerName, this.order, this.isUI) = (layer_name, order, isUI);
        if (SceneObject.ActiveInHierarchy)
            Update();
    }

    /// <summary>Applies a changed order.</summary>
    public void Update()
    {
        if (order == _order)
            return;

        _order = order;
        SetDepth();
    }

    /// <summary><see cref="Update"/> under another name.</summary>
    [LuaVisible(false)]
    public void UpdateDepth() => Update();

    /// <summary>Applies an order in its next step in any case, since the renderers have lost theirs.</summary>
    internal void SortAgain(string layer_name, int order, bool isUI) =>
        (sortingLayerName, this.order, this.isUI, _order) = (layer_name, order, isUI, int.MinValue);

    void IStep.Step(in FrameTime time) => Update();

    private void SetDepth()
    {
        if (isUI)
            SortCanvas();
        else
            SortRenderers();
    }

    private void SortCanvas()
    {
        var canvas = GetComponent<Canvas>();
        if (canvas == null)
        {
            canvas = AddComponent<Canvas>();
            AddComponent<CanvasHitTester>();
        }

        (canvas.OverrideSorting, canvas.SortingOrder, canvas.SortingLayer) = (true, _order, sortingLayerName);
    }

    private void SortRenderers()
    {
        var renderers = new List<Renderer>();
        SceneObject.GetAllInChildren(renderers, includeInactive: true);
        foreach (var renderer in renderers)
            (renderer.SortingOrder, renderer.SortingLayer) = (_order, sortingLayerName);
    }
}
