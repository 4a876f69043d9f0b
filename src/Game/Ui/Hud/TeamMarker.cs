namespace Quellor;

/// <summary>An olive sign over each soldier of a called team, smaller the farther he is: a chevron, a shield, or the cross of a medic.</summary>
[Order(late: PlayerHud.LateOrder + 10)]
public sealed class TeamMarker : Component
{
    /// <summary>Side of a sign near by and far away, and the metres for both.</summary>
    private const float NearPx = 55f, FarPx = 20f, NearM = 5f, FarM = 60f;

    private const float AboveFeet = 2.15f;

    /// <summary>Share of the picture beyond its rim where a sign still shows a part of itself.</summary>
    private const float Beyond = 0.02f;

    public static readonly Color Olive = new(0.86f, 0.8f, 0.34f, 0.95f);

    private static readonly Vector2 Middle = new(0.5f), Foot = new(0.5f, 0f);

    /// <summary>In the palettes for whoever can't tell red from green, enemies are nearly olive.</summary>
    private static Color Ink => GameSettings.CurrentPalette == 0 ? Olive : GameSettings.CompanionColor;

    private readonly List<UiImage> _pool = new(6);
    private UiRect? _layer;

    public static Sprite ChevronStar => Glyph("TeamChevronStar", TeamGlyphs.Chevron);

    public static Sprite ShieldStar => Glyph("TeamShieldStar", TeamGlyphs.Shield);

    public static Sprite MedicCross => Glyph("TeamMedicCross", TeamGlyphs.Cross);

    /// <param name="metres">From the eye.</param>
    public static float SideAt(float metres) => NearPx - (NearPx - FarPx) * Maths.Clamp01((metres - NearM) / (FarM - NearM));

    protected override void OnLateUpdate()
    {
        if (PlayerHud.Local.Live()?.Root.Live() is not { } root) return;
        if (!_layer.Exists() || _layer.Parent != root)
        {
            _layer = UiKit.Stretch("TeamMarkers", root);
            _layer.Transform.SiblingIndex = 2;
            _pool.Clear();
        }

        var used = 0;
        if (!SignalJamField.IsUp && GameSession.I.Live() is not { IsGameOver: true } && PlayerCombat.Local.Live()?.rig.Live()?.cam.Live() is { } eye)
            foreach (var companion in CompanionAI.All)
                if (companion is { IsTeam: true, IsSpawned: true } && companion.Health is { IsDead: false } && Show(used, companion, eye, root.Size)) used++;
        for (var i = used; i < _pool.Count; i++)
            if (_pool[i].Object.ActiveSelf) _pool[i].Object.SetActive(false);
    }

    private static Sprite Glyph(string name, Func<float, float, float> shape) => TeamGlyphs.Make(name, shape);

    private bool Show(int index, CompanionAI companion, Camera eye, Vector2 size)
    {
        var place = companion.Transform.Position + Vector3.UnitY * AboveFeet;
        var seen = eye.WorldToViewport(place);
        if (seen.Z <= 0.2f || seen.X is < -Beyond or > 1f + Beyond || seen.Y is < -Beyond or > 1f + Beyond) return false;
        if (index == _pool.Count) _pool.Add(UiKit.Image("TeamChevron", _layer!, Middle, Foot, Vector2.Zero, new(NearPx), Olive, ChevronStar));
        var image = _pool[index];
        var soldier = companion.Object.Get<TeamSoldier>()!;
        image.Sprite = soldier.kind == TeamKind.Shield ? ShieldStar : soldier.job == SupportRole.Medic ? MedicCross : ChevronStar;
        image.Color = Ink;
        image.Rect.SizeDelta = new Vector2(SideAt(Vector3.Distance(eye.Transform.Position, companion.Transform.Position)));
        image.Rect.Position = size * (new Vector2(seen.X, seen.Y) - Middle);
        if (!image.Object.ActiveSelf) image.Object.SetActive(true);
        return true;
    }
}
