/// <summary>Sets the sorting order of a UI element, or of all renderers in an object and its descendants.</summary>
[LuaVisible]
public sealed class CanvasDepth : Component, IStep
{
    /// <summary>Higher values are drawn later within the sorting layer.</summary>
    public int order;

    /// <summary>Only applied together with the next change of the order.</summary>
    public string sortingLayerName = SortingLayers.Default;

    /// <summary>Whether the object is a UI element. Otherwise, the renderers in the object and its descendants are sorted.</summary>
    public bool isUI = true;

    /// <summary>Not used here: scripts store their own value in it.</summary>
    public int extraOrder;

    private int _appliedOrder = int.MinValue;

    public void SetLayerAndOrder(string layer_name, int order, bool isUI)
    {
        (sortingLayerName, this.order, this.isUI) = (layer_name, order, isUI);
        if (SceneObject.ActiveInHierarchy)
            Update();
    }

    /// <summary>Applies the order if it has changed.</summary>
    public void Update()
    {
        if (order == _appliedOrder)
            return;

        _appliedOrder = order;
        SetDepth();
    }

    /// <summary>Alias of <see cref="Update"/>.</summary>
    [LuaVisible(false)]
    public void UpdateDepth() => Update();

    /// <summary>Applies an order in the next frame even if it hasn't changed, because the renderers' own order has been reset.</summary>
    internal void RequestSort(string layerName, int order, bool isUI) =>
        (sortingLayerName, this.order, this.isUI, _appliedOrder) = (layerName, order, isUI, int.MinValue);

    void IStep.Step(in FrameTime time) => Update();

    private void SetDepth()
    {
        if (isUI)
            SortCanvas();
        else
            UGUITools.RefreshLayerAndOrder(SceneObject, sortingLayerName, order);
    }

    private void SortCanvas()
    {
        var canvas = GetComponent<Canvas>();
        if (canvas == null)
        {
            canvas = AddComponent<Canvas>();
            AddComponent<CanvasRaycaster>();
        }

        (canvas.OverrideSorting, canvas.SortingOrder, canvas.SortingLayer) = (true, order, sortingLayerName);
    }
}
