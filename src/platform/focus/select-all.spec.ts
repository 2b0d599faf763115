import { selectAll } from './select-all';

let field: HTMLInputElement;

beforeEach(() => {
  field = Object.assign(document.createElement('input'), { value: '35' });
  document.body.append(field);
  field.focus();
  selectAll(field);
  // iPhones set the caret when the finger is lifted.
  field.dispatchEvent(new MouseEvent('mouseup'));
  field.setSelectionRange(2, 2);
});

afterEach(() => field.remove());

const selected = () => [field.selectionStart, field.selectionEnd];
const nextTimer = () => new Promise((done) => setTimeout(done));

it('selects all once more when the finger is lifted', async () => {
  await nextTimer();
  expect(selected()).toEqual([0, 2]);
});

it('keeps a digit that is typed at once', async () => {
  field.dispatchEvent(new KeyboardEvent('keydown', { key: '1' }));
  expect(selected()).toEqual([0, 2]);
  field.setRangeText('1', 0, 2, 'end');
  await nextTimer();
  expect(selected()).toEqual([1, 1]);
});

it('leaves the caret where a later tap has set it', async () => {
  await nextTimer();
  field.setSelectionRange(1, 1);
  field.dispatchEvent(new KeyboardEvent('keydown', { key: '1' }));
  expect(selected()).toEqual([1, 1]);
});
