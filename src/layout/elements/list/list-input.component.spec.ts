/*
 * Shows a list within a whole layout and follows its entries up to the output of the finished
 * screen. The modal controller is replaced: `create` stores the properties meant for the entry
 * form in `form` and gives back an `EntryModal`, so the tests play the form's part by calling its
 * callbacks. Table events are emitted directly on the table component. Each opening replaces
 * `form` and `modal`, so they stand for the latest one.
 */
import { TestBed } from '@angular/core/testing';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { DataTableComponent } from '../../../widgets/data-table/data-table.component';
import type { FormValues } from '../../form/expression-values';
import { TypedValuesService } from '../../form/typed-values.service';
import type { LayoutContext } from '../../model/layout-context';
import { LayoutWorld, nextButton, part, ShownLayout, templateOf } from '../../shown-layout.fixture';

interface EntryForm {
  readonly context: LayoutContext;
  readonly cancelCallback: () => void;
  readonly layoutTemplateElement: readonly { readonly outputId: string }[];
  readonly values?: FormValues;
  readonly onApplyCallback: (values: FormValues) => void;
}

/**
 * Behaves like a modal that stays open until it is dismissed: `onDidDismiss` waits on one promise,
 * which settles once, so a second `dismiss` changes nothing. A dismissal without a role is passed
 * on as such, and the list tells by that whether to forget what was typed.
 */
class EntryModal {
  private leave!: (detail: object) => void;
  private readonly left = new Promise((resolve) => (this.leave = resolve));
  readonly present = async () => undefined;
  readonly dismiss = async (_data?: unknown, role?: string) => this.leave({ role });
  readonly onDidDismiss = () => this.left;
}

/**
 * Covers the three kinds of item: fields, which get a column; the text `hint`, which only the form
 * for a new entry shows; and `sign`, which appears in neither.
 */
const items = [
  part('customInput', 'fault', { label: [{ lang: 'en', text: 'Fault on {{Task.Nr}}' }] }),
  part('customText', 'hint', { customText: 'Look twice' }),
  part('customInput', 'seen', { inputType: 'date' }),
  part('customCheckbox', 'repaired'),
  part('select', 'part', { options: [{ value: 5, label: 'Seal &amp; ring' }] }),
  part('signature', 'sign'),
];

let world: LayoutWorld;
let form: EntryForm;
let modal: EntryModal;
beforeEach(() => {
  world = new LayoutWorld();
  vi.spyOn(TestBed.inject(ModalController), 'create').mockImplementation(async ({ componentProps }) => {
    form = componentProps as EntryForm;
    modal = new EntryModal();
    return modal as unknown as HTMLIonModalElement;
  });
});

/** The code of the entry's form is fetched when it is opened first. */
const patience = { timeout: 20_000 };

/**
 * The stored `Task` is needed for the list to have a purpose, and its number 17 fills the
 * placeholder in the first label.
 */
async function open(config: object = {}) {
  world.store('Task', { Nr: 17 });
  const list = part('listInput', 'faults', { label: 'Faults &amp; defects', items, ...config });
  const layout = await new ShownLayout(templateOf({ elements: [list, nextButton] })).settle();
  const table = layout.component(DataTableComponent);
  // A delete opens no form; the wait passes there because an earlier `add` has already set one.
  const act = async (id: string, index: number) => {
    table.actionClick.emit({ item: {}, action: { id, label: id }, index });
    await vi.waitFor(() => expect(form).toBeDefined(), patience);
    await layout.settle();
  };
  // Counts the calls beforehand, because `form` may still hold the one opened last and can't tell
  // whether the new one is there.
  const add = async (entry: FormValues) => {
    const { calls } = vi.mocked(TestBed.inject(ModalController).create).mock;
    const opened = calls.length;
    table.headerActionClick.emit({ label: 'add' });
    await vi.waitFor(() => expect(calls.length).toBeGreaterThan(opened), patience);
    form.onApplyCallback(entry);
    await layout.settle();
  };
  return { layout, table, act, add };
}

