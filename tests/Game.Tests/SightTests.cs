/*
 * Builds the art of every weapon and measures its triangles to see whether sights line up, optics
 * are clear and attachments touch. Triangles brings the meshes into the space of the gun's root,
 * where SightPoint and IronFront are given too, and Hit sends a ray through them. ApplyAttachments
 * changes the art in place, so triangles and sight points must be read again after each call.
 * Other tests check the sight arithmetic alone, or pose the whole view model and look for loose
 * ends in the picture.
 */
namespace Quellor.Game.Tests;

/// <summary>Sights, optics and everything else that is put on a gun: does it sit, and does it make room?</summary>
public sealed class SightTests : GameTest
{
    private static GunArt Art(WeaponData gun) =>
        GunArt.Build(ArtRegistry.I!.Weapon(gun)!, null, Layers.Default, castShadows: false, gun.weaponClass != WeaponClass.Sidearm, gun);

    /// <summary>
    /// Without an entry, or with a scope, the old path is taken even if all else fits. Otherwise
    /// both bodies must be ready with the same number of slots, and not zero: 2 against 1 is
    /// refused, and so is 0 against 0.
    /// </summary>
    [Theory]
    [InlineData(false, true, true, 2, 2, false, SightVariantMath.Path.Legacy)]
    [InlineData(true, true, true, 2, 2, true, SightVariantMath.Path.Legacy)]
    [InlineData(true, true, true, 2, 2, false, SightVariantMath.Path.Variant)]
    [InlineData(true, true, true, 2, 1, false, SightVariantMath.Path.Refused)]
    [InlineData(true, true, true, 0, 0, false, SightVariantMath.Path.Refused)]
    [InlineData(true, true, false, 2, 2, false, SightVariantMath.Path.Refused)]
    public void Two_bodies_are_used_only_when_they_fit_the_gun(bool entry, bool irons, bool ready, int slots, int readySlots, bool scope, SightVariantMath.Path expected) =>
        Assert.Equal(expected, SightVariantMath.Choose(entry, irons, ready, slots, slots, readySlots, scope, out _));

    [Fact]
    public void Crooked_lines_are_turned_level_as_far_as_allowed()
    {
        var crooked = new Vector3(0f, MathF.Tan(5f * Maths.DegreesToRadians), 1f);
        // The line rises by 5 degrees and only 3 may be turned, so 2 are left. The angle that
        // comes out is the full 5, before the limit.
        var turn = SightVariantMath.LevelTurn(Vector3.Zero, crooked, 3f, out var angle);
        Assert.Equal(5f, angle, 3);
        Assert.Equal(2f, Look.Angle(Vector3.Transform(crooked, turn), Vector3.UnitZ), 2);
        // Opposite directions have no cross product to turn about, so an axis has to be chosen.
        // The turn still stops at 30, and the angle reports 180.
        Assert.Equal(30f, Look.Angle(SightVariantMath.FromTo(Vector3.UnitX, -Vector3.UnitX, 30f, out angle), Quaternion.Identity), 2);
        Assert.Equal(180f, angle, 3);

        // A seat that leans too far is a mistake of whoever measured it.
        Assert.Equal(Quaternion.Identity, SightVariantMath.SeatRotation(Look.Euler(5f, 0f).Up(), out var tilt));
        Assert.Equal(5f, tilt, 3);
    }

    /// <summary>Whoever looks through the rear sight finds the front sight in the middle of it, with nothing in the way.</summary>
    [Fact]
    public void The_front_sight_stands_in_the_rear_sight()
    {
        var sighted = 0;
        foreach (var gun in GameAssets.I!.weapons)
        {
            var art = Art(gun);
            if (art.IronFront is not { } front) continue;
            sighted++;
            var away = OffsetOf(front, art);
            Assert.True(away.Length() < 1.5f, $"{gun.Name}: {away} pixels");
            if (gun.hasScope) continue;
            // This line runs through the front sight's own point, so the ray is lifted by 0.6 mm
            // to pass just over it. It starts 0.25 behind the rear sight and reaches 3 far.
            var line = front - art.SightPoint;
            var above = new Vector3(0f, 0.0006f, 0f);
            Assert.True(Hit(Triangles(art, Attachment.None), art.SightPoint + above - line.Direction() * 0.25f, line.Direction() * 3f) is null, $"{gun.Name}: something hides the target");
        }

        // Guns without a front point are skipped above, so without this check the test could pass
        // having measured none.
        Assert.NotEqual(0, sighted);

        // How many pixels a point of an aimed gun lies from the middle of the picture.
        static Vector2 OffsetOf(Vector3 point, GunArt art)
        {
            // Only height and depth are taken from the sight point. With X set to 0, a front sight
            // that stands off the gun's middle plane counts as an error even if the rear sight is
            // off by as much.
            var away = Vector3.Transform(point - art.SightPoint with { X = 0f }, art.SightTurn);
            var depth = art.SightPoint.Z + 0.25f + away.Z;
            return new Vector2(MathF.Atan2(away.X, depth), MathF.Atan2(away.Y, depth)) / SightVariantMath.PixelAngle(47f);
        }
    }

