namespace Quellor;

/// <summary>How hard a shot of each kind of gun is felt: the gun in the hand, the view, the flash, the sound.</summary>
internal static class PunchTable
{
    /// <summary>One row a <see cref="FeelV4Punch.Kind"/>, in that order.</summary>
    public static readonly FeelV4Punch.Profile[] Rows =
    [
        //  spring       gun: metres                         degrees             metres   recoil  view: degrees, m, s       flash         light thump         tail
        //  omega zeta   back    up       side     pitch yaw    roll  shake    ref    fov    back     recover  scale  bright        volume pitch
        /* Rifle         */ new(50f, 0.75f, 0.009f, 0.003f,  0.0008f, 1.8f, 0.3f,  0.7f, 0f,      0.62f, 0.14f, 0.002f,  0.1f,  1.15f, 1.2f,  1.1f, 0.3f,  1f,    0.35f),
        /* SMG           */ new(70f, 0.75f, 0.006f, 0.002f,  0.0006f, 1.2f, 0.25f, 0.6f, 0f,      0.5f,  0.1f,  0.0015f, 0.08f, 1.12f, 1.15f, 0.9f, 0.24f, 1.25f, 0.28f),
        /* MachinePistol */ new(70f, 0.75f, 0.006f, 0.0025f, 0.0006f, 1.4f, 0.3f,  0.7f, 0f,      0.5f,  0.1f,  0.0015f, 0.08f, 1.1f,  1.15f, 0.8f, 0.2f,  1.3f,  0.25f),
        /* Pistol        */ new(42f, 0.7f,  0.008f, 0.004f,  0.0006f, 3.2f, 0.35f, 0.6f, 0f,      1.35f, 0.16f, 0.002f,  0.12f, 1.12f, 1.2f,  1f,   0.26f, 1.15f, 0.3f),
        /* LMG           */ new(38f, 0.55f, 0.008f, 0.0025f, 0.001f,  1.4f, 0.45f, 0.9f, 0.0016f, 0.7f,  0.18f, 0.0025f, 0.12f, 1.15f, 1.2f,  1.2f, 0.34f, 0.92f, 0.38f),
        /* DMR           */ new(50f, 1.5f,  0.016f, 0.005f,  0.001f,  3.5f, 0.45f, 1f,   0f,      2.4f,  0.28f, 0.003f,  0.16f, 1.18f, 1.25f, 1.4f, 0.38f, 0.9f,  0.4f),
        /* Sniper        */ new(45f, 1.8f,  0.024f, 0.007f,  0.0012f, 5.5f, 0.55f, 1.4f, 0f,      4f,    0.36f, 0.004f,  0.22f, 1.2f,  1.3f,  1.6f, 0.45f, 0.82f, 0.45f),
        /* Shotgun       */ new(40f, 1.6f,  0.028f, 0.008f,  0.0015f, 6.5f, 0.7f,  1.6f, 0f,      2.8f,  0.4f,  0.005f,  0.22f, 1.2f,  1.3f,  1.8f, 0.48f, 0.78f, 0.42f),
        /* Launcher      */ new(40f, 2f,    0.03f,  0.01f,   0.0012f, 7f,   0.6f,  1.2f, 0f,      1f,    0.4f,  0.005f,  0.26f, 1f,    1f,    0f,   0.4f,  0.7f,  0f),
    ];
}
