namespace Quellor;

// What the hands do with the gun: reloads and blows. The left hand travels, the right one keeps the grip.
public sealed partial class WeaponViewModel
{
    /// <summary>Below the view, where pouches are, as the gun sees it.</summary>
    private static readonly Vector3 Pouch = new(-0.10f, -0.34f, -0.04f);

    private static readonly Vector3 ReloadShift = new(-0.045f, 0.055f, 0.03f), ReloadTurn = new(-14f, 9f, -24f);
    private static readonly Vector3 BlowShift = new(-0.10f, 0.05f, 0.13f), BlowTurn = new(-8f, -42f, 28f);

    private float _tilt;

    /// <summary>Where the left hand is, in the gun's space, and how much it has let go of its usual place.</summary>
    private Vector3 _leftHand;
    private float _leftAway;

    private void Handle(ref Vector3 place, ref Quaternion turn, float blow, float delta)
    {
        var reloading = _gun!.IsReloading;
        _tilt = Maths.MoveTowards(_tilt, reloading ? 1f : 0f, delta * 5f);
        var tilt = Maths.SmoothStep(0f, 1f, _tilt);
        if (reloading && _gun.data.reloadPerShell) LoadShell(_gun.ReloadProgress);
        else if (reloading) ChangeMagazine(_gun.ReloadProgress, _gun.LastReloadWasEmpty, ref tilt);
        else RestParts(delta);

        place += ReloadShift * tilt;
        turn *= Look.Euler(ReloadTurn * tilt);
        if (blow < 0f) return;
        var swing = MathF.Sin(Maths.Clamp01(blow) * MathF.PI);
        place += BlowShift * swing;
        turn *= Look.Euler(BlowTurn * swing);
    }

    /// <summary>To the magazine, down with it, up with a full one; after an empty one, the bolt.</summary>
    private void ChangeMagazine(float progress, bool wasEmpty, ref float tilt)
    {
        var seated = wasEmpty ? 0.62f : 0.80f;
        var (grab, gone, back) = (seated * 0.22f, seated * 0.46f, seated * 0.58f);
        var rest = _art!.magRest;
        var hold = rest + new Vector3(0f, -0.07f, 0.01f);
        var down = progress < grab ? 0f : progress < gone ? Part(progress, grab, gone) : progress < back ? 1f : 1f - Part(progress, back, seated);
        if (_art.magazine.Exists()) _art.magazine.LocalPosition = rest + (Pouch - hold) * down;
        _leftHand = Vector3.Lerp(hold, Pouch, down);
        _leftAway = Part(progress, 0f, grab);
        if (progress < seated) return;

        if (wasEmpty && _art.slide.Exists() && progress < 0.92f)
        {
            // Pulled back, and let go.
            var pull = MathF.Sin(Part(progress, 0.70f, 0.88f) * MathF.PI);
            var slide = _art.slideRest - Vector3.UnitZ * 0.045f * pull;
            _art.slide.LocalPosition = slide;
            _leftHand = Vector3.Lerp(hold, _art.slideRest + new Vector3(-0.03f, 0.005f, -0.045f * pull), Part(progress, seated, 0.70f));
            tilt *= 1f - 0.4f * Part(progress, 0.70f, 0.9f);
            return;
        }

        _leftAway = 1f - Part(progress, wasEmpty ? 0.92f : seated, 1f);
    }

    /// <summary>From the pouch into the gun, once for every shell.</summary>
    private void LoadShell(float progress)
    {
        var port = _art!.eject.LocalPosition with { X = 0f, Y = -0.02f };
        _leftHand = Vector3.Lerp(Pouch, port, Maths.SmoothStep(0f, 1f, MathF.Sin(progress * MathF.PI)));
        _leftAway = Math.Min(1f, _leftAway + 0.12f);
    }

    private void RestParts(float delta)
    {
        _leftAway = Maths.MoveTowards(_leftAway, 0f, delta * 5f);
        if (_art!.magazine.Exists()) _art.magazine.LocalPosition = _art.magRest;
    }

    private static float Part(float progress, float from, float to) => Maths.SmoothStep(0f, 1f, (progress - from) / (to - from));
}