    /// <summary>Folded away, an iron sight may not stand in the window that one looks through.</summary>
    [Fact]
    public void An_optic_is_looked_through_and_not_at_the_sights_behind_it()
    {
        foreach (var gun in GameAssets.I!.weapons)
        {
            var art = Art(gun);
            var bare = (art.SightPoint, art.SightTurn);
            foreach (var optic in Attachments.All.Where(kind => Attachments.SlotOf(kind) == AttachmentSlot.Optic && Attachments.Fits(kind, gun)))
            {
                art.ApplyAttachments(1 << (int)optic);
                Assert.Equal(art.HasSightVariant, art.ShowingOpticReady);
                var meshes = Triangles(art, except: optic);
                // SightTurn makes the line of sight level, so its conjugate leads from level back
                // to the gun's own direction. The eye lies 0.3 behind the sight along it, and the
                // ray of ten times that reaches 3 far.
                var eye = art.SightPoint - Vector3.Transform(Vector3.UnitZ, Quaternion.Conjugate(art.SightTurn)) * 0.3f;
                var way = art.SightPoint - eye;
                Assert.True(Hit(meshes, eye, way * 10f) is null, $"{gun.Name}: something stands in the {optic}");
            }

            // The same art has carried each optic in turn, so this also shows that none of them
            // leaves a shift behind.
            art.ApplyAttachments(0);
            Assert.Equal(bare, (art.SightPoint, art.SightTurn));
        }

        Assert.Empty(Errors);
    }

    /// <summary>Nothing hangs in the air, and nothing is sunk into the gun.</summary>
    [Fact]
    public void Every_attachment_touches_its_gun()
    {
        var wrong = new List<string>();
        foreach (var gun in GameAssets.I!.weapons)
        {
            var art = Art(gun);
            foreach (var kind in Attachments.All)
            {
                if (!Attachments.Fits(kind, gun) || kind == Attachment.ExtendedMag) continue;
                art.ApplyAttachments(1 << (int)kind);
                var mount = art.root.FindDeep($"Att_{kind}")!;
                var at = art.root.InverseTransformPoint(mount.Position);
                var slot = Attachments.SlotOf(kind);
                // Muzzle devices get this far only to show that they have a mount; how they sit
                // isn't measured.
                if (slot == AttachmentSlot.Muzzle) continue;
                // The ray for an optic starts 0.2 above the mount and goes down, for the rest 0.2
                // below and goes up. It is 0.4 long, so a surface level with the mount is met at
                // part 0.5, a gap of 0. At 0.505 the gap is 2 mm of air and is reported; a
                // negative gap is depth sunk into the gun.
                var up = slot == AttachmentSlot.Optic ? -1f : 1f;
                // From the attachment's own side to the gun's surface; its middle may lie over a slot in the gun.
                var gap = float.PositiveInfinity;
                // The smallest gap of three rays counts. If none meets the gun, the gap stays
                // infinite and is reported as well.
                foreach (var z in (ReadOnlySpan<float>)[-0.006f, 0f, 0.006f])
                    if (Hit(Triangles(art, kind), at + new Vector3(0.004f, up * -0.2f, z), new Vector3(0f, up * 0.4f, 0f)) is { } part) gap = Math.Min(gap, part * 0.4f - 0.2f);
                if (mount.FindDeep("Optic_Riser") is { } riser) gap -= riser.LocalScale.Y * mount.LocalScale.Y;
                if (gap is > 0.0015f or < -0.004f) wrong.Add($"{gun.Name} {kind} {gap * 1000f:0.0} mm");
            }
        }

        Assert.True(wrong.Count == 0, string.Join(", ", wrong));
    }

    /// <summary>The slide that carries it stands back then.</summary>
    [Fact]
    public void An_optic_for_an_empty_pistol_sits_where_it_does_on_a_loaded_one()
    {
        var gun = EnemyLoadout.W("Pike9")!;
        var (loaded, empty) = (Art(gun), Art(gun));
        // The slide stands 36 mm back only while the optic is put on. A mount placed by where the
        // slide is, and not by slideRest, would end up that far off once the slide returns.
        empty.slide!.LocalPosition = empty.slideRest - Vector3.UnitZ * 0.036f;
        foreach (var art in (GunArt[])[loaded, empty]) art.ApplyAttachments(1 << (int)Attachment.RedDot);
        empty.slide.LocalPosition = empty.slideRest;
        Assert.Equal(loaded.SightPoint, empty.SightPoint);
        Assert.Equal(loaded.root.FindDeep("Att_RedDot")!.Position, empty.root.FindDeep("Att_RedDot")!.Position);
    }

