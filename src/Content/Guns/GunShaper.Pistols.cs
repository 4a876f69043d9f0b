namespace Quellor.Content;

/// <summary>Pieces of pistols and revolvers. Their bore lies lower than that of long guns.</summary>
internal sealed partial class GunShaper
{
    private const float PistolBore = 0.014f;

    /// <summary>Frame, grip and a slide that runs on it, with its sights.</summary>
    /// <param name="front">How far the slide reaches.</param>
    /// <param name="cut">An open top that shows the barrel.</param>
    public GunShaper Pistol(float front, float height = 0.027f, float width = 0.025f, float grip = 0.098f, bool cut = false, bool rail = true)
    {
        const float back = -0.052f;
        var low = PistolBore - height * 0.52f;
        var top = low + height;
        InFurniture().Side([new(back + 0.012f, low + 0.004f), new(front - 0.012f, low + 0.004f), new(front - 0.014f, low - 0.014f), new(0.062f, low - 0.017f), new(0.016f, low - 0.012f), new(-0.032f, low - 0.017f), new(back - 0.002f, low - 0.010f), new(back - 0.008f, low - 0.005f), new(back - 0.006f, low + 0.001f)], width * 0.92f, 0.0035f);
        if (rail)
            for (var i = 0; i < 3; i++) InFurniture(0.7f).Block(front - 0.046f + i * 0.011f, front - 0.041f + i * 0.011f, low - 0.0155f, low - 0.010f, width, 0.0006f);
        Grip(low - 0.006f, grip, 0.049f, width * 1.12f, 0.24f, trigger: false).Trigger(low - 0.012f, 0.012f, 0.062f, 0.030f);
        InMetal(1.3f).Block(-0.002f, 0.014f, low - 0.003f, low + 0.002f, width + 0.003f, 0.0008f).Block(0.030f, 0.040f, low - 0.005f, low, width + 0.002f, 0.0008f);

        Piece("Slide", new Vector3(0f, low, 0f)).InMetal();
        if (cut)
        {
            Block(back, 0.022f, low, top, width, 0.003f).Block(front - 0.030f, front, low, top, width, 0.003f);
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) Block(0.020f, front - 0.028f, low, top - 0.008f, 0.0035f, 0.001f, side * (width * 0.5f - 0.0018f));
        }
        else
        {
            _mesh.Push(new Vector3(0f, low, back)).Extrude(
                [new(-width * 0.5f, 0f), new(width * 0.5f, 0f), new(width * 0.5f, height * 0.72f), new(width * 0.36f, height), new(-width * 0.36f, height), new(-width * 0.5f, height * 0.72f)], front - back, 0.002f, 0.0010f).Pop();
        }

        // Grooves to pull by, and the port.
        InMetal(0.55f);
        for (var i = 0; i < 9; i++) Block(back + 0.005f + i * 0.0036f, back + 0.0066f + i * 0.0036f, low + 0.004f, low + height * 0.70f, width + 0.0005f, 0.0003f);
        for (var i = 0; i < 5; i++) Block(front - 0.028f + i * 0.0036f, front - 0.0264f + i * 0.0036f, low + 0.004f, low + height * 0.64f, width + 0.0005f, 0.0003f);
        if (!cut)
        {
            // The port reaches over the right edge, with the barrel's end in it.
            InShadow().Block(0.010f, 0.044f, low + height * 0.50f, top + 0.0003f, width * 0.56f, 0.0006f, width * 0.235f);
            InSteel().Block(0.012f, 0.042f, low + height * 0.54f, top + 0.0006f, width * 0.50f, 0.0014f, width * 0.275f);
        }

        OpenSights(back + 0.010f, front - 0.010f, top, top, top + 0.0068f);

