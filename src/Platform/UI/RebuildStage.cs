namespace Platform;

/// <summary>The steps in which changed screen elements are brought up to date.</summary>
public enum RebuildStage
{
    PreLayout,
    Layout,
    PostLayout,
    PreRender,
}
