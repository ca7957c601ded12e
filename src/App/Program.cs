namespace Tarnhook.App;

static class Program
{
    static int Main(string[] args)
    {
        Console.WriteLine("Tarnhook");
        return 0;
    }
}
