namespace Quellor.Content;

/// <summary>Larger things that a port is made of.</summary>
internal sealed partial class MapKit
{
    /// <summary>A roof on four posts.</summary>
    public void Canopy(string name, (float From, float To) x, (float From, float To) z, float height)
    {
        var posts = new Piece(name + " steel");
        foreach (var px in (ReadOnlySpan<float>)[x.From + 0.1f, x.To - 0.1f])
            foreach (var pz in (ReadOnlySpan<float>)[z.From + 0.1f, z.To - 0.1f])
                posts.Bevelled(new Vector3(px - 0.07f, 0f, pz - 0.07f), new Vector3(px + 0.07f, height, pz + 0.07f), 0.015f);
        posts.Stand(_group, Palette.Trim);
        var top = new Piece(name + " roof");
        top.Block(new Vector3(x.From - 0.2f, height, z.From - 0.2f), new Vector3(x.To + 0.2f, height + 0.12f, z.To + 0.2f));
        top.Stand(_group, Palette.Roof);
    }

    /// <summary>A block of sacks under a net.</summary>
    public void SackStack((float From, float To) x, (float From, float To) z, float height)
    {
        var piece = new Piece("Salt sack stack");
        piece.Solid(new Vector3(x.From, 0f, z.From), new Vector3(x.To, height, z.To));
        var shape = piece.Shape;
        shape.TextureScale = 0f;
        shape.Painted(Color.Hex("#8a8272")).Box(new Vector3((x.From + x.To) * 0.5f, height * 0.45f, (z.From + z.To) * 0.5f), new Vector3(x.To - x.From - 0.3f, height * 0.9f, z.To - z.From - 0.3f));
        shape.TextureScale = 1f;
        const float Long = 0.75f, Tall = 0.22f;
        var sack = Props.Sack(Long + 0.02f, 0.52f, Tall + 0.02f);
        for (var y = Tall * 0.5f; y < height; y += Tall)
            for (var px = x.From + Long * 0.5f; px < x.To; px += Long)
                for (var pz = z.From + 0.25f; pz < z.To; pz += 0.5f)
                {
                    if (px > x.From + Long && px < x.To - Long && pz > z.From + 0.5f && pz < z.To - 0.5f && y < height - Tall) continue;
                    var light = _dice.Range(0.72f, 0.92f);
                    shape.Paint = new Color(light, light * 0.97f, light * 0.9f);
                    shape.Push(new Vector3(px, y, pz), Look.Yaw(_dice.Range(-6f, 6f))).Append(sack).Pop();
                }

        piece.Stand(_group, _sack);
    }

    /// <summary>A steel basin in which brine has dried to a crust.</summary>
    public void SaltPan((float From, float To) x, (float From, float To) z, float height)
    {
        var piece = new Piece("Salt pan");
        const float Rim = 0.12f;
        piece.Shape.Painted(new Color(0.78f, 0.62f, 0.5f), new Color(0.95f, 0.9f, 0.85f));
        piece.Solid(new Vector3(x.From, 0f, z.From), new Vector3(x.To, height, z.To));
        foreach (var (low, high) in (ReadOnlySpan<(Vector3, Vector3)>)
                 [
                     (new(x.From, 0f, z.From), new(x.To, height, z.From + Rim)), (new(x.From, 0f, z.To - Rim), new(x.To, height, z.To)),
                     (new(x.From, 0f, z.From), new(x.From + Rim, height, z.To)), (new(x.To - Rim, 0f, z.From), new(x.To, height, z.To)),
                 ]) piece.Shape.BevelBox((low + high) * 0.5f, high - low, 0.03f);
        for (var px = x.From + 0.6f; px < x.To; px += 1.4f)
            foreach (var pz in (ReadOnlySpan<float>)[z.From - 0.05f, z.To + 0.05f]) piece.Shape.BevelBox(new Vector3(px, height * 0.5f, pz), new Vector3(0.1f, height, 0.1f), 0.015f);
        piece.Stand(_group, Palette.Plates);
        var crust = Field("Salt crust", (x.From + Rim, x.To - Rim), (z.From + Rim, z.To - Rim), height - 0.16f, 0.5f, (px, pz) =>
        {
            var light = 0.78f + 0.3f * Noise.Layered(px * 0.9f, pz * 0.9f, 3);
            return new Color(light, light * 0.98f, light * 0.96f);
        });
        Backdrop("Salt crust", crust, Palette.Salt);
    }

