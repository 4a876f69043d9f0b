namespace Quellor;

/// <summary>The pictures of the menus, by name. Each may be missing.</summary>
public static class MenuArt
{
    public static Texture? Card(string mapId) => Assets.Load<Texture>($"MenuArt/map_{mapId}");

    /// <summary>For the way to the map: large, with words on its left side.</summary>
    public static Texture? Graded(string mapId) => Assets.Load<Texture>($"MenuArt/map_{mapId}_grade");

    /// <summary>A picture that covers its parent, whatever shape that has, without being distorted.</summary>
    /// <param name="pans">Wanders slowly over the picture, where menus may move.</param>
    public static UiRawImage Cover(string name, UiRect parent, bool pans = false)
    {
        var image = UiKit.Stretch(name, parent).Object.Add<UiRawImage>();
        image.IsTarget = false;
        image.Object.Add<CoverFit>(fit => fit.Pans = pans);
        return image;
    }

    /// <summary>Shows a picture, or a dark plate without one.</summary>
    public static void Show(UiRawImage image, Texture? art, Color without)
    {
        image.Texture = art;
        image.Color = art is null ? without : Color.White;
        image.Object.Get<CoverFit>()?.Fit();
    }

    /// <summary>Cuts off what sticks out, anew whenever the shape of its place changes.</summary>
    private sealed class CoverFit : Component
    {
        /// <summary>Seconds from one side to the other, and how much of the picture is seen meanwhile.</summary>
        private const float PanSeconds = 26f, PanPart = 0.9f;

        private float _fitted, _panned = 0.5f * PanSeconds;

        public bool Pans { get; set; }

        public void Fit()
        {
            var image = Object.Get<UiRawImage>()!;
            if (!image.Texture.Exists() || image.Rect.Height < 1f) return;
            float wanted = _fitted = image.Rect.Width / image.Rect.Height, has = (float)image.Texture.Width / image.Texture.Height;
            var part = has > wanted ? new Vector2(wanted / has, 1f) : new Vector2(1f, has / wanted);
            if (Pans) part *= PanPart;
            var way = Pans ? Maths.SmoothStep(0f, 1f, MathF.Abs(Maths.Repeat(_panned / PanSeconds, 2f) - 1f)) : 0.5f;
            image.Window = new Rect((1f - part.X) * way, (1f - part.Y) * 0.5f, part.X, part.Y);
        }

        protected override void OnLateUpdate()
        {
            if (Pans && MenuCine.Live)
            {
                _panned += Clock.UnscaledDelta;
                Fit();
                return;
            }

            var rect = Object.Get<UiRect>()!;
            if (rect.Height >= 1f && MathF.Abs(rect.Width / rect.Height - _fitted) > 0.001f) Fit();
        }
    }
}
