/// <summary>Gives its element the layout that is stored for the language, each time it is enabled.</summary>
public sealed class LanguageRectHelper : UIComponent
{
    public RectStructDict rectDict = new();

    public void Apple(LanguageDefine.LanguageType language) => GetTransform(language, create: false)?.ApplyTo(UIRect);

    /// <summary>Stores the element's present layout for a language.</summary>
    public void Save(LanguageDefine.LanguageType language) => GetTransform(language, create: true)!.SetRect(UIRect);

    /// <summary>The first layout for the language.</summary>
    /// <param name="create">Whether a missing one is made from the element's present layout.</param>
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
