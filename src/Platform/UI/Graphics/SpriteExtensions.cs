namespace Platform;

public static class SpriteExtensions
{
    extension(Sprite sprite)
    {
        /// <summary>Texture coordinates of the area inside the borders: left, bottom, right, top.</summary>
        public Vector4 InnerUv
        {
            get
            {
                var size = new Vector4(sprite.Texture.Width, sprite.Texture.Height, sprite.Texture.Width, sprite.Texture.Height);
                var (border, outer) = (sprite.Border, sprite.OuterUv);
                return outer + new Vector4(border.X, border.Y, -border.Z, -border.W) / size;
            }
        }
    }
}
