namespace Quellor;

// The player's own figure tries on what he looks at in his wardrobe, and turns so that he sees it from all sides.
public sealed partial class MenuStage
{
    /// <summary>Degrees a second: while it is looked at, and back to how it stands.</summary>
    private const float Turns = 11f, TurnsBack = 160f;

    private SceneObject? _player;
    private Quaternion _playerStands;
    private byte? _triesOn;
    private float _turned;

    /// <summary>What the figure has on.</summary>
    public byte Worn => _triesOn ?? PlayerOutfits.Selected;

    /// <summary>Null puts on again what the player has chosen.</summary>
    public void TryOn(byte? outfit)
    {
        var before = Worn;
        _triesOn = outfit;
        if (Worn != before && _player.Exists()) OutfitArt.Dress(_player, Worn);
    }

    private void TurnPlayer()
    {
        if (!_player.Exists() || !MenuCine.Live || (_triesOn is null && _turned == 0f)) return;
        _turned = _triesOn is null ? Maths.MoveTowardsAngle(_turned, 0f, TurnsBack * Clock.UnscaledDelta) : Maths.Repeat(_turned + Turns * Clock.UnscaledDelta, 360f);
        if (_triesOn is null && MathF.Abs(Maths.DeltaAngle(_turned, 0f)) < 0.01f) _turned = 0f;
        _player.Transform.Rotation = _playerStands * Look.Yaw(_turned);
    }
}
