namespace Tarnhook.Ui.Shared;

/// <summary>A page that is made when it is needed, by the id of its tab.</summary>
public sealed record TabEntry(string tabId, ResourceProxy proxy);

/// <summary>One page of a <see cref="ProxyTabs"/>.</summary>
/// <param name="Setup">Gives the controller its view and model, each time that the page is shown.</param>
/// <param name="Init">Makes the controller.</param>
public sealed record ProxyTabData(string Id, ResourceProxy Proxy, Action Setup, Func<IController> Init)
{
    public IController? Controller { get; set; }
}

/// <summary>
/// Pages behind proxies. <see cref="TabPages"/> is the short way; this one is for windows that decide themselves when
/// a page is made and let go.
/// </summary>
public sealed class ProxyTabs(ProxyStrategy strategy)
{
    readonly Dictionary<string, ProxyTabData> tabsData = [];
    ProxyTabData? currentData;

    public int GetTabsCount => tabsData.Count;

    public void AddTab(string tabId, ResourceProxy proxy, Action setup, Func<IController> init)
    {
        var tab = tabsData[tabId] = new(tabId, proxy, setup, init);
        strategy.Init(tab);
    }

    public void ChangeTab(string tabId, bool forceRefresh = false)
    {
        if (tabsData.Count == 0 || (!forceRefresh && currentData?.Id == tabId))
            return;
        if (currentData is not null)
            strategy.Hide(currentData);
        currentData = tabsData[tabId];
        strategy.Show(currentData);
    }

    /// <summary>The page is made for this question.</summary>
    public T? GetView<T>(string tabId)
        where T : class => tabsData[tabId].Proxy.GetTargetProxyComponent<T>();

    public Node GetTargetObject(string tabId) => tabsData[tabId].Proxy.GetTargetProxySceneObject();

    public T? GetController<T>(string tabId)
        where T : class, IController => tabsData[tabId].Controller as T;

    public void Release()
    {
        foreach (var tab in tabsData.Values)
            strategy.Release(tab);
        tabsData.Clear();
        currentData = null;
    }
}

/// <summary>Controllers are made at once and rest while their page is hidden; the pages themselves stay as they are.</summary>
public class ProxyStrategy
{
    public virtual void Init(ProxyTabData tab)
    {
        tab.Controller = tab.Init();
        tab.Controller.Lock();
    }

    public virtual void Show(ProxyTabData tab)
    {
        tab.Controller?.Unlock();
        tab.Setup();
    }

    public virtual void Hide(ProxyTabData tab) => tab.Controller?.Lock();

    public virtual void Release(ProxyTabData tab)
    {
        if (tab.Controller is { Status: not (Status.Invalid or Status.Destroyed) } controller)
            controller.ReleaseState();
        tab.Proxy.Release();
    }
}

/// <summary>All pages are there from the beginning, one of them to be seen.</summary>
public sealed class CreateAllProxyStrategy : ProxyStrategy
{
    public override void Init(ProxyTabData tab)
    {
        base.Init(tab);
        tab.Proxy.GetTargetProxySceneObject().Active = false;
    }

    public override void Show(ProxyTabData tab)
    {
        base.Show(tab);
        tab.Proxy.GetTargetProxySceneObject().Active = true;
    }

    public override void Hide(ProxyTabData tab)
    {
        base.Hide(tab);
        tab.Proxy.GetTargetProxySceneObject().Active = false;
    }
}

/// <summary>A page is made when it is first shown.</summary>
public sealed class LazyCreateProxyStrategy : ProxyStrategy
{
    public override void Show(ProxyTabData tab)
    {
        base.Show(tab);
        tab.Proxy.GetTargetProxySceneObject().Active = true;
        tab.Setup();
    }

    public override void Hide(ProxyTabData tab)
    {
        base.Hide(tab);
        tab.Proxy.GetTargetProxySceneObject().Active = false;
    }
}

/// <summary>A hidden page is let go, with its controller.</summary>
public sealed class ReleaseProxyStrategy(IController parentController) : ProxyStrategy
{
    public override void Show(ProxyTabData tab)
    {
        Init(tab);
        base.Show(tab);
        tab.Proxy.GetTargetProxySceneObject().Active = true;
    }

    public override void Hide(ProxyTabData tab)
    {
        base.Hide(tab);
        tab.Proxy.Release();
        if (tab.Controller is { } controller)
            parentController.RemoveChild(controller);
    }
}
