/*
 * Sets up a walkable area with a wall across the direct way, and lets a figure walk around it.
 * Build adds the ground, the wall with its obstacle, the line and a PathWalker. In each frame, the
 * walker asks for the path, shows it as a line, and places the figure at a growing share of its
 * length.
 */
namespace Bench.Showcase;

/// <summary>A figure that finds a path around a wall.</summary>
internal static class PathfindingExhibit
{
    private static readonly Vector3 s_start = new(-4.2f, 0, -5.6f);
    private static readonly Vector3 s_goal = new(-0.3f, 0, -5.4f);
    private static readonly Vector3 s_wallSize = new(0.35f, 1.4f, 2);

    /// <param name="walker">The figure, which faces +z.</param>
    public static void Build(SceneObject walker)
    {
        // A rectangle of two triangles, which must contain the start, the goal and enough room
        // beside the wall.
        Engine.Current.NavMeshes.Add(new NavMesh([new(-8, 0, -8), new(-8, 0, 0), new(2, 0, 0), new(2, 0, -8)], [0, 1, 2, 0, 2, 3]));
        var wall = new SceneObject("wall").AddComponent<MeshRenderer>();
        wall.Transform.Position = new Vector3(-2.2f, 0, -5.6f);
        (wall.Mesh, wall.SharedMaterial) = (CreateBox(s_wallSize), new Material(Shader.Find("Lit")));
        wall.SharedMaterial.SetColor("_Color", new Color(0.66f, 0.62f, 0.56f));

        // The margin keeps the figure's shoulders out of the wall.
        wall.AddComponent<NavObstacle>().Size = s_wallSize + new Vector3(0.9f, 0, 0.9f);

        var line = new SceneObject("path").AddComponent<LineRenderer>();
        (line.StartWidth, line.EndWidth, line.SharedMaterial) = (0.12f, 0.12f, new Material(Shader.Find("Line")));
        (line.StartColor, line.EndColor) = (new Color(1, 1, 1, 0.3f), new Color(1, 1, 1, 0.9f));
        walker.AddComponent<PathWalker>().Line = line;
    }

    /// <summary>
    /// Creates a box that stands on its origin. It has five sides, since nobody sees the bottom.
    /// </summary>
    private static Mesh CreateBox(Vector3 size)
    {
        var vertices = new List<Vector3>();
        foreach (var (right, up) in new (Vector3 Right, Vector3 Up)[]
        {
            (Vector3.UnitX, Vector3.UnitY), (-Vector3.UnitX, Vector3.UnitY),
            (Vector3.UnitZ, Vector3.UnitY), (-Vector3.UnitZ, Vector3.UnitY), (Vector3.UnitX, Vector3.UnitZ),
        })
        {
            // The cross product points out of the box: for right = x and up = y it is -z, the side
            // toward the camera.
            var front = Vector3.Cross(up, right);
            // Halving gives a cube from -0.5 to 0.5, and the added half unit lifts it, so that y
            // runs from 0 to 1 before scaling. The first corner becomes (-0.175, 0, -1) for the
            // wall.
            foreach (var (x, y) in new[] { (-1, -1), (-1, 1), (1, 1), (1, -1) })
                vertices.Add(((front + right * x + up * y) / 2 + Vector3.UnitY / 2) * size);
        }

        var mesh = new Mesh { Name = "wall" };
        mesh.SetVertices([.. vertices]);
        // Each side has four vertices of its own, so edges stay sharp. Side 1 uses 4, 5, 6 and 4,
        // 6, 7.
        mesh.SetTriangles([.. Enumerable.Range(0, 5).SelectMany(static side => new[] { 0, 1, 2, 0, 2, 3 }.Select(vertex => side * 4 + vertex))]);
        mesh.ComputeNormals();
        return mesh;
    }

    /// <summary>Walks along the path, and stops after two thirds so that the image shows the figure on its way.</summary>
    private sealed class PathWalker : Component, IStep
    {
        private readonly NavPath _path = new();
        private float _progress;

        public LineRenderer? Line { get; set; }

        void IStep.Step(in FrameTime time)
        {
            // The search starts at the fixed start, not at the figure, since the progress counts
            // from there.
            Engine.Current.NavMeshes.FindPath(s_start, s_goal, areaMask: 1, _path);
            // The line is raised a little, or it would lie in the same plane as the ground.
            Line!.SetPoints([.. _path.Waypoints.Select(static waypoint => waypoint + new Vector3(0, 0.03f, 0))]);
            // The limit is reached after about 66 steps, before the 90 frames of the showcase are
            // over.
            _progress = Math.Min(_progress + 0.01f, 0.66f);
            var distance = _progress * _path.Waypoints.Zip(_path.Waypoints.Skip(1), Vector3.Distance).Sum();
            // Uses up the distance segment by segment. With segments of length 1 and 2, the final
            // distance is 1.98, so the figure stands 0.98 into the second one. Without a path the
            // loop does not run, and the figure stays where it is.
            for (var i = 1; i < _path.Waypoints.Count; i++)
            {
                var segment = _path.Waypoints[i] - _path.Waypoints[i - 1];
                if (distance <= segment.Length())
                {
                    Transform.Position = _path.Waypoints[i - 1] + Vector3.Normalize(segment) * distance;
                    Transform.Forward = segment;
                    return;
                }

                distance -= segment.Length();
            }
        }
    }
}
