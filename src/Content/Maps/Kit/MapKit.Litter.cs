namespace Quellor.Content;

/// <summary>Small things that nobody picks up. They lie flat enough to be walked over.</summary>
internal sealed partial class MapKit
{
    /// <summary>Planks, pallets, tyres, papers, weeds, rope and stones.</summary>
    /// <param name="isFree">Where something may lie.</param>
    public void Litter((float From, float To) x, (float From, float To) z, int count, Func<float, float, bool> isFree)
    {
        // A mesh for each part of the ground, so that far ones aren't drawn.
        const int Parts = 4;
        var meshes = new MeshBuilder[Parts * Parts];
        for (var i = 0; i < meshes.Length; i++) meshes[i] = new MeshBuilder();
        for (var i = 0; i < count; i++)
        {
            var at = new Vector3(_looks.Range(x.From, x.To), 0f, _looks.Range(z.From, z.To));
            var kind = _looks.Range(0, 12);
            var turn = _looks.Range(0f, 360f);
            var size = _looks.Range(0.7f, 1.3f);
            if (!isFree(at.X, at.Z)) continue;
            var column = Math.Clamp((int)((at.X - x.From) / (x.To - x.From) * Parts), 0, Parts - 1);
            var row = Math.Clamp((int)((at.Z - z.From) / (z.To - z.From) * Parts), 0, Parts - 1);
            Thing(meshes[row * Parts + column].Push(at, Look.Yaw(turn), new Vector3(size)), kind);
            meshes[row * Parts + column].Pop();
        }

        foreach (var mesh in meshes)
            if (mesh.VertexCount > 0) Backdrop("Litter", mesh.Build("Litter"), Palette.Painted).Get<MeshRenderer>()!.Shadows = ShadowMode.Minor;
    }

    private void Thing(MeshBuilder shape, int kind)
    {
        switch (kind)
        {
            case 0 or 1:
                shape.Painted(Color.Hex("#8f7455").Times(_looks.Range(0.75f, 1.15f))).Box(new Vector3(0f, 0.02f, 0f), new Vector3(0.14f, 0.035f, 1.3f));
                break;
            case 2:
                shape.Painted(Color.Hex("#8a7053"));
                for (var i = 0; i < 5; i++) shape.Box(new Vector3(-0.48f + i * 0.24f, 0.12f, 0f), new Vector3(0.12f, 0.025f, 0.95f));
                foreach (var side in (ReadOnlySpan<float>)[-0.42f, 0f, 0.42f]) shape.Box(new Vector3(0f, 0.055f, side), new Vector3(1.1f, 0.1f, 0.09f));
                break;
            case 3:
                shape.Painted(Color.Hex("#232425")).Lathe([new(0.2f, 0f), new(0.33f, 0.03f), new(0.35f, 0.1f), new(0.33f, 0.17f), new(0.2f, 0.2f), new(0.19f, 0.1f), new(0.2f, 0f)], 12);
                break;
            case 4 or 5:
                shape.Painted(Color.Hex("#ddd6c4"));
                for (var i = _looks.Range(1, 5); i > 0; i--) shape.Push(new Vector3(_looks.Range(-0.7f, 0.7f), 0.006f + i * 0.003f, _looks.Range(-0.5f, 0.5f)), Look.Yaw(_looks.Range(0f, 180f))).Box(Vector3.Zero, new Vector3(0.21f, 0.006f, 0.29f)).Pop();
                break;
            case 6 or 7:
                for (var i = 0; i < 7; i++)
                {
                    var lean = Look.Yaw(i * 51f).Forward();
                    shape.Painted(Color.Hex("#8c8a58").Times(0.8f + 0.06f * i));
                    shape.Triangle(lean * 0.03f, new Vector3(-lean.Z, 0f, lean.X) * 0.035f, lean * 0.16f + new Vector3(0f, 0.24f + 0.03f * i, 0f), new Vector3(lean.X, 0.4f, lean.Z).Direction());
                    shape.Triangle(lean * 0.03f, new Vector3(-lean.Z, 0f, lean.X) * 0.035f, lean * 0.16f + new Vector3(0f, 0.24f + 0.03f * i, 0f), -new Vector3(lean.X, 0.4f, lean.Z).Direction());
                }

                break;
            case 8:
                shape.Painted(Color.Hex("#b9a27c"));
                for (var turn = 0; turn < 3; turn++) shape.Lathe([new(0.2f + turn * 0.06f, 0.01f), new(0.24f + turn * 0.06f, 0.05f), new(0.2f + turn * 0.06f, 0.05f)], 12);
                break;
            default:
                for (var i = _looks.Range(2, 8); i > 0; i--)
                {
                    float grey = _looks.Range(0.5f, 0.85f), stone = _looks.Range(0.05f, 0.15f), away = _looks.Range(0f, 0.7f);
                    shape.Painted(new Color(grey, grey * 0.98f, grey * 0.94f)).Push(Look.Yaw(_looks.Range(0f, 360f)).Forward() * away + new Vector3(0f, stone * 0.25f, 0f), Look.Euler(_looks.Range(-25f, 25f), _looks.Range(0f, 360f)))
                        .Box(Vector3.Zero, new Vector3(stone, stone * 0.6f, stone * 0.8f)).Pop();
                }

                break;
        }
    }
}
