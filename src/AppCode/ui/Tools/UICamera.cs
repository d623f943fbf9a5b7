/// <summary>Finds the camera that renders the UI.</summary>
internal static class UICamera
{
    private const string Path = "UIRoot/UICamera";

    public static Camera? Find() => SceneObject.Find(Path) is SceneObject found ? found.GetComponent<Camera>() : null;
}
