using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>Told when a transform moved, at most once until its world pose is read again.</summary>
public interface ITransformWatcher
{
    void Moved(Transform transform);
}

/// <summary>Mirrors a part of the hierarchy in a form of its own, as canvases do.</summary>
internal interface IHierarchyMirror
{
    /// <summary>This place hangs below another one now.</summary>
    void ParentChanged();

    /// <summary>Children came, went or changed their order.</summary>
    void ChildrenChanged();
}

/// <summary>
/// Pose and place in the hierarchy. Axes: x right, y up, z forward, in metres; yaw turns clockwise seen from above,
/// positive pitch looks down. World poses are computed when asked for.
/// </summary>
public sealed class Transform : EngineObject
{
    private readonly List<Transform> _children = [];
    [Live]
    private Transform? _parent;
    private Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;
    private Matrix4x4 _world = Matrix4x4.Identity;
    private Quaternion _rotation = Quaternion.Identity;
    private bool _stale = true;
    private ITransformWatcher[] _watchers = [];

    internal Transform(SceneObject owner)
    {
        Object = owner;
        Name = owner.Name;
    }

    public SceneObject Object { get; }

    [Live]
    public Transform? Parent => _parent;

    public Items<Transform> Children => new(_children);

    /// <summary>Whatever else keeps track of this place, or null.</summary>
    internal IHierarchyMirror? Mirror { get; set; }

    public Transform Root => _parent is null ? this : _parent.Root;

    /// <summary>Rises whenever the pose may have changed; compare it to skip work for things that stand still.</summary>
    public int Version { get; private set; }

