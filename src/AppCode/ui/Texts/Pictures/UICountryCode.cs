using System.Globalization;

/// <summary>A faction's badge: its icon with its short name on it.</summary>
[LuaVisible]
public sealed class UICountryCode : UIComponent
{
    private const string ATLAS = "Icon_Faction";
    private const string TextName = "Text";

    /// <summary>The part of a badge's side that its name stays away from the edges.</summary>
    private const float Edge = 0.29f;

    private static readonly Dictionary<string, string> s_ImageDict = [];
    private static readonly Dictionary<string, string> s_NameDict = [];

    /// <summary>The name's font.</summary>
    public Font? font;

    /// <summary>The badge's side.</summary>
    public float size = 36;

    private int m_CId = -1;
    private string? m_CustomCId;
    private Image? m_Image;
    private Text? m_Text;

    /// <summary>The faction. A new one shows its own name again.</summary>
    public int cid
    {
        get => m_CId;
        set
        {
            m_CId = value;
            m_CustomCId = null;
            RefreshDisplay(textOnly: false);
        }
    }

    /// <summary>Shown in place of the faction's name.</summary>
    public string? customCid
    {
        get => m_CustomCId;
        set
        {
            m_CustomCId = value;
            RefreshDisplay(textOnly: true);
        }
    }

    /// <summary>The room that the badge takes in a line of text.</summary>
    public int width => (int)MathF.Floor(size * 5 / 6);

    /// <summary>Takes over the factions' icons: faction and sprite.</summary>
    public static void InitImageCodeDict(ILuaTable table) => CodeTable.Fill(s_ImageDict, table);

    /// <summary>Takes over the factions' short names.</summary>
    public static void InitNameCodeDict(ILuaTable table) => CodeTable.Fill(s_NameDict, table);

    /// <summary>Makes the badge's parts.</summary>
    public void Init()
    {
        UIRect.SizeDelta = new Vector2(size);
        m_Image = GetComponent<Image>();
        if (m_Image != null)
            m_Image.Enabled = m_Image.Sprite != null;
        m_Text = UIRect.Find(TextName) is Transform child ? child.GetComponent<Text>() : AddText();
        if (m_Text == null)
            return;

        m_Text.BestFit = true;
        m_Text.UIRect.Stretch(new Vector2(Edge), new Vector2(1 - Edge), Vector2.Zero, Vector2.Zero);
    }

    private Text AddText()
    {
        var child = new SceneObject(TextName) { Layer = SceneObject.Layer };
        child.AddComponent<UIRect>().SetParent(UIRect, keepWorldPlace: false);
        var text = child.AddComponent<Text>();
        text.Alignment = TextAlignment.MiddleCenter;
        text.RaycastTarget = false;
        child.AddComponent<Shadow>();
        return text;
    }

    private void ShowIcon() => m_Image!.Enabled = true;

    private void RefreshDisplay(bool textOnly)
    {
        var key = m_CId.ToString(CultureInfo.InvariantCulture);
        if (m_Image == null || m_Text == null || !s_ImageDict.TryGetValue(key, out var icon))
            return;

        if (!textOnly)
        {
            m_Text.Font = font;

            // Without a sprite an image is a plain square.
            m_Image.Enabled = false;
            USpriteMgr.Instance.SetImageSprite(ATLAS, icon, m_Image, "", "", ShowIcon);
            UIRect.SizeDelta = new Vector2(size);
        }

        m_Text.Content = string.IsNullOrEmpty(m_CustomCId) ? s_NameDict.GetValueOrDefault(key, "") : m_CustomCId;
    }
}
