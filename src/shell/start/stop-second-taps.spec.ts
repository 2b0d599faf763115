import { stopSecondTaps } from './stop-second-taps';

describe('a second tap', () => {
  const tapped: string[] = [];
  let time = new Event('now').timeStamp;

  beforeAll(() => stopSecondTaps(document));

  beforeEach(async () => {
    tapped.length = 0;
    // Each case begins long after the last one.
    await answer();
    time += 10_000;
    document.body.innerHTML = `
      <button id="send"></button>
      <button id="below"></button>
      <div data-each-tap><button id="plus"></button></div>
      <div data-each-tap><button id="other plus"></button></div>
      <label><input type="checkbox" id="box" /><span id="words"></span></label>
      <textarea id="text"></textarea>`;
    for (const part of document.querySelectorAll('button, input'))
      part.addEventListener('click', () => tapped.push(part.id));
  });

  const find = (id: string) => document.getElementById(id)!;
  const answer = () => new Promise(requestAnimationFrame);

  function tap(id: string, after: number, clientX = 100): void {
    time += after;
    for (const [type, detail] of [['pointerdown'], ['click', 1]] as const) {
      const event = new PointerEvent(type, {
        bubbles: true,
        cancelable: true,
        composed: true,
        clientX,
        detail,
      });
      find(id).dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: time }));
    }
  }

  it.each<[string, readonly [id: string, after: number, x?: number][], string[]]>([
    ['on a button goes nowhere', [['send', 100]], ['send']],
    ['goes nowhere either where the first has brought something else', [['below', 100, 110]], ['send']],
    ['elsewhere counts', [['below', 100, 200]], ['send', 'below']],
    ['counts when it had time to look', [['send', 400]], ['send', 'send']],
    [
      'is followed by others: all are one',
      [
        ['send', 200],
        ['below', 200],
        ['plus', 200],
        ['plus', 200],
      ],
      ['send'],
    ],
  ])('%s', async (_, others, expected) => {
    tap('send', 0);
    await answer();
    for (const next of others) {
      tap(next[0], next[1], next[2]);
      await answer();
    }
    expect(tapped).toEqual(expected);
  });

  it('counts where repeating is meant, but not on the next such control', () => {
    for (const id of ['plus', 'plus', 'plus', 'other plus']) tap(id, 50);
    expect(tapped).toEqual(['plus', 'plus', 'plus']);
  });

  it('goes nowhere before the page has answered the first, however long that takes', async () => {
    tap('send', 0);
    tap('below', 2000);
    await answer();
    tap('below', 2000);
    expect(tapped).toEqual(['send', 'below']);
  });

  it('of a key or a script counts, and so does the click of a box beside the words that were tapped', () => {
    tap('words', 0);
    find('send').click();
    find('send').click();
    expect(tapped).toEqual(['box', 'send', 'send']);
  });

  it.each([
    ['send', false],
    ['plus', true],
    ['text', true],
  ])('of a key held down on "%s" counts: %s', (id, counts) => {
    const press = (repeat: boolean) =>
      find(id).dispatchEvent(
        new KeyboardEvent('keydown', {
          key: 'Enter',
          repeat,
          bubbles: true,
          cancelable: true,
          composed: true,
        }),
      );
    expect([press(false), press(true)]).toEqual([true, counts]);
  });
});
