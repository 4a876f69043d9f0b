namespace Quellor;

// Its guns don't aim at people but at patches of ground: whoever leaves one in time is missed.
public sealed partial class KiteFlight
{
    private const float LeastAccuracy = 0.2f, TooNear = 0.1f, Steep = 0.9f;

    /// <summary>What late waves make of its shots.</summary>
    internal float DamageScale => Math.Min(Enemy.Scaling.damage, AirUnitRules.WaveDamageCap);

    /// <summary>One round somewhere into a patch.</summary>
    /// <param name="along">Over the ground, the way in which the patch is long.</param>
    /// <param name="size">Half its width and half its length.</param>
    /// <param name="worth">Share of the gun's damage.</param>
    internal void Fire(Vector3 muzzle, Vector3 aim, Vector3 along, Vector2 size, float worth)
    {
        if (Type.weapon.Live() is not { } gun) return;
        aim += new Vector3(along.Z, 0f, -along.X) * ((Dice.Rules.Range(-1f, 1f) + Dice.Rules.Range(-1f, 1f)) * 0.5f * size.X) + along * Dice.Rules.Range(-size.Y, size.Y);
        var way = aim - muzzle;
        if (way.Length() < TooNear) return;
        var up = Math.Abs(way.Direction().Y) > Steep ? Transform.Forward : Vector3.UnitY;
        var aimed = new ShotAim(muzzle, way.Direction(), up, Type.aimError / Math.Max(Enemy.Scaling.accuracy, LeastAccuracy), muzzle);
        Ballistics.FireShot(new Gunshot(gun, aimed, ShotMake.Plain, Object, Team.Enemies, Gunshot.AnySeed(), DamageScale * worth));
    }
}
