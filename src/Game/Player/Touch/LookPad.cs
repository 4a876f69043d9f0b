namespace Quellor;

/// <summary>The finger that looks around, wherever on its side of the glass it landed.</summary>
public sealed class LookPad
{
    private const int Nobody = -1;

    private int _finger = Nobody;

    public bool IsFree => _finger == Nobody;

    public bool Owns(int finger) => finger == _finger;

    /// <param name="anywhere">Nobody walks: the whole glass is for looking.</param>
    public bool TryClaim(int finger, Vector2 at, bool anywhere)
    {
        var fromSide = at.X / Screen.Width;
        if (TouchLayout.LeftHanded) fromSide = 1f - fromSide;
        return IsFree && (anywhere || fromSide >= TouchLayout.StickZoneFraction) && Take(finger);
    }

    /// <summary>A finger that has left what it held.</summary>
    public bool Take(int finger)
    {
        if (IsFree) _finger = finger;
        return Owns(finger);
    }

    public void Release() => _finger = Nobody;
}
