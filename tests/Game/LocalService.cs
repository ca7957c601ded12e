using System.Net;

namespace Tarnhook.Tests;

/// <summary>A web service on this machine, on a port that is free.</summary>
static class LocalService
{
    public static (HttpListener Service, string Address) Listen()
    {
        while (true)
        {
            int port;
            using (var probe = new System.Net.Sockets.TcpListener(IPAddress.Loopback, 0))
            {
                probe.Start();
                port = ((IPEndPoint)probe.LocalEndpoint).Port;
            }
            var address = $"http://localhost:{port}/";
            var service = new HttpListener();
            service.Prefixes.Add(address);
            try
            {
                service.Start();
                return (service, address);
            }
            catch (HttpListenerException)
            {
                // Another program was quicker.
            }
        }
    }
}
