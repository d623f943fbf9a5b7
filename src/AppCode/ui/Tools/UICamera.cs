/// <summary>Finds the camera that renders the UI.</summary>
internal static class UICamera
{
    private const string ObjectPath = "UIRoot/UICamera";

    public static Camera? Find() => SceneObject.Find(ObjectPath) is SceneObject found ? found.GetComponent<Camera>() : null;
}
