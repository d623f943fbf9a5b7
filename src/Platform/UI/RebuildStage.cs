namespace Platform;

/// <summary>The stages in which changed UI elements are rebuilt.</summary>
public enum RebuildStage
{
    PreLayout,
    Layout,
    PostLayout,
    PreRender,
}
