/// <summary>
/// Lets the text element on its object show texts with "#" codes: colours, sizes, pictures, moving faces, badges,
/// underlines and links. They lie over the laid-out text as objects of their own.
/// </summary>
[LuaVisible]
public sealed partial class RichText : UIComponent, IStep
{
    /// <summary>The running ones.</summary>
    private static readonly List<RichText> s_running = [];

    public bool allowLink = true;
    public bool allowUnderline = true;

    /// <summary>Frames from a change of the layout until all is placed again: several changes in a row cost one turn.</summary>
    public int repaintDelayFrame = 3;

    /// <summary>Whether a text that was cut off ends with dots.</summary>
    public bool autoEllipsis;

    /// <summary>How far an underline lies below its line.</summary>
    public float underlinePos = 1;

    private readonly HashMarks m_Marks = new();
    private Text? m_Text;
    private Shadow? m_Shadow;
    private Outline? m_Outline;
    private LinkImageOnClickDelegate? onClickLink;
    private bool m_Inited;

    /// <summary>Frames until the next refresh; -1 for none.</summary>
    private int m_NextRepaintFrame = -1;

    /// <param name="value">What the text gives for the link.</param>
    [LuaVisible]
    public delegate void LinkImageOnClickDelegate(string value);

    /// <summary>Set with codes; read as the text element shows it.</summary>
    public string text
    {
        get => Element.Content;
        set => SetText(value);
    }

    public TextAlignment alignment
    {
        get => Element.Alignment;
        set
        {
            Element.Alignment = value;
            RepaintLater();
        }
    }

    /// <summary>Room that is reserved for pictures already keeps its count of letters until the next text.</summary>
    public int fontSize
    {
        get => Element.FontSize;
        set
        {
            Element.FontSize = value;
            RefreshGeneratorParams();
            RepaintLater();
        }
    }

    public Color color
    {
        get => Element.Color;
        set
        {
            Element.Color = value;
            RepaintLater();
        }
    }

    public float preferredWidth => Element.preferredWidth;

    public float preferredHeight => Element.preferredHeight;

    public UIRect rectTransform => UIRect;

    /// <summary>Scripts may ask for it before the component has started.</summary>
    private Text Element
    {
        get
        {
            Init();
            return m_Text != null ? m_Text : throw new InvalidOperationException($"{Name} has no text element.");
        }
    }

    /// <summary>Places everything anew in all running texts; to call when the window has another size.</summary>
    public static void RefreshScreenSize()
    {
        // Scripts hear of a new size before the screens have it.
        Engine.Current.Ui.UpdateCanvases();
        InitCanvasScaleRate(force: true);
        foreach (var text in s_running)
        {
            text.Repaint();

            // In the middle of a layout, the screens have it only in the next frame.
            text.m_NextRepaintFrame = 0;
        }

        s_scaledCanvas = null;
    }

    /// <summary>Makes the component ready for texts, once until it is disposed of.</summary>
    public void Init()
    {
        if (m_Inited)
            return;

        InitCanvasScaleRate(force: false);
        RemoveGroups();
        m_Text = GetComponent<Text>();
        FindEffects();
        RefreshGeneratorParams();
        m_Inited = true;
    }

    /// <summary>Gives back all that the last text needed.</summary>
    public void Dispose()
    {
        if (!m_Inited)
            return;

        Clear();
        onClickLink = null;
        m_Inited = false;
    }

    /// <summary>Places pictures, links and all else over the text as it is laid out now.</summary>
    public void Repaint()
    {
        if (m_Inited)
            RefreshExtraContents();
    }

    public void SetLinkCallback(LinkImageOnClickDelegate? callback) => onClickLink = callback;

    void IStep.Step(in FrameTime time)
    {
        if (!m_Inited || m_Text == null)
            return;

        if (m_Text.Generator.CharacterCount != m_CurrentCharactersCount)
        {
            m_CurrentCharactersCount = m_Text.Generator.CharacterCount;
            RepaintLater();
        }

        if (m_NextRepaintFrame > 0)
        {
            m_NextRepaintFrame--;
        }
        else if (m_NextRepaintFrame == 0)
        {
            m_NextRepaintFrame = -1;
            RefreshExtraContents();
        }

        for (var i = 0; m_ActiveFaceCount > 0 && i < m_ImageItemList.Count; i++)
        {
            if (m_ImageItemList[i].active)
                m_ImageItemList[i].animation?.Update();
        }
    }

    protected override void OnEnabled()
    {
        s_running.Add(this);

        // The screen may have another size by now.
        if (m_Inited)
            RepaintLater();
    }

    protected override void OnStart() => Init();

    protected override void OnRectChanged()
    {
        if (m_Inited)
            RepaintLater();
    }

    protected override void OnDisabled() => s_running.Remove(this);

    protected override void OnDestroyed() => Dispose();

    private void RepaintLater() => m_NextRepaintFrame = repaintDelayFrame;

    private void SetText(string value)
    {
        ArgumentNullException.ThrowIfNull(value);
        Init();
        Clear();
        m_Marks.Read(value);
        GenerateDisplayContent();
        RefreshExtraContents();
    }

    /// <summary>Gives back all that belongs to the last text.</summary>
    private void Clear()
    {
        m_Marks.Clear();
        m_StringBuilder.Clear();
        s_ImageItemPool.ReleaseAll(m_ImageItemList);
        s_LinkItemPool.ReleaseAll(m_LinkItemList);
        s_UnderlineItemPool.ReleaseAll(m_UnderlineItemList);
        s_CountryCodeItemPool.ReleaseAll(m_CountryCodeItemList);
        m_ActiveFaceCount = 0;
    }

    /// <summary>Hands a string to the text element.</summary>
    private void Show(string text)
    {
        m_CachedText = text;
        Element.Content = text;
    }

    private void FindEffects()
    {
        (m_Shadow, m_Outline) = (null, GetComponent<Outline>());
        foreach (var component in SceneObject.Components)
        {
            if (component is Shadow shadow and not Outline)
                m_Shadow = shadow;
        }
    }
}
