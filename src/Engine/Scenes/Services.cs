namespace Quellor.Engine;

/// <summary>Hidden objects that outlive scenes and carry one component each, named "[Component]".</summary>
public static class Services
{
    public static T Create<T>() where T : Component, new()
    {
        var holder = new SceneObject($"[{typeof(T).Name}]").Persist();
        return holder.Add<T>();
    }
}
