namespace Quellor;

// A revolver's drum: swung out, emptied, filled from a loader and closed, when the clip says so.
public sealed partial class FPArmsRig
{
    private const float SwingDegrees = 85f, OpenTime = 0.08f, CloseTime = 0.06f, EjectStroke = 0.016f, LoaderBack = 0.034f;

    /// <summary>From the drum's axis to the hinge that it swings on.</summary>
    private static readonly Vector3 Hinge = new(-0.008f, -0.021f, 0f);

    /// <summary>Degrees that a drum which stays in its frame has turned, and how far it is from one chamber to the next.</summary>
    private const float Chamber = 60f;

    private float _turned;

    /// <summary>It has a drum that opens, and what goes into it.</summary>
    public bool HasRevolverParts => _art is { } art && art.cylinder.Exists() && art.ejector.Exists() && art.rounds.Exists() && art.loader.Exists();

    /// <summary>What brings the rounds; it falls when it is empty.</summary>
    public Transform? RevolverLoader => HasRevolverParts ? _art!.loader : null;

    /// <summary>Where the spent cases stick when they fall out.</summary>
    /// <param name="points">Filled, as the world has them.</param>
    public bool RevolverCases(Span<Vector3> points)
    {
        if (!HasRevolverParts) return false;
        var radius = GunArt.LocalBounds(_art!.rounds!).Extents * 0.72f;
        for (var i = 0; i < points.Length; i++)
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / points.Length);
            points[i] = _art.rounds!.TransformPoint(new Vector3(cosine * radius.X, sine * radius.Y, 0.02f));
        }

        return true;
    }

    private void PlaceDrum(GunArt art)
    {
        if (EventTime("cyl_open") is not (>= 0f and var open))
        {
            RestDrum(art);
            return;
        }

        var time = ActionTime;
        float close = EventTime("cyl_close"), casesOut = EventTime("cases_out"), roundsIn = EventTime("rounds_in");
        var (p, q) = (Maths.Clamp01((time - open) / OpenTime), Maths.Clamp01((time - close) / CloseTime));
        var swing = Look.Euler(0f, 0f, SwingDegrees * (1f - (1f - p) * (1f - p)) * (1f - q * q));
        art.cylinder!.SetLocalPose(art.cylinderRest + Hinge + Vector3.Transform(-Hinge, swing), swing);
        var stroke = Part(time, casesOut - 0.06f, casesOut) * (1f - Part(time, casesOut + 0.04f, casesOut + 0.12f));
        if (art.ejector.Exists()) art.ejector.LocalPosition = art.ejectorRest - Vector3.UnitZ * EjectStroke * stroke;
        if (art.rounds.Exists()) Show(art.rounds, time >= roundsIn || time < casesOut);
        if (art.loader.Exists()) PlaceLoader(art, time, roundsIn);
    }

    /// <summary>In the hand until it meets the open drum, then in line with that.</summary>
    private void PlaceLoader(GunArt art, float time, float roundsIn)
    {
        var shown = time >= EventTime("loader_show") && time < EventTime("loader_drop");
        Show(art.loader!, shown);
        if (!shown) return;
        if (art.loaderRounds.Exists()) Show(art.loaderRounds, time < roundsIn);
        var hand = new Frame(rGrip.LocalPosition, rGrip.LocalRotation).To(_left.Held.Of(_config.loaderPos));
        var push = LoaderBack * (1f - Part(time, roundsIn - 0.05f, roundsIn));
        var seated = new Frame(art.cylinder!.LocalPosition - Vector3.UnitZ * (push + 0.031f), art.cylinder.LocalRotation);
        var meets = time < roundsIn ? Part(time, roundsIn - 0.12f, roundsIn - 0.05f) : 1f - Part(time, roundsIn + 0.04f, roundsIn + 0.09f);
        var at = Frame.Mix(hand, seated, meets);
        art.loader!.SetLocalPose(at.At, at.Turn);
    }

    /// <summary>The next chamber comes before the barrel, or before the hand that fills it.</summary>
    public void TurnDrum() => _turned = Maths.Repeat(_turned + Chamber, 360f);

    private void RestDrum(GunArt art)
    {
        art.cylinder!.SetLocalPose(art.cylinderRest, art.ejector.Exists() ? Quaternion.Identity : Look.Around(Vector3.UnitZ, _turned));
        if (art.ejector.Exists()) art.ejector.LocalPosition = art.ejectorRest;
        if (art.rounds.Exists()) Show(art.rounds, true);
        if (art.loader.Exists()) Show(art.loader, false);
    }
}
