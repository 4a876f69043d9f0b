namespace Quellor;

// Where the corners stand and how large their letters are. Looked at in every frame, done when the screen or a choice of the player has changed.
public sealed partial class PlayerHud
{
    private (int Choices, float K, int Width, int Height, Rect Safe) _laidOutFor = (-1, 0f, 0, 0, default);

    private static bool IsFull => HudPrefs.Mode == HudMode.Full;

    private void ApplyLayout()
    {
        var now = (HudPrefs.Version, HudScale.K, Screen.Width, Screen.Height, Device.SafeArea);
        if (now == _laidOutFor) return;
        _laidOutFor = now;
        var k = HudScale.K;
        (Root.SizeDelta, Root.Scale) = (CanvasRoot.Size / k, new Vector2(k));

        var places = HudCoreLayout.Solve(HudPrefs.Mode, HudEdges.Now, keepOut: null, parentIsSafe: false);
        (_ammoRoot.Position, _ammoRoot.Scale) = (new Vector2(places.ammoX, places.ammoY), new Vector2(places.ammoScale));
        _vitRoot.Position = new Vector2(places.vitX, places.vitY);
        LayOutAmmo();
        LayOutEquipment();
        LayOutVitals();
        LayOutMoney();
        LayOutMessages();
    }
}
