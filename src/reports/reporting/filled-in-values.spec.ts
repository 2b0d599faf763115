import { FormControl, FormGroup } from '@angular/forms';
import { filledInValues } from './filled-in-values';

it('keeps what hidden fields hold, but no hidden signature', () => {
  const form = new FormGroup({
    Name: new FormControl({ value: 'K. Brandt', disabled: true }),
    Sign: new FormControl('1;2;'),
    Second: new FormControl({ value: '3;4;', disabled: true }),
  });
  const items = [
    { type: 'textInput', id: 'Name' },
    { type: 'group', items: ['Sign', 'Second'].map((id) => ({ type: 'signatureInput', id }) as const) },
  ] as const;
  expect(filledInValues(form, { title: '', pages: [{ title: '', items }] })).toEqual({
    Name: 'K. Brandt',
    Sign: '1;2;',
    Second: '',
  });
});
