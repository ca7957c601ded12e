namespace Tarnhook.Framework.Mvc;

/// <summary>Shows a model.</summary>
public interface ISetupableElement<in T>
{
    void Setup(T model);
}

/// <summary>Takes part in tutorials.</summary>
public interface IFtueView
{
    void SetupFtue(IFtueControl ftueControl);
}

/// <summary>The view on the root of a window, or of a part of it.</summary>
public interface IView : IVisible
{
    IControlAccess? ControlAccess { get; }
    void InitView(IControlAccess? controlAccess);
    void Clear();
}

/// <inheritdoc/>
public interface IView<in T> : IView, ISetupableElement<T>, IFtueView;

/// <summary>A part of a window that needs no line in its controller: the layout has it, and it sets itself up.</summary>
public interface IWindowPart
{
    /// <summary>Each time that the window opens, with another controller.</summary>
    void Setup(IController window);
}

/// <summary>Marks the view on the root of a window.</summary>
public interface IMainView;

/// <inheritdoc/>
public interface IMainView<in T> : IView<T>, IMainView
{
    OrderedDelegate CloseButtonClicked { get; }
}

/// <summary>The model of an element that a tutorial uses.</summary>
public interface IFtueModel : IModel;

/// <summary>An element that gets the tutorial control from its view.</summary>
public interface IFtueElement
{
    void SetupFtue(IFtueControl ftueControl);
}

/// <summary>Something that has happened in the game and may take a tutorial further.</summary>
public interface IFtueTriggerInput;

/// <summary>A source of events that a tutorial waits for.</summary>
public interface IFtueObservable
{
    event Action<IFtueTriggerInput>? OnTrigger;
}

/// <summary>An element that a tutorial can point at.</summary>
public interface IFtueTargetElement
{
    string StepId { get; }
    Engine.Node TargetElement { get; }
    void Show();
    void Hide();
}

/// <summary>The tutorials, as windows see them.</summary>
public interface IFtueControl
{
    bool IsAvailable { get; }
    void Subscribe(IFtueObservable observable);
    void Unsubscribe(IFtueObservable observable);
    void Register(IFtueTargetElement target);
    void Unregister(IFtueTargetElement target);
}

/// <summary>Finds the target of a tutorial step.</summary>
public static class FtueHelper
{
    public static bool MatchesStep(IFtueTargetElement targetElement, string stepId) =>
        string.Equals(targetElement.StepId, stepId, StringComparison.Ordinal);
}