it('takes, changes and drops entries, and hands them on', async () => {
  const { layout, table, act, add } = await open({ minItems: 2 });
  expect([table.title(), table.mandatory()]).toEqual(['Faults & defects', true]);
  expect(table.columns().map(({ columnId }) => columnId)).toEqual(['fault', 'seen', 'repaired', 'part']);
  expect(table.columns()[0].title).toBe('Fault on 17');
  await add({ fault: 'Leak', seen: '2024-05-02', repaired: true, part: 5 });
  expect(form.layoutTemplateElement.map(({ outputId }) => outputId)).not.toContain('sign');
  // One entry is fewer than the two of `minItems`, so the screen can't be finished yet.
  expect(layout.read('next', 'disabled')).toBe(true);
  await add({ fault: 'Noise', repaired: false });
  await add({ fault: 'Rust' });
  expect(layout.read('next', 'disabled')).toBe(false);

  await act('edit', 1);
  // What the entry lacks is filled up with an empty text, or false for a checkbox.
  expect(form.values).toEqual({ fault: 'Noise', seen: '', repaired: false, part: '' });
  // The new entry replaces the old one as a whole: `repaired` is gone from the output below.
  form.onApplyCallback({ fault: 'Knocking' });
  await act('delete', 2);
  await layout.press('next');
  expect(layout.finished[0].output['faults']).toEqual([
    { fault: 'Leak', seen: '2024-05-02', repaired: true, part: 5 },
    { fault: 'Knocking' },
  ]);
});

it('closes an open form with its list, and forgets what was typed there only when it is left', async () => {
  const typedValues = TestBed.inject(TypedValuesService);
  // Reads `form.context` at each call, so it looks up the form opened last.
  const typed = () => typedValues.find(form.context).fields;
  const { act, add } = await open();
  await add({ fault: 'Leak' });
  const edit = async () => {
    await act('edit', 0);
    typedValues.keep(form.context, { fields: { fault: 'Leaks' }, records: {} });
  };
  await edit();
  form.cancelCallback();
  await vi.waitFor(() => expect(typed()).toEqual({}));

  await edit();
  // Destroys the list while its form is open, which dismisses the modal without a role.
  // `typedValues` was fetched before and can still be asked.
  TestBed.resetTestingModule();
  await modal.onDidDismiss();
  // Leaves the list time to go on after the dismissal; otherwise the check could pass before
  // anything had a chance to be forgotten.
  await Promise.resolve();
  expect(typed()).toEqual({ fault: 'Leaks' });
});

it('keeps all entries when one is applied while a reminder locks the screen', async () => {
  const { layout, act, add } = await open();
  await add({ fault: 'Leak' });
  await add({ fault: 'Noise' });
  await act('edit', 1);
  // The form opened before stays in use while the screen is locked, and its callback must still
  // find both entries.
  await layout.show({ activityGuid: 'a', readonly: true });
  form.onApplyCallback({ fault: 'Knocking' });
  await layout.show({ activityGuid: 'a' });
  await layout.press('next');
  expect(layout.finished[0].output['faults']).toEqual([{ fault: 'Leak' }, { fault: 'Knocking' }]);
});

it('can only be looked at where nothing may be changed', async () => {
  const { layout, table } = await open({ required: true });
  await layout.show({ activityGuid: 'a', readonly: true });
  // Even a required list isn't mandatory while it is locked.
  expect([table.headerAction(), table.actions(), table.mandatory()]).toEqual([undefined, [], false]);
});

it('shows an option of an entry that is offered no more', async () => {
  const { layout, add } = await open();
  // The only option offered has the value 5, so "Gasket" can come only from the entry itself.
  await add({ fault: 'Leak', part: 'Gasket' });
  expect(layout.text).toContain('Gasket');
});

it('asks for nothing where there is no call', async () => {
  // No `Task` is stored here, so the list has no purpose and doesn't hold up the screen although
  // it is required.
  const elements = [part('listInput', 'faults', { required: true, items }), nextButton];
  const layout = await new ShownLayout(templateOf({ elements })).settle();
  expect(layout.read('next', 'disabled')).toBe(false);
});