    /// <summary>A riveted vessel on feet, with pipes that end in the air.</summary>
    public void Boiler(Vector3 foot, float radius, float height)
    {
        var shape = new MeshBuilder();
        shape.Painted(new Color(0.72f, 0.58f, 0.48f)).Lathe([new(radius * 0.8f, 0f), new(radius, 0.35f), new(radius, height - 0.9f), new(radius * 0.75f, height - 0.25f), new(0f, height)], 20, 25f);
        shape.Painted(new Color(0.5f, 0.42f, 0.38f));
        foreach (var y in (ReadOnlySpan<float>)[0.7f, height * 0.5f, height - 1.1f]) shape.Cylinder(new Vector3(0f, y, 0f), new Vector3(0f, y + 0.12f, 0f), radius + 0.04f, 20, caps: false);
        shape.Painted(new Color(0.62f, 0.64f, 0.62f));
        shape.Tube([new(0f, height - 0.1f, 0f), new(0f, height + 2f, 0f), new(-0.5f, height + 2.6f, 0f), new(-6f, height + 2.6f, 0f)], 0.2f, 8);
        shape.Tube([new(0f, height * 0.6f, -radius), new(0f, height * 0.6f, -radius - 0.6f), new(0f, height + 1f, -radius - 0.9f), new(0f, height + 4.6f, -radius - 0.9f)], 0.13f, 7);
        var made = Put("Boiler tank", shape.Build("Boiler tank"), Palette.Plates, foot);
        made.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (new MeshBuilder().Cylinder(Vector3.Zero, new Vector3(0f, height, 0f), radius, 12).Build("Boiler tank"), true));
    }

    /// <summary>A floor on posts with a railing on its open sides.</summary>
    public void Gallery(string name, (float From, float To) x, (float From, float To) z, float height)
    {
        var piece = new Piece(name);
        piece.Shape.Painted(new Color(0.8f, 0.82f, 0.84f), Color.White);
        piece.Bevelled(new Vector3(x.From, height - 0.16f, z.From), new Vector3(x.To, height, z.To), 0.02f);
        for (var px = x.From + 0.15f; px < x.To; px += 3.8f) piece.Bevelled(new Vector3(px - 0.08f, 0f, z.From + 0.05f), new Vector3(px + 0.08f, height - 0.16f, z.From + 0.21f), 0.015f);
        // The railing stops feet, not bullets.
        for (var px = x.From; px < x.To + 0.1f; px += 1.63f) piece.Shape.Box(new Vector3(px, height + 0.52f, z.From + 0.05f), new Vector3(0.05f, 1.04f, 0.05f));
        foreach (var y in (ReadOnlySpan<float>)[0.5f, 1.04f]) piece.Shape.Box(new Vector3((x.From + x.To) * 0.5f, height + y, z.From + 0.05f), new Vector3(x.To - x.From, 0.045f, 0.045f));
        piece.Shape.Painted(Color.Hex("#e0b04a")).Box(new Vector3((x.From + x.To) * 0.5f, height - 0.07f, z.From - 0.012f), new Vector3(x.To - x.From, 0.1f, 0.02f));
        piece.Solid(new Vector3(x.From, height + 1f, z.From), new Vector3(x.To, height + 1.06f, z.From + 0.08f)).Solid(new Vector3(x.From, height + 0.46f, z.From), new Vector3(x.To, height + 0.54f, z.From + 0.08f));
        piece.Stand(_group, Palette.Steel);
    }

    /// <summary>A heap of salt, too steep to walk on.</summary>
    public void Mound((float From, float To) x, (float From, float To) z, float height)
    {
        var size = new Vector3(x.To - x.From, height, z.To - z.From) * 0.5f;
        var heap = new MeshBuilder { Paint = new Color(0.97f, 0.97f, 0.98f) };
        heap.Push(Vector3.Zero, scale: new Vector3(size.X, 1f, size.Z)).Lathe([new(1f, 0f), new(0.62f, height * 0.55f), new(0.3f, height * 0.92f), new(0f, height)], 14, 80f).Pop();
        var mesh = heap.Build("Salt mound");
        var made = Put("Salt mound", mesh, Palette.Salt, new Vector3((x.From + x.To) * 0.5f, 0f, (z.From + z.To) * 0.5f));
        made.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (mesh, false));
    }
}