    /// <summary>Stocks and sleeves have ends that were never meant to be seen, on no screen.</summary>
    [Fact]
    public void Neither_gun_nor_arm_ends_within_the_picture()
    {
        var hands = new SceneObject("Hands camera");
        var eye = hands.Add<Camera>();
        var rig = new SceneObject("Rig").Add<CameraRig>(rig => rig.viewModelCam = eye);
        hands.Transform.SetParent(rig.Transform);
        var view = hands.Add<WeaponViewModel>();
        var seen = new List<string>();
        // Metres: how thick an arm is at its end, and how far behind its grip a gun without a stock may reach.
        const float ArmEnd = 0.05f, StockFrom = 0.1f;
        foreach (var gun in GameAssets.I!.weapons)
        {
            view.Show(new WeaponInstance(gun), 0.01f);
            foreach (var (pose, ads) in ((string, float)[])[("hip", 0f), ("aimed", 1f)])
                foreach (var aspect in (float[])[4f / 3f, 16f / 9f, 1.95f, 19.5f / 9f, 20f / 9f, 21f / 9f])
                {
                    Screen.Resize((int)(720 * aspect), 720);
                    // 40 frames, two thirds of a second, let the pose settle before anything is
                    // measured. The field of view is read only afterwards.
                    for (var i = 0; i < 40; i++) view.Pose(1f / 60f, ads, Vector2.Zero, -1f);
                    eye.FieldOfView = ads > 0f ? view.AimedFieldOfView : rig.viewModelFov;
                    Check($"{gun.Name} {pose} {aspect:0.00}", gun.hasScope && ads > 0f);
                }
        }

        Assert.True(seen.Count == 0, string.Join(", ", seen));

        void Check(string where, bool hidden)
        {
            if (hidden) return;
            var (right, left) = view.Arms!.Ends;
            if (Outside(right, ArmEnd) < 0.03f) seen.Add($"{where} right arm");
            if (Outside(left, ArmEnd) < 0.03f) seen.Add($"{where} left arm");
            var back = view.Art!.root.Object.Get<MeshRenderer>()!.LocalBounds.Min.Z;
            // Only a gun that reaches more than StockFrom behind its root is checked here. The
            // stock just has to be outside, while the arms need 0.03 to spare.
            if (back < -StockFrom && Outside(view.Art.root.TransformPoint(new Vector3(0f, 0.02f, back)), 0.02f) < 0f) seen.Add($"{where} stock");
        }

        // How far a ball lies outside the picture, as a share of it.
        float Outside(Vector3 point, float radius)
        {
            var at = eye.Transform.InverseTransformPoint(point);
            var least = float.PositiveInfinity;
            // What lies behind the eye can't be seen, so it counts as infinitely far outside.
            if (at.Z <= 0.0001f) return least;
            var half = new Vector2(eye.Aspect, 1f) * (at.Z * MathF.Tan(eye.FieldOfView * 0.5f * Maths.DegreesToRadians));
            foreach (var (x, y) in ((float, float)[])[(-radius, 0f), (radius, 0f), (0f, -radius), (0f, radius)])
                least = Math.Min(least, 0.5f * Math.Max(Math.Abs(at.X + x) / half.X, Math.Abs(at.Y + y) / half.Y) - 0.5f);
            // 0 is the edge of the picture and -0.5 its middle. A point at 1.1 times the half
            // width gives 0.05. The least of the ball's four outermost points counts, the one
            // nearest to being seen.
            return least;
        }
    }

    private static List<(Vector3 A, Vector3 B, Vector3 C)> Triangles(GunArt art, Attachment except)
    {
        var found = new List<(Vector3, Vector3, Vector3)>();
        var renderers = new List<MeshRenderer>();
        art.root.Object.GetInChildren(renderers);
        var mount = art.root.FindDeep($"Att_{except}");
        foreach (var renderer in renderers)
        {
            if (mount.Exists() && (renderer.Transform == mount || renderer.Transform.IsBelow(mount))) continue;
            var mesh = renderer.Mesh!;
            // The left matrix applies first: from the part to the world, then into the gun's root.
            var into = renderer.Transform.LocalToWorld * art.root.WorldToLocal;
            Vector3 At(int i) => Vector3.Transform(mesh.Positions[mesh.Indices[i]], into);
            for (var i = 0; i < mesh.Indices.Length; i += 3) found.Add((At(i), At(i + 1), At(i + 2)));
        }

        return found;
    }

    /// <summary>Share of the way to the first triangle.</summary>
    private static float? Hit(List<(Vector3 A, Vector3 B, Vector3 C)> triangles, Vector3 from, Vector3 way)
    {
        float? nearest = null;
        foreach (var (a, b, c) in triangles)
        {
            Vector3 u = b - a, v = c - a, across = Vector3.Cross(way, v);
            var size = Vector3.Dot(u, across);
            // A ray parallel to the triangle, or a triangle without area, would divide by almost
            // zero. Only the size is tested and not the sign, so back sides are hit too.
            if (Math.Abs(size) < 1e-12f) continue;
            var offset = from - a;
            var first = Vector3.Dot(offset, across) / size;
            var turned = Vector3.Cross(offset, u);
            var second = Vector3.Dot(way, turned) / size;
            var part = Vector3.Dot(v, turned) / size;
            // first and second place the point within the triangle, and part is the share of way,
            // so nothing beyond its end counts. While nearest is null the comparison is false,
            // which lets the first hit in.
            if (first >= 0f && second >= 0f && first + second <= 1f && part is >= 0f and <= 1f && !(nearest < part)) nearest = part;
        }

        return nearest;
    }
}
