namespace Quellor;

// Where the corners stand and how large their letters are. Looked at in every frame, done when the screen or a choice of the player has changed.
public sealed partial class PlayerHud
{
    private (HudMode Mode, int Wide, float K, int Width, int Height, Rect Safe) _laidOutFor;

    private HudBox _vitals, _radar;

    private static bool IsFull => HudPrefs.Mode == HudMode.Full;

    /// <summary>How wide something at the top may be to stand clear of what hangs in the corners.</summary>
    public float TopRoom => Root.Size.X - 2f * (_radar.x1 + 24f);

    /// <summary>How high something in the middle of the lower edge stands clear of health and money.</summary>
    /// <param name="half">Of its width.</param>
    /// <param name="least">Where it stands when there is room.</param>
    public float FootOver(float half, float least) => 0.5f * Root.Size.X - half < _vitals.x1 + 40f ? Math.Max(least, _vitals.y1 + 10f) : least;

    private void ApplyLayout()
    {
        var now = (HudPrefs.Mode, HudPrefs.Width, HudScale.K, Screen.Width, Screen.Height, Device.SafeArea);
        if (now == _laidOutFor) return;
        _laidOutFor = now;
        var k = HudScale.K;
        // Hidden canvases are laid out only when they show again.
        (Root.SizeDelta, Root.Scale) = (_canvas!.Size / k, new Vector2(k));

        var places = HudCoreLayout.Solve(HudPrefs.Mode, HudEdges.Now, keepOut: null, parentIsSafe: false);
        (_ammoRoot.Position, _ammoRoot.Scale) = (new Vector2(places.ammoX, places.ammoY), new Vector2(places.ammoScale));
        _vitRoot.Position = new Vector2(places.vitX, places.vitY);
        (_vitals, _radar) = (places.vitals, places.radar);
        LayOutAmmo();
        LayOutEquipment();
        LayOutVitals();
        LayOutMoney();
        LayOutMessages();
    }
}
