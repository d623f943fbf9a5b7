namespace Platform;

public sealed partial class EventSystem
{
    private void StepKeys(GameInput input)
    {
        if (SelectedObject == null)
            return;

        foreach (ref readonly var stroke in input.Strokes)
        {
            _plainEvent.Renew();
            switch (stroke.Key)
            {
                // A held arrow key moves the selection repeatedly, but Return presses a button only once.
                case Key.Return when !stroke.IsRepeat:
                    Send(UiEventKind.Submit, SelectedObject, _plainEvent);
                    break;
                case Key.Escape:
                    Send(UiEventKind.Cancel, SelectedObject, _plainEvent);
                    break;
                case Key.Left or Key.Right or Key.Up or Key.Down:
                    Send(UiEventKind.Move, SelectedObject, new MoveEvent(DirectionOf(stroke.Key)));
                    break;
            }
        }
    }

    private static MoveDirection DirectionOf(Key key) => key switch
    {
        Key.Left => MoveDirection.Left,
        Key.Right => MoveDirection.Right,
        Key.Up => MoveDirection.Up,
        _ => MoveDirection.Down,
    };
}
