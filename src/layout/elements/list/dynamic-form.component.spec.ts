/*
 * Renders the entry form itself and works it from outside: inputs are set on the fixture,
 * `ionInput` and `buttonClick` events are dispatched on its elements, and the results are read
 * from the apply callback or the fields. The form around is no more than the function `formAround`
 * in the context. What was typed lives longer than a component, which the last test uses by
 * opening the form several times.
 */
import { TestBed } from '@angular/core/testing';
import type { FormEvaluationContext } from '../../../expressions/expression-evaluator';
import { LayoutWorld, part } from '../../shown-layout.fixture';
import { DynamicFormComponent } from './dynamic-form.component';

beforeEach(() => new LayoutWorld());

it('hands on its fields once they are filled in, and sees them before those around it', async () => {
  const seen: FormEvaluationContext[] = [];
  // The comma expression records the context first and then gives null, so the field has no error
  // and the form can still become valid.
  const errorMessage = { evaluate: (context: FormEvaluationContext) => (seen.push(context), null) };
  const apply = vi.fn();
  const screen = TestBed.createComponent(DynamicFormComponent);
  const inputs = {
    layoutTemplateElement: [
      { id: 'amount', ...part('customInput', 'amount', { inputType: 'number' }), compiled: { errorMessage } },
      { id: 'note', ...part('customInput', 'note', { required: true }) },
    ],
    context: { formAround: () => ({ values: { total: 9, amount: 1 } }) },
    values: { amount: '2.5', note: '{{ as typed }}' },
    onApplyCallback: apply,
  };
  // All inputs are set before the first `whenStable`, as reading a required input without a value
  // throws.
  for (const [name, value] of Object.entries(inputs)) screen.componentRef.setInput(name, value);
  await screen.whenStable();
  // Only the last evaluation counts. The text "2.5" has become a number, it hides the 1 that the
  // form around has for `amount`, and `total` still shines through. The braces in `note` arrive
  // unresolved.
  expect(seen.at(-1)).toEqual({
    value: 2.5,
    values: { total: 9, amount: 2.5, note: '{{ as typed }}' },
    entities: { childValues: { amount: 2.5, note: '{{ as typed }}' } },
  });

  const find = (selector: string) =>
    (screen.nativeElement as HTMLElement).querySelector<HTMLInputElement>(selector)!;
  const type = async (value: string) => {
    find('#note').dispatchEvent(new CustomEvent('ionInput', { detail: { value } }));
    await screen.whenStable();
  };
  await type('');
  expect(find('#apply_button').disabled).toBe(true);
  await type('Two of them');
  find('#apply_button').dispatchEvent(new CustomEvent('buttonClick'));
  expect(apply.mock.calls).toEqual([[{ amount: 2.5, note: 'Two of them' }]]);
});

it('hands on what stands in locked fields, but not in hidden ones', async () => {
  const always = { evaluate: () => true };
  const apply = vi.fn();
  const screen = TestBed.createComponent(DynamicFormComponent);
  // Makes `field0` locked, `field1` hidden and `field2` plain, all with the same initial value, so
  // the result tells them apart by name alone.
  const elements = [{ disableIf: always }, { hideIf: always }, {}].map((config, at) => ({
    id: `${at}`,
    ...part('customInput', `field${at}`, { initialValue: 'preset', ...config }),
  }));
  screen.componentRef.setInput('layoutTemplateElement', elements);
  screen.componentRef.setInput('context', { formAround: () => ({}) });
  screen.componentRef.setInput('onApplyCallback', apply);
  await screen.whenStable();
  const button = (screen.nativeElement as HTMLElement).querySelector('#apply_button');
  button!.dispatchEvent(new CustomEvent('buttonClick'));
  expect(apply.mock.calls).toEqual([[{ field0: 'preset', field2: 'preset' }]]);
});

it('finds again what was typed into the same entry before an interruption', async () => {
  const open = async (entry: string, note: string) => {
    const screen = TestBed.createComponent(DynamicFormComponent);
    const elements = [{ id: 'note', ...part('customInput', 'note') }];
    screen.componentRef.setInput('layoutTemplateElement', elements);
    screen.componentRef.setInput('context', { activityGuid: 'a', entry, formAround: () => ({}) });
    screen.componentRef.setInput('values', { note });
    await screen.whenStable();
    return (screen.nativeElement as HTMLElement).querySelector<HTMLInputElement>('#note')!;
  };
  const field = await open('first', 'Leak');
  field.dispatchEvent(new CustomEvent('ionInput', { detail: { value: 'Leak at the' } }));
  // The `entry` in the context keeps the two apart. For the same entry, the typed text wins over
  // the value handed in again.
  expect((await open('second', 'Noise')).value).toBe('Noise');
  expect((await open('first', 'Leak')).value).toBe('Leak at the');
});
