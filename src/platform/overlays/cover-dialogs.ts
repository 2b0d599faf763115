import { covered, pageOfDay } from './close-dialogs';

/** To the kit these are the dialogs that nobody sees: they keep neither the focus nor the page. */
const hidden = 'overlay-hidden';

/** And these leave the page to the technician, such as a list that proposes what he is about to type. */
const besidePage = 'ion-disable-focus-trap';

/** Takes away what is open over the page, as it is: something urgent comes in its place. */
export function coverDialogs(): void {
  for (const dialog of findDialogs(`:not(.${hidden}, .${pageOfDay})`)) dialog.classList.add(covered, hidden);
  blockPage();
}

export function bringDialogsBack(): void {
  for (const dialog of findDialogs(`.${covered}`)) dialog.classList.remove(covered, hidden);
  blockPage();
}

function findDialogs(which: string): Element[] {
  return [...document.querySelectorAll(`:is(ion-modal, ion-popover, ion-alert, ion-action-sheet)${which}`)];
}

/** As the kit does it when the first dialog opens and when the last one closes. */
function blockPage(): void {
  const isBlocked = findDialogs(`:not(.${hidden}, .${besidePage})`).length > 0;
  document.body.classList.toggle('backdrop-no-scroll', isBlocked);
  const pages = document.querySelector('ion-router-outlet');
  if (isBlocked) pages?.setAttribute('aria-hidden', 'true');
  else pages?.removeAttribute('aria-hidden');
}
