import { FloatingMessageController } from './floating-message.controller';

type Bar = HTMLElement & { icon?: string; text?: string; hide: boolean };

describe('FloatingMessageController', () => {
  let controller: FloatingMessageController;
  const bars = () => [...document.querySelectorAll<Bar>('oxel-floating-message')];
  const shown = () =>
    bars()
      .filter(({ hide }) => !hide)
      .map(({ icon, text, textContent }) => [icon, text, textContent]);
  const tap = async () => {
    bars()[0].dispatchEvent(new CustomEvent('floatingMessageClick'));
    await Promise.resolve();
  };

  beforeEach(() => (controller = new FloatingMessageController()));
  afterEach(() => controller.destroy());

  it('shows the newest of all that runs, and goes back to the one below', () => {
    const timer = controller.create(() => true);
    timer.update({ icon: 'timer', text: 'Timer 00:01', textContent: 'Tap to stop' });
    const pause = controller.create(() => true);
    expect(shown()).toEqual([['timer', 'Timer 00:01', 'Tap to stop']]);

    pause.update({ icon: 'cafe', text: 'Break' });
    timer.update({ icon: 'timer', text: 'Timer 00:02' });
    expect(shown()).toEqual([['cafe', 'Break', '']]);

    pause.destroy();
    expect(shown()).toEqual([['timer', 'Timer 00:02', 'Tap to stop']]);
    timer.destroy();
    timer.update({ icon: 'timer', text: 'Timer 00:03' });
    expect(bars()).toEqual([]);
  });

  it('asks the owner of what is shown, once at a time, and keeps it unless told otherwise', async () => {
    let answer: (isOver: boolean) => void = () => undefined;
    const stopTimer = vi.fn(() => true);
    const stopBreak = vi.fn(() => new Promise<boolean>((resolve) => (answer = resolve)));
    controller.create(stopTimer).update({ icon: 'timer', text: 'Timer' });
    controller.create(stopBreak).update({ icon: 'cafe', text: 'Break' });

    await tap();
    await tap();
    expect(stopBreak).toHaveBeenCalledTimes(1);
    answer(false);
    await vi.waitFor(async () => {
      await tap();
      expect(stopBreak).toHaveBeenCalledTimes(2);
    });
    answer(true);
    await vi.waitFor(() => expect(shown()).toEqual([['timer', 'Timer', '']]));
    expect(stopTimer).not.toHaveBeenCalled();
  });
});
