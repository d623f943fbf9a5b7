namespace Platform;

public enum WayObstacleShape
{
    Capsule,
    Box,
}
