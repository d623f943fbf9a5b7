using GameEngine.ResNS;

/// <summary>A flat animated figure on a screen. It appears when both its files are there, and lives until it is disposed of.</summary>
[LuaVisible]
public sealed class SkeletonObj
{
    public Transform parent;
    public FrameFigure? skeletonGraphic;
    public string skeletonPath;
    public string materialPath;

    private LoadSkeletonCall? _loadSkeletonCall;
    private ResItem? _skeletonDataAsset;
    private ResItem? _material;

    public SkeletonObj(string source, Transform parent, LoadSkeletonCall? callback)
    {
        this.parent = parent;
        skeletonPath = source + "_SkeletonData.assetbundle";
        materialPath = source + "_Material.assetbundle";
        _loadSkeletonCall = callback;
        ResManager.Instance.LoadRes(skeletonPath, OnSkeletonLoaded);
        ResManager.Instance.LoadRes(materialPath, OnMaterialLoaded);
    }

    [LuaVisible]
    public delegate void LoadSkeletonCall(SkeletonObj figure, bool isLoaded);

    public void SetScale(float scale)
    {
        if (skeletonGraphic != null)
            skeletonGraphic.Transform.LocalScale = new Vector3(scale);
    }

    public void SetPosition(float x, float y)
    {
        if (skeletonGraphic != null)
            skeletonGraphic.Transform.LocalPosition = new Vector3(x, y, 0);
    }

    /// <summary>Begins anew with an animation; nothing lies over it any more.</summary>
    public void PlayAni(string name, bool loop)
    {
        if (skeletonGraphic == null)
            return;

        skeletonGraphic.StartAnimation = name;
        skeletonGraphic.StartLoops = loop;
        skeletonGraphic.Restart();
    }

    /// <summary>Lays an animation over the present one. The figure must be there.</summary>
    public void PlayRandomAni(string name, bool loop) => skeletonGraphic!.Play(1, name, loop);

    public void Dispose()
    {
        if (skeletonGraphic != null)
            skeletonGraphic.SceneObject.Destroy();
        skeletonGraphic = null;
        _loadSkeletonCall = null;

        GiveBack(ref skeletonPath, _skeletonDataAsset, OnSkeletonLoaded);
        GiveBack(ref materialPath, _material, OnMaterialLoaded);
        _skeletonDataAsset = null;
        _material = null;
    }

    private static void GiveBack(ref string path, ResItem? item, ResManager.LoadFinished onLoaded)
    {
        if (item != null)
            item.ReleaseRef();
        else if (path != "")
            ResManager.Instance.CancelLoadRes(path, onLoaded);

        // A second call must not give back what others hold.
        path = "";
    }

    private static ResItem? Take<T>(LoadResult result)
    {
        if (result.item?.res is T)
            return result.item;

        result.item?.ReleaseRef();
        return null;
    }

    private void OnSkeletonLoaded(LoadResult result)
    {
        _skeletonDataAsset = Take<FrameAnimations>(result);
        TryCreate();
    }

    private void OnMaterialLoaded(LoadResult result)
    {
        _material = Take<Material>(result);
        TryCreate();
    }

    private void TryCreate()
    {
        // A screen may have closed meanwhile.
        if (_skeletonDataAsset?.res is not FrameAnimations animations || _material?.res is not Material material || parent == null)
            return;

        var figure = new SceneObject("Skeleton");
        figure.AddComponent<UIRect>().SetParent(parent, false);
        figure.Layer = parent.SceneObject.Layer;
        skeletonGraphic = figure.AddComponent<FrameFigure>();
        skeletonGraphic.Material = material;
        skeletonGraphic.Animations = animations;
        _loadSkeletonCall?.Invoke(this, true);
    }
}
