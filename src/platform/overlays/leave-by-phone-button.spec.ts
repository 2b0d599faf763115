import { leaveByPhoneButton } from './leave-by-phone-button';

const question =
  '<ion-alert><button class="alert-button-role-cancel">No</button><button>Yes</button></ion-alert>';
const notice = '<ion-alert><button class="alert-button-role-cancel">OK</button></ion-alert>';
const order = '<ion-modal><button data-way-out>Back</button><button>Order</button></ion-modal>';

beforeAll(() => leaveByPhoneButton(document));

const press = (register: (priority: number, leave: () => void) => void) =>
  document.dispatchEvent(new CustomEvent('ionBackButton', { detail: { register } }));

it.each([
  ['leaves a page by its arrow', order, 'Back'],
  ['answers the question over it', order + question, 'No'],
  ['leaves a notice to be read', order + notice, 'nothing'],
  ['lets work in progress go on', `${order}<ion-loading></ion-loading>`, 'nothing'],
  ['goes past what is hidden', order + notice.replace('>', ' class="overlay-hidden">'), 'Back'],
  ['is the business of others without a dialog', '', 'not asked'],
])('the phone’s own button %s', (_what, dialogs, expected) => {
  document.body.innerHTML = dialogs;
  let pressed = 'not asked';
  const register = (_priority: number, leave: () => void) => {
    pressed = 'nothing';
    leave();
  };
  for (const button of document.querySelectorAll('button'))
    button.addEventListener('click', () => (pressed = button.textContent));
  press(register);
  expect(pressed).toBe(expected);
});

it('the phone’s own button leaves what a tap beside it leaves, also under a short message', () => {
  document.body.innerHTML = '<ion-modal></ion-modal><ion-toast></ion-toast>';
  const dismiss = vi.fn();
  Object.assign(document.querySelector('ion-modal')!, { backdropDismiss: true, dismiss });
  press((_priority, leave) => leave());
  expect(dismiss).toHaveBeenCalledOnce();
});
