/// <summary>Applies the layout for the current language each time its element is enabled.</summary>
public sealed class LanguageRectHelper : UIComponent
{
    public RectStructDict rectDict = new();

    /// <summary>Applies the layout that is stored for a language.</summary>
    public void Apple(LanguageDefine.LanguageType language) => GetTransform(language, create: false)?.ApplyTo(UIRect);

    /// <summary>Stores the element's current layout for a language.</summary>
    public void Save(LanguageDefine.LanguageType language) => GetTransform(language, create: true)!.SetRect(UIRect);

    /// <summary>Returns the layout for a language, or null if there is none.</summary>
    /// <param name="create">Whether to store the element's current layout if there is none.</param>
    public RectStruct? GetTransform(LanguageDefine.LanguageType language, bool create)
    {
        rectDict.rectList ??= [];
        var found = rectDict.rectList.Find(layout => layout.language == language);
        if (found == null && create)
            rectDict.rectList.Add(found = new RectStruct(UIRect, language));
        return found;
    }

    protected override void OnEnabled() => Apple(LanguageDefine.instance.language);
}

/// <summary>An element's layouts in all languages.</summary>
public sealed class RectStructDict
{
    public List<RectStruct> rectList = [];
}
