namespace GameEngine.SceneNS;

/// <summary>The types of points that are shown per cell.</summary>
public enum RCNode_Type
{
    RCNode_City = 0,
    RCNode_Event = 1,
    RCNode_Effect = 2,
    RCNode_MaxType = 3,
}