        Body().InSteel().Rod(0f, front + 0.003f, PistolBore + 0.001f, 0.0064f);
        InShadow().Rod(front + 0.003f, front + 0.0036f, PistolBore + 0.001f, 0.0044f, 10);
        return Point("Socket_Muzzle", 0f, PistolBore + 0.001f, front + 0.003f).Point("Socket_Eject", width * 0.5f, top - 0.004f, 0.026f).Point("Rail", 0f, top, -0.020f)
            .Point("Under", 0f, low - 0.016f, front - 0.034f).Point("Socket_GripL", -0.022f, low - 0.062f, -0.012f);
    }

    /// <summary>The magazine inside the grip; only its foot is seen until it comes out.</summary>
    public GunShaper GripMagazine(float length = 0.089f, float lean = 0.24f, float beyond = 0f)
    {
        var top = PistolBore - 0.030f;
        Piece("Mag", new Vector3(0f, top, -0.004f)).InMetal(0.9f);
        float At(float down) => -0.008f - down * lean;
        var end = length + beyond;
        Side([new(At(0f) + 0.018f, top), new(At(end) + 0.018f, top - end), new(At(end) - 0.016f, top - end), new(At(0f) - 0.016f, top)], 0.020f, 0.002f);
        InFurniture(0.7f).Side([new(At(end) + 0.025f, top - end + 0.003f), new(At(end) + 0.023f, top - end - 0.007f), new(At(end) - 0.021f, top - end - 0.007f), new(At(end) - 0.020f, top - end + 0.003f)], 0.029f, 0.002f);
        return Body();
    }

    /// <summary>Frame, drum, barrel with its rib, hammer and a wooden grip.</summary>
    public GunShaper Revolver(float barrel, float drum, int chambers, float heavy = 0.011f)
    {
        const float bore = 0.022f;
        var axis = bore - drum * 0.62f + 0.004f;
        var line = bore + heavy + 0.0125f;
        InMetal().Side([
            new(-0.040f, 0.030f), new(-0.031f, 0.0362f), new(0.064f, 0.0375f), new(0.071f, 0.0340f), new(0.071f, 0.0020f), new(0.066f, -0.0080f), new(0.054f, -0.0155f),
            new(0.012f, -0.0165f), new(-0.004f, -0.0205f), new(-0.017f, -0.0300f), new(-0.034f, -0.0260f), new(-0.046f, -0.0100f), new(-0.050f, 0.0060f), new(-0.047f, 0.0200f),
        ], 0.019f, 0.004f);
        InShadow().Block(0.004f, 0.058f, -0.010f, 0.0335f, 0.0196f, 0.0005f);
        // A round plate behind the drum, the latch that frees it, and the arm that it swings on.
        InMetal().Carved((-0.014f, axis + drum * 0.60f, axis - drum * 0.60f, 0.022f, 0.2f), (-0.004f, axis + drum * 0.96f, axis - drum * 0.96f, drum * 1.84f, 0f), (0.0040f, axis + drum * 0.98f, axis - drum * 0.98f, drum * 1.92f, 0f));
        Block(0.057f, 0.071f, -0.008f, 0.014f, 0.0215f, 0.003f);
        InMetal(1.4f).Block(-0.030f, -0.016f, 0.004f, 0.012f, 0.004f, 0.0015f, -0.0105f).Pin(-0.030f, -0.012f, 0.0202f).Pin(0.040f, -0.0135f, 0.0200f, 0.0026f);
        InMetal().Rod(0.070f, barrel, bore, heavy, 20);
        Side([new(0.068f, bore + heavy * 0.6f), new(barrel - 0.002f, bore + heavy * 0.6f), new(barrel - 0.002f, bore + heavy + 0.005f), new(0.068f, bore + heavy + 0.005f)], 0.010f, 0.0015f);
        Side([new(0.070f, bore - heavy * 0.5f), new(barrel - 0.004f, bore - heavy * 0.5f), new(barrel - 0.014f, bore - heavy - 0.008f), new(0.070f, bore - heavy - 0.008f)], 0.013f, 0.003f);
        InShadow().Rod(barrel, barrel + 0.0005f, bore, heavy * 0.55f, 12);
        // Its hammer stays below the notch, or it would be all that one sees while aiming.
        InSteel().Side([new(-0.046f, 0.016f), new(-0.035f, 0.031f), new(-0.044f, 0.0355f), new(-0.057f, 0.0395f), new(-0.060f, 0.0365f), new(-0.052f, 0.030f), new(-0.051f, 0.018f)], 0.007f, 0.0012f);
        InFurniture().CarvedDown(
            (0.004f, -0.0470f, -0.0250f, 0.0200f), (-0.008f, -0.0520f, -0.0200f, 0.0245f), (-0.020f, -0.0550f, -0.0165f, 0.0272f), (-0.032f, -0.0570f, -0.0155f, 0.0285f),
            (-0.044f, -0.0595f, -0.0175f, 0.0288f), (-0.056f, -0.0635f, -0.0225f, 0.0285f), (-0.068f, -0.0690f, -0.0285f, 0.0292f), (-0.080f, -0.0750f, -0.0325f, 0.0312f),
            (-0.092f, -0.0805f, -0.0345f, 0.0335f), (-0.102f, -0.0835f, -0.0360f, 0.0342f), (-0.109f, -0.0825f, -0.0400f, 0.0310f), (-0.113f, -0.0780f, -0.0465f, 0.0230f));
        InSteel().Pin(-0.055f, -0.066f, 0.0300f, 0.0030f);
        Trigger(-0.012f, 0.004f, 0.058f, 0.034f);

        // The drum swings out with all that is in it; a loader brings the next rounds.
        Piece("Cylinder", new Vector3(0f, axis, 0.031f)).InMetal(1.2f).Rod(0.006f, 0.030f, axis, drum, 24).Fluted(0.030f, 0.056f, axis, drum, chambers);
        InShadow().InChambers(0.0058f, 0.0064f, axis, drum, chambers);
        Piece("Ejector", new Vector3(0f, axis, 0f), on: "Cylinder").InSteel().Rod(0.0052f, 0.0070f, axis, drum * 0.42f, chambers).Rod(0.050f, 0.084f, axis, 0.0028f, 10);
        Piece("Rounds", new Vector3(0f, axis, 0f), on: "Cylinder").InBrass().InChambers(0.0045f, 0.0070f, axis, drum, chambers);
        Piece("Loader", new Vector3(0f, axis, 0f)).InShadow().Rod(-0.006f, 0.002f, axis, drum * 0.86f, 20).Rod(-0.020f, -0.006f, axis, 0.0055f, 12);
        Piece("LoaderRounds", new Vector3(0f, axis, 0f), on: "Loader").InBrass().InChambers(0.002f, 0.026f, axis, drum, chambers);

        Body().OpenSights(-0.024f, barrel - 0.010f, 0.0365f, bore + heavy + 0.005f, line);
        return Point("Socket_Muzzle", 0f, bore, barrel).Point("Socket_GripR", 0f, -0.053f, -0.038f).Point("Socket_GripL", -0.022f, -0.070f, -0.030f)
            .Point("Rail", 0f, 0.038f, 0.010f).Point("Under", 0f, bore - heavy - 0.008f, barrel - 0.045f).Point("Socket_Eject", 0.02f, 0.02f, 0.02f);
    }

    /// <summary>A drum with a groove between every two chambers.</summary>
    private GunShaper Fluted(float back, float front, float axis, float radius, int chambers)
    {
        Span<Vector2> rim = stackalloc Vector2[chambers * 10];
        for (var i = 0; i < rim.Length; i++)
        {
            var angle = i * MathF.Tau / rim.Length;
            var groove = Math.Max(0f, MathF.Cos(angle * chambers + MathF.PI * (1f - chambers * 0.5f)));
            var (sine, cosine) = MathF.SinCos(angle);
            rim[i] = new Vector2(cosine, sine) * (radius * (1f - 0.13f * groove * groove));
        }

        _mesh.Push(new Vector3(0f, axis, back)).Extrude(rim, front - back, 0.0012f).Pop();
        return this;
    }

    /// <summary>One rod for every chamber.</summary>
    private GunShaper InChambers(float back, float front, float axis, float drum, int chambers)
    {
        for (var i = 0; i < chambers; i++)
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / chambers + MathF.PI * 0.5f);
            Rod(back, front, axis + sine * drum * 0.62f, drum * 0.24f, 10, x: cosine * drum * 0.62f);
        }

        return this;
    }

    /// <summary>A grip with a guard, and a broad blade that points forward.</summary>
    public GunShaper Blade(float length)
    {
        InFurniture().Side([new(-0.045f, -0.105f), new(-0.010f, -0.110f), new(0.026f, 0.004f), new(-0.014f, 0.010f)], 0.028f, 0.007f);
        InMetal(0.7f).Block(-0.020f, 0.034f, 0.004f, 0.016f, 0.050f, 0.004f);
        InSteel().Side([new(0f, 0.012f), new(0.022f, -0.004f), new(length * 0.6f, -0.020f), new(length * 0.9f, -0.010f), new(length, 0.052f), new(length * 0.55f, 0.052f), new(0f, 0.040f)], 0.007f, 0.003f);
        return Point("Socket_Muzzle", 0f, 0.03f, length).Point("Socket_GripL", 0f, -0.05f, 0f).Point("SightRear", 0f, 0.055f, 0f).Point("SightFront", 0f, 0.055f, length * 0.9f);
    }
}
