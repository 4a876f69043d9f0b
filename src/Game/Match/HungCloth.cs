namespace Quellor;

/// <summary>Washing on a line: it stops neither feet nor shots, but nobody sees through it, neither players nor enemies.</summary>
public sealed class HungCloth : Component
{
    private static readonly List<HungCloth> Hanging = new(8);

    /// <summary>Where the line begins and ends.</summary>
    public Vector3 from, to;

    /// <summary>Metres along the line, and above the map's zero.</summary>
    public (float From, float To, float Hem, float Top)[] pieces = [];

    private Vector3 _along, _across;

    public static bool Hides(Vector3 eye, Vector3 point)
    {
        foreach (var line in Hanging)
        {
            float before = Vector3.Dot(eye - line.from, line._across), behind = Vector3.Dot(point - line.from, line._across);
            if (before > 0f == behind > 0f) continue;
            var at = Vector3.Lerp(eye, point, before / (before - behind));
            var along = Vector3.Dot(at - line.from, line._along);
            foreach (ref readonly var piece in line.pieces.AsSpan())
                if (along > piece.From && along < piece.To && at.Y > piece.Hem && at.Y < piece.Top) return true;
        }

        return false;
    }

    protected override void OnEnabled()
    {
        _along = (to - from).Flat().Direction();
        _across = Vector3.Cross(Vector3.UnitY, _along);
        Hanging.Add(this);
    }

    protected override void OnDisabled() => Hanging.Remove(this);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Hanging.Clear();
}
