/// <summary>Renders UI canvases to textures, which objects in the world can show.</summary>
[LuaVisible]
public sealed class UIDrawCardScrollHelper : Component
{
    [Saved]
    private int m_Width = 512;
    [Saved]
    private int m_Height = 512;
    [Saved]
    private List<Canvas> m_CanvasList = [];

    /// <summary>One camera per canvas.</summary>
    [Saved]
    private List<Camera> m_CameraList = [];

    private readonly List<RenderTexture> _textures = [];
    private Transform? _parent;

    /// <summary>Creates a texture for each canvas, and hides the canvases.</summary>
    public void Init()
    {
        Dispose();
        _parent = Transform.Parent;
        for (var i = 0; i < m_CanvasList.Count; i++)
        {
            var texture = RenderTexture.Rent(m_Width, m_Height);
            m_CanvasList[i].WorldCamera = m_CameraList[i];
            m_CameraList[i].TargetTexture = texture;
            _textures.Add(texture);
        }

        SceneObject.SetActive(false);
    }

    /// <summary>Shows the canvases so that they are rendered from now on.</summary>
    public void StartRender()
    {
        Transform.SetParent(null);
        Transform.LocalScale = Vector3.One;
        SceneObject.SetActive(true);
    }

    public void StopRender()
    {
        Transform.SetParent(_parent);
        SceneObject.SetActive(false);
    }

    /// <summary>Releases the textures.</summary>
    public void Dispose()
    {
        for (var i = 0; i < _textures.Count; i++)
        {
            if (m_CanvasList[i] != null)
                m_CanvasList[i].WorldCamera = null;
            if (m_CameraList[i] != null)
                m_CameraList[i].TargetTexture = null;
            _textures[i].Return();
        }

        _textures.Clear();
    }

    /// <summary>Shows a canvas on an object in the world.</summary>
    /// <param name="path">Relative to the object's first child.</param>
    public void SetTextureToEffect(int index, SceneObject go, string path) => SetTexture(go, path, _textures[index]);

    public void ClearTextureInEffect(SceneObject go, string path) => SetTexture(go, path, null);

    protected override void OnDestroyed() => Dispose();

    private static void SetTexture(SceneObject go, string path, Texture? texture)
    {
        if (go.Transform.GetChild(0).Find(path) is not Transform found)
            return;

        var renderer = found.SceneObject.GetInChildren<MeshRenderer>(includeInactive: true);
        if (renderer != null && renderer.Material is Material material)
            material.MainTexture = texture;
    }
}
