using Hold = Quellor.Content.HandShape.Hold;

namespace Quellor.Content;

/// <summary>Lays the picture of <see cref="GlovePattern"/> on hands: all fingers share a strip of it, the thumb has one, and so has each side of the hand.</summary>
internal static class GloveCut
{
    private const int Thumb = 0, Back = 5, Palm = 6;

    /// <summary>Metres above and below the middle of the hand where its sides begin.</summary>
    private const float Flat = 0.008f;

    /// <summary>Gives each face its place on the picture. Where two pieces are sewn together, the corners between them are there twice.</summary>
    public static Mesh Lay(Mesh mesh, Func<Vector3, Hold> handAt)
    {
        var known = new Dictionary<(int Corner, int Piece), int>();
        var (corners, places, indices) = (new List<int>(), new List<Vector2>(), new int[mesh.Indices.Length]);
        for (var face = 0; face < indices.Length; face += 3)
        {
            var own = mesh.Indices.AsSpan(face, 3);
            var middle = (mesh.Positions[own[0]] + mesh.Positions[own[1]] + mesh.Positions[own[2]]) / 3f;
            var hand = handAt(middle);
            var piece = PieceAt(hand, middle, mesh.Normals[own[0]] + mesh.Normals[own[1]] + mesh.Normals[own[2]]);
            for (var i = 0; i < 3; i++)
            {
                if (!known.TryGetValue((own[i], piece), out var corner))
                {
                    known[(own[i], piece)] = corner = corners.Count;
                    corners.Add(own[i]);
                    places.Add(piece < Back ? OnFinger(hand, piece, mesh.Positions[own[i]]) : OnHand(hand, piece == Back, mesh.Positions[own[i]]));
                }

                indices[face + i] = corner;
            }
        }

        return new Mesh
        {
            Name = mesh.Name, Positions = Pick(mesh.Positions), Normals = Pick(mesh.Normals), Colors = Pick(mesh.Colors), Weights = Pick(mesh.Weights),
            Coordinates = [.. places], Indices = indices, Parts = mesh.Parts, BindPoses = mesh.BindPoses,
        }.Changed();

        T[] Pick<T>(T[] all) => [.. corners.Select(corner => all[corner])];
    }

    private static int PieceAt(Hold hand, Vector3 point, Vector3 normal)
    {
        var (nearest, piece) = (float.MaxValue, Back);
        for (var finger = 0; finger < 5; finger++)
        {
            var away = hand.Finger(finger).Nearest(point).Away;
            if (away < nearest) (nearest, piece) = (away, finger);
            if (finger == Thumb) continue;
            var root = hand.Finger(finger).Root;
            var foot = hand.Wrist + (root - hand.Knuckles) * 0.42f;
            var part = Maths.Clamp01(Vector3.Dot(point - foot, root - foot) / (root - foot).LengthSquared());
            var bone = Vector3.Distance(point, Vector3.Lerp(foot, root, part)) - 0.014f;
            if (bone < nearest) (nearest, piece) = (bone, Back);
        }

        return piece == Back && Vector3.Dot(normal, hand.Back) < 0f ? Palm : piece;
    }

    private static Vector2 OnFinger(Hold hand, int finger, Vector3 point)
    {
        var own = hand.Finger(finger);
        var (_, joint, along) = own.Nearest(point);
        var way = own.Way(joint);
        var outside = finger == Thumb ? (own.Last - hand.Fingers[1].Last).OnPlane(way).Direction() : Vector3.Cross(hand.Fingers[3].Root - hand.Fingers[0].Root, way).Direction();
        if (finger != Thumb && Vector3.Dot(Vector3.Cross(hand.Fingers[3].Root - hand.Fingers[0].Root, own.Way(0)), hand.Back) < 0f) outside = -outside;
        var around = MathF.Acos(Math.Clamp(Vector3.Dot((point - own.Joint(joint)).OnPlane(way).Direction(), outside), -1f, 1f)) / MathF.PI;
        return GlovePattern.OnFinger(finger == Thumb, around, joint + along);
    }

    private static Vector2 OnHand(Hold hand, bool back, Vector3 point)
    {
        var ahead = (hand.Knuckles - hand.Wrist).Direction();
        var aside = (hand.Fingers[0].Root - hand.Fingers[3].Root).OnPlane(ahead).Direction();
        // What is sewn on goes down the sides, too.
        var (across, up) = (Vector3.Dot(point - hand.Wrist, aside), Vector3.Dot(point - hand.Wrist, hand.Back));
        return GlovePattern.OnHand(back, across + MathF.CopySign(Math.Max(0f, back ? Flat - up : up + Flat), across), Vector3.Dot(point - hand.Wrist, ahead));
    }
}
