using System.Globalization;

/// <summary>A faction's badge: its icon and its short name.</summary>
[LuaVisible]
public sealed class UICountryCode : UIComponent
{
    private const string Atlas = "Icon_Faction";
    private const string TextChildName = "Text";

    /// <summary>Distance between the name and the badge's edges, as a fraction of the badge's size.</summary>
    private const float TextMargin = 0.29f;

    private static readonly Dictionary<string, string> s_iconsByFaction = [];
    private static readonly Dictionary<string, string> s_namesByFaction = [];

    /// <summary>Font of the faction's name.</summary>
    public Font? font;

    /// <summary>Width and height of the badge, in UI units.</summary>
    public float size = 36;

    private int _factionId = -1;
    private string? _customName;
    private Image? _image;
    private Text? _text;

    /// <summary>ID of the faction. Setting it also removes the custom name.</summary>
    public int cid
    {
        get => _factionId;
        set
        {
            _factionId = value;
            _customName = null;
            RefreshDisplay(textOnly: false);
        }
    }

    /// <summary>Shown instead of the faction's name.</summary>
    public string? customCid
    {
        get => _customName;
        set
        {
            _customName = value;
            RefreshDisplay(textOnly: true);
        }
    }

    /// <summary>Width that the badge takes up in a line of text.</summary>
    public int width => (int)MathF.Floor(size * 5 / 6);

    private string FactionKey => _factionId.ToString(CultureInfo.InvariantCulture);

    /// <summary>Sets the factions' icons. The table maps IDs to sprite names.</summary>
    public static void InitImageCodeDict(ILuaTable table) => CodeTableReader.Fill(s_iconsByFaction, table);

    /// <summary>Sets the factions' short names. The table maps IDs to names.</summary>
    public static void InitNameCodeDict(ILuaTable table) => CodeTableReader.Fill(s_namesByFaction, table);

    /// <summary>Finds or creates the badge's icon and text.</summary>
    public void Init()
    {
        UIRect.SizeDelta = new Vector2(size);
        _image = GetComponent<Image>();
        if (_image != null)
            _image.Enabled = _image.Sprite != null;
        _text = UIRect.Find(TextChildName) is Transform child ? child.GetComponent<Text>() : AddText();
        if (_text == null)
            return;

        _text.BestFit = true;
        _text.UIRect.Stretch(new Vector2(TextMargin), new Vector2(1 - TextMargin), Vector2.Zero, Vector2.Zero);
    }

    /// <summary>Hides the badge until it shows another faction.</summary>
    internal void Clear()
    {
        if (_image != null)
        {
            _image.Enabled = false;

            // The icon may still be loading.
            USpriteMgr.Instance.CancelSetImageSprite(Atlas, s_iconsByFaction.GetValueOrDefault(FactionKey, ""), _image);
        }

        if (_text != null)
            _text.Content = "";
    }

    private Text AddText()
    {
        var child = new SceneObject(TextChildName) { Layer = SceneObject.Layer };
        child.AddComponent<UIRect>().SetParent(UIRect, keepWorldPosition: false);
        var text = child.AddComponent<Text>();
        text.Alignment = TextAlignment.MiddleCenter;
        text.RaycastTarget = false;
        child.AddComponent<Shadow>();
        return text;
    }

    private void ShowIcon() => _image!.Enabled = true;

    private void RefreshDisplay(bool textOnly)
    {
        var key = FactionKey;
        if (_image == null || _text == null || !s_iconsByFaction.TryGetValue(key, out var icon))
            return;

        if (!textOnly)
        {
            _text.Font = font;

            // Hide the image until the icon is loaded: without a sprite it would be a plain square.
            _image.Enabled = false;
            USpriteMgr.Instance.SetImageSprite(Atlas, icon, _image, "", "", ShowIcon);
            UIRect.SizeDelta = new Vector2(size);
        }

        _text.Content = string.IsNullOrEmpty(_customName) ? s_namesByFaction.GetValueOrDefault(key, "") : _customName;
    }
}
