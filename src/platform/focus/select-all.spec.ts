import { selectAll } from './select-all';

it('selects all once more when the finger is lifted, as iPhones set the caret then', async () => {
  const field = Object.assign(document.createElement('input'), { value: '35' });
  document.body.append(field);
  field.focus();
  selectAll(field);
  field.setSelectionRange(2, 2);
  field.dispatchEvent(new MouseEvent('mouseup'));
  await new Promise((done) => setTimeout(done));
  expect([field.selectionStart, field.selectionEnd]).toEqual([0, 2]);
  field.remove();
});
