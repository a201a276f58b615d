namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>Opponents who come in at one place, run to another and disappear. The same few are used again and again.</summary>
internal sealed class Runners
{
    private readonly Guard[] all;
    private readonly Vector3[] goals;
    private readonly bool[] busy;

    public Runners(Guard[] all)
    {
        this.all = all;
        (goals, busy) = (new Vector3[all.Length], new bool[all.Length]);
        Clear();
    }

    public void Clear()
    {
        for (int i = 0; i < all.Length; i++) Take(i, false);
    }

    /// <returns>False if all of them are on their way.</returns>
    public bool Send(Vector3 from, Vector3 to)
    {
        int i = Array.IndexOf(busy, false);
        if (i < 0) return false;
        Take(i, true);
        all[i].PutAt(from, to);
        goals[i] = to;
        return true;
    }

    /// <summary>Keeps them running, and hides those who have arrived.</summary>
    public void Run()
    {
        const float Arrived = 3;
        for (int i = 0; i < all.Length; i++)
        {
            if (!busy[i]) continue;
            if (Vector3.Distance(all[i].Man.Position.Flat(), goals[i].Flat()) < Arrived)
            {
                Take(i, false);
                continue;
            }
            if (!all[i].Man.Controller.IsMoving) all[i].Man.MoveAndChangeState(goals[i], allowSprint: false);
            all[i].Carry();
        }
    }

    private void Take(int i, bool there)
    {
        busy[i] = there;
        all[i].Appear(there);
    }
}
