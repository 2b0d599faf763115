import { pageOfDay } from './close-dialogs';
import { bringDialogsBack, coverDialogs } from './cover-dialogs';

afterEach(() => document.body.replaceChildren());

it('takes away what belongs to the work beneath until it is brought back, and leaves what is about the whole day', () => {
  const pages = document.body.appendChild(document.createElement('ion-router-outlet'));
  for (const [tag, cssClass] of [
    ['ion-modal', 'catalogue'],
    ['ion-alert', 'question'],
    ['ion-alert', `${pageOfDay} end-of-break`],
    ['ion-popover', 'not-open overlay-hidden'],
  ]) {
    document.body.appendChild(document.createElement(tag)).className = cssClass;
  }
  const open = () =>
    [...document.querySelectorAll('body > :not(ion-router-outlet, .overlay-hidden)')].map(({ classList }) =>
      [...classList].at(-1),
    );
  const isPageBlocked = () => pages.hasAttribute('aria-hidden');

  coverDialogs();
  expect([open(), isPageBlocked()]).toEqual([['end-of-break'], true]);
  document.querySelector('.end-of-break')!.remove();
  coverDialogs();
  expect([open(), isPageBlocked()]).toEqual([[], false]);
  bringDialogsBack();
  expect([open(), isPageBlocked()]).toEqual([['catalogue', 'question'], true]);
});

it('leaves the page to who chooses from a list that came back with it', () => {
  const pages = document.body.appendChild(document.createElement('ion-router-outlet'));
  const list = document.body.appendChild(document.createElement('ion-popover'));
  list.className = 'ion-disable-focus-trap';
  coverDialogs();
  bringDialogsBack();
  expect(list.className).toBe('ion-disable-focus-trap');
  expect(pages.hasAttribute('aria-hidden')).toBe(false);
});
