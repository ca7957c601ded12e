namespace Tarnhook.Framework.Root;

/// <summary>What a state machine needs: the windows of the states, and how one follows another.</summary>
public class BaseStateManagerModel(StatesContainer container, IStateAnimationProcessor? animationProcessor)
{
    public virtual StatesContainer StatesContainer => container;
    public virtual IStateAnimationProcessor? AnimationProcessor => animationProcessor;
}
