import { stopSecondTaps } from './stop-second-taps';

describe('a second tap', () => {
  const tapped: string[] = [];

  beforeAll(() => stopSecondTaps(document));

  beforeEach(() => {
    tapped.length = 0;
    document.body.innerHTML = `<ion-app>
      <main>
        <button id="below"></button>
        <div class="oxel-floating-menu"><button id="pause"></button><button id="choice"></button></div>
      </main>
      <ion-action-sheet><button id="answer"></button></ion-action-sheet>
    </ion-app>`;
    for (const button of document.querySelectorAll('button'))
      button.addEventListener('click', () => tapped.push(button.id));
  });

  const tap = (id: string, timeStamp: number, clientX = 100, detail = 1) => {
    const click = new MouseEvent('click', { bubbles: true, cancelable: true, clientX, detail });
    Object.defineProperty(click, 'timeStamp', { value: timeStamp });
    document.getElementById(id)!.dispatchEvent(click);
  };

  it.each([
    ['below the question that it answered goes nowhere', 1000, () => tap('below', 1100, 110), ['answer']],
    ['elsewhere counts', 2000, () => tap('below', 2100, 200), ['answer', 'below']],
    ['counts when it had time to look', 3000, () => tap('below', 3400), ['answer', 'below']],
    ['on the same dialog counts', 4000, () => tap('answer', 4100), ['answer', 'answer']],
    ['of a key counts', 5000, () => tap('below', 5100, 100, 0), ['answer', 'below']],
  ])('%s', (_, firstAt, second, expected) => {
    tap('answer', firstAt);
    second();
    expect(tapped).toEqual(expected);
  });

  it('never chooses from the menu that the first has opened, nor presses what lies below a choice', () => {
    const { classList } = document.querySelector('.oxel-floating-menu')!;
    tap('pause', 6000);
    classList.add('open');
    tap('choice', 6100);
    tap('choice', 7000);
    classList.remove('open');
    tap('below', 7100);
    expect(tapped).toEqual(['pause', 'choice']);
  });
});