    public Vector3 LocalPosition
    {
        get => _localPosition;
        set => Take(ref _localPosition, value);
    }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set => Take(ref _localRotation, value);
    }

    public Vector3 LocalScale
    {
        get => _localScale;
        set => Take(ref _localScale, value);
    }

    /// <summary>Pitch, yaw and roll in degrees (x, y, z), relative to the parent.</summary>
    public Vector3 LocalAngles
    {
        get => Look.Angles(_localRotation);
        set => LocalRotation = Look.Euler(value);
    }

    public Vector3 Position
    {
        get { Update(); return _world.Translation; }
        set => LocalPosition = _parent is null ? value : _parent.InverseTransformPoint(value);
    }

    public Quaternion Rotation
    {
        get { Update(); return _rotation; }
        set => LocalRotation = _parent is null ? value : Quaternion.Normalize(Quaternion.Conjugate(_parent.Rotation) * value);
    }

    public Vector3 Angles
    {
        get => Look.Angles(Rotation);
        set => Rotation = Look.Euler(value);
    }

    /// <summary>Length of the world axes. Exact unless a turned child hangs under an unevenly scaled parent.</summary>
    public Vector3 Scale
    {
        get
        {
            Update();
            return new Vector3(
                new Vector3(_world.M11, _world.M12, _world.M13).Length(),
                new Vector3(_world.M21, _world.M22, _world.M23).Length(),
                new Vector3(_world.M31, _world.M32, _world.M33).Length());
        }
    }

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    /// <summary>From local to world space, for row vectors: <c>Vector3.Transform(local, LocalToWorld)</c>.</summary>
    public ref readonly Matrix4x4 LocalToWorld
    {
        get { Update(); return ref _world; }
    }

    public Matrix4x4 WorldToLocal => Matrix4x4.Invert(LocalToWorld, out var inverse) ? inverse : Matrix4x4.Identity;

    public int SiblingIndex
    {
        get => _parent?._children.IndexOf(this) ?? 0;
        set
        {
            if (_parent is null) return;
            value = Math.Clamp(value, 0, _parent._children.Count - 1);
            if (ReferenceEquals(_parent._children[value], this)) return;
            _parent._children.Remove(this);
            _parent._children.Insert(value, this);
            _parent.Mirror?.ChildrenChanged();
            Invalidate();
        }
    }

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, LocalToWorld);

    public Vector3 InverseTransformPoint(Vector3 world) => Vector3.Transform(world, WorldToLocal);

    /// <summary>Turned, not scaled.</summary>
    public Vector3 TransformDirection(Vector3 local) => Vector3.Transform(local, Rotation);

    public Vector3 InverseTransformDirection(Vector3 world) => Vector3.Transform(world, Quaternion.Conjugate(Rotation));

    /// <summary>Turned and scaled.</summary>
    public Vector3 TransformVector(Vector3 local) => Vector3.TransformNormal(local, LocalToWorld);

    public void SetPose(Vector3 position, Quaternion rotation)
    {
        Position = position;
        Rotation = rotation;
    }

    public void SetLocalPose(Vector3 position, Quaternion rotation)
    {
        _localPosition = position;
        _localRotation = rotation;
        Invalidate();
    }

    /// <summary>Turns +z towards a point.</summary>
    public void LookAt(Vector3 point) => Rotation = Look.Along(point - Position);

    /// <summary>Hangs this below another transform (null: at the top), keeping the world pose or the local one.</summary>
    public void SetParent(Transform? parent, bool keepWorld = true)
    {
        if (ReferenceEquals(parent, _parent)) return;
        for (var above = parent; above is not null; above = above._parent)
            if (ReferenceEquals(above, this)) throw new InvalidOperationException($"\"{Object.Name}\" can't hang below itself.");

        var world = keepWorld ? LocalToWorld : default;
        var rotation = keepWorld ? Rotation : default;
        var before = _parent;
        before?._children.Remove(this);
        _parent = parent;
        parent?._children.Add(this);
        if (keepWorld) KeepPose(world, rotation);
        if (parent is not null) Object.SetSceneHandle(parent.Object.SceneHandle);
        Object.SetDiorama(parent?.Object.Diorama);
        Invalidate();
        before?.Mirror?.ChildrenChanged();
        Mirror?.ParentChanged();
        Object.RefreshActive();
    }

    /// <summary>The child at a path such as "Rig/Hips/Spine", switched-off ones included, or null.</summary>
    public Transform? Find(string path)
    {
        var at = this;
        foreach (var range in path.AsSpan().Split('/'))
        {
            var name = path.AsSpan()[range];
            Transform? next = null;
            foreach (var child in at._children)
            {
                if (!name.SequenceEqual(child.Object.Name)) continue;
                next = child;
                break;
            }

            if (next is null) return null;
            at = next;
        }

        return at;
    }

    /// <summary>The first object of exactly this name at or below this one, depth first, switched-off ones included.</summary>
    public Transform? FindDeep(string name)
    {
        if (Object.Name == name) return this;
        foreach (var child in _children)
            if (child.FindDeep(name) is { } match) return match;
        return null;
    }

    public bool IsBelow(Transform other)
    {
        for (Transform? at = this; at is not null; at = at._parent)
            if (ReferenceEquals(at, other)) return true;
        return false;
    }

    public void Watch(ITransformWatcher watcher)
    {
        if (!_watchers.Contains(watcher)) _watchers = [.. _watchers, watcher];
    }

    public void Unwatch(ITransformWatcher watcher) => _watchers = _watchers.Where(other => !ReferenceEquals(other, watcher)).ToArray();

    internal void Detach()
    {
        _parent?._children.Remove(this);
        _parent?.Mirror?.ChildrenChanged();
        _parent = null;
        _children.Clear();
        _watchers = [];
    }

    private void KeepPose(Matrix4x4 world, Quaternion rotation)
    {
        var local = _parent is null ? world : world * _parent.WorldToLocal;
        _localPosition = local.Translation;
        _localRotation = _parent is null ? rotation : Quaternion.Normalize(Quaternion.Conjugate(_parent.Rotation) * rotation);
        _localScale = new Vector3(
            new Vector3(local.M11, local.M12, local.M13).Length(),
            new Vector3(local.M21, local.M22, local.M23).Length(),
            new Vector3(local.M31, local.M32, local.M33).Length());
    }

    /// <summary>What is put where it already is hasn't moved, and nobody is told.</summary>
    private void Take<T>(ref T part, T value) where T : struct, IEquatable<T>
    {
        if (part.Equals(value)) return;
        part = value;
        Invalidate();
    }

    /// <summary>A stale transform has stale children only, so the walk ends at the first stale one.</summary>
    private void Invalidate()
    {
        Version++;
        if (_stale) return;
        _stale = true;
        foreach (var watcher in _watchers) watcher.Moved(this);
        foreach (var child in CollectionsMarshal.AsSpan(_children)) child.Invalidate();
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private void Update()
    {
        if (_stale) Compute();
    }

    private void Compute()
    {
        var local = Matrix4x4.CreateFromQuaternion(_localRotation);
        local.M11 *= _localScale.X; local.M12 *= _localScale.X; local.M13 *= _localScale.X;
        local.M21 *= _localScale.Y; local.M22 *= _localScale.Y; local.M23 *= _localScale.Y;
        local.M31 *= _localScale.Z; local.M32 *= _localScale.Z; local.M33 *= _localScale.Z;
        local.Translation = _localPosition;
        if (_parent is null)
        {
            _world = local;
            _rotation = _localRotation;
        }
        else
        {
            _parent.Update();
            _world = local * _parent._world;
            _rotation = _parent._rotation * _localRotation;
        }

        _stale = false;
    }
}
