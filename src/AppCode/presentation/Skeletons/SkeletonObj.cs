using GameEngine.ResNS;

/// <summary>A 2D skeleton animation in the UI. It appears when both of its files are loaded, and must be disposed of.</summary>
[LuaVisible]
public sealed class SkeletonObj
{
    public Transform parent;
    public AnimatedSprite? skeletonGraphic;
    public string skeletonPath;
    public string materialPath;

    private readonly ResourceHandle _animations;
    private readonly ResourceHandle _material;
    private LoadSkeletonCall? _onLoaded;

    public SkeletonObj(string source, Transform parent, LoadSkeletonCall? callback)
    {
        this.parent = parent;
        skeletonPath = source + "_SkeletonData.assetbundle";
        materialPath = source + "_Material.assetbundle";
        _onLoaded = callback;
        (_animations, _material) = (new ResourceHandle(CreateIfLoaded), new ResourceHandle(CreateIfLoaded));
        _animations.Load(skeletonPath, LoadPriority.Normal);
        _material.Load(materialPath, LoadPriority.Normal);
    }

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

    /// <summary>Plays an animation from the start. Removes an animation that <see cref="PlayRandomAni"/> has added.</summary>
    public void PlayAni(string name, bool loop)
    {
        if (skeletonGraphic == null)
            return;

        skeletonGraphic.StartAnimation = name;
        skeletonGraphic.StartLoops = loop;
        skeletonGraphic.Restart();
    }

    /// <summary>Plays an additional animation over the current one. The skeleton must be loaded.</summary>
    public void PlayRandomAni(string name, bool loop) => skeletonGraphic!.Play(1, name, loop);

    public void Dispose()
    {
        if (skeletonGraphic != null)
            skeletonGraphic.SceneObject.Destroy();
        skeletonGraphic = null;
        _onLoaded = null;
        _animations.Release();
        _material.Release();
    }

    private void CreateIfLoaded()
    {
        // The screen may have been closed in the meantime.
        if (_animations.Asset is not SpriteAnimations animations || _material.Asset is not Material material || parent == null)
            return;

        var obj = new SceneObject("Skeleton");
        obj.AddComponent<UIRect>().SetParent(parent, false);
        obj.Layer = parent.SceneObject.Layer;
        skeletonGraphic = obj.AddComponent<AnimatedSprite>();
        skeletonGraphic.Material = material;
        skeletonGraphic.Animations = animations;
        _onLoaded?.Invoke(this, true);
    }

    [LuaVisible]
    public delegate void LoadSkeletonCall(SkeletonObj skeleton, bool isLoaded);
}
