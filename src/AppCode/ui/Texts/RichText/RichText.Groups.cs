/// <summary>The objects that lie over the text, in a group for each kind. They are hidden when not needed, and used again.</summary>
public sealed partial class RichText
{
    private const string LINK_GO_NAME = "_links";
    private const string IMAGE_GO_NAME = "_imgs";
    private const string UNDERLINE_GO_NAME = "_lines";
    private const string COUNTRYCODE_GO_NAME = "_ccs";

    private UIRect? m_LinkGo;
    private UIRect? m_ImageGo;
    private UIRect? m_UnderlineGo;
    private UIRect? m_CountryCodeGo;

    /// <summary>The text's rectangle as the groups know it.</summary>
    private Vector2 m_CachedPivot;
    private Vector2 m_CachedAnchorMin;
    private Vector2 m_CachedAnchorMax;
    private Vector2 _cachedRectSize;

    /// <summary>Removes what a copied object has brought along.</summary>
    private void RemoveGroups()
    {
        for (var i = UIRect.ChildCount - 1; i >= 0; i--)
        {
            var child = UIRect.GetChild(i).SceneObject;
            if (child.Name is IMAGE_GO_NAME or LINK_GO_NAME or UNDERLINE_GO_NAME or COUNTRYCODE_GO_NAME)
                child.DestroyNow();
        }

        m_LinkGo = m_ImageGo = m_UnderlineGo = m_CountryCodeGo = null;
    }

    /// <summary>Lets the groups count from where the generator does. It comes first: a group takes along what is in it.</summary>
    private void RefreshGameObjectPositions()
    {
        var rect = m_Text!.UIRect;
        if (rect.Pivot == m_CachedPivot && rect.AnchorMin == m_CachedAnchorMin && rect.AnchorMax == m_CachedAnchorMax
            && rect.Rect.Size == _cachedRectSize)
        {
            return;
        }

        (m_CachedPivot, m_CachedAnchorMin, m_CachedAnchorMax) = (rect.Pivot, rect.AnchorMin, rect.AnchorMax);
        _cachedRectSize = rect.Rect.Size;
        Anchor(m_LinkGo);
        Anchor(m_ImageGo);
        Anchor(m_UnderlineGo);
        Anchor(m_CountryCodeGo);
    }

    private void Anchor(UIRect? group)
    {
        if (group == null)
            return;

        group.Pivot = m_CachedPivot;
        group.AnchorMin = m_CachedAnchorMin;
        group.AnchorMax = m_CachedAnchorMax;
        group.LocalPosition = Vector3.Zero;
    }

    /// <summary>Shows or hides a group, which is made at first need.</summary>
    private bool ShowGroup(ref UIRect? group, string name, bool isNeeded)
    {
        if (group == null && isNeeded)
            group = CreateUIGameObject(UIRect, name, setAnchors: true);
        if (group != null)
            group.SceneObject.SetActive(isNeeded);
        return isNeeded;
    }

    private UIRect CreateUIGameObject(UIRect parent, string name, bool setAnchors)
    {
        var rect = new SceneObject(name) { Layer = SceneObject.Layer }.AddComponent<UIRect>();
        rect.SetParent(parent, keepWorldPlace: false);
        rect.SizeDelta = Vector2.Zero;
        if (setAnchors)
            Anchor(rect);
        return rect;
    }

    private static void HideFrom(UIRect parent, int first)
    {
        for (var i = first; i < parent.ChildCount; i++)
            parent.GetChild(i).SceneObject.SetActive(false);
    }

    /// <summary>Puts an object's middle where the generator counts it, in pixels.</summary>
    private static void Place(UIRect rect, float x, float y)
    {
        var position = new Vector3(x * s_CanvasScaleRate, y * s_CanvasScaleRate, 0);
        if (rect.LocalPosition != position)
            rect.LocalPosition = position;
    }
}
