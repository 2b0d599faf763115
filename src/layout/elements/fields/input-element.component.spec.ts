import { InputDatetimeComponent } from '../../../widgets/forms/input-datetime.component';
import { LayoutWorld, nextButton, part, ShownLayout, templateOf } from '../../shown-layout.fixture';

const input = (field: string, config = {}) =>
  part('inputElement', field, { entity: 'Task', field, ...config });

let world: LayoutWorld;
beforeEach(() => (world = new LayoutWorld()));

async function open(...inputs: ReturnType<typeof input>[]): Promise<ShownLayout> {
  return new ShownLayout(templateOf({ elements: [...inputs, nextButton] })).settle();
}

it('leaves what nobody touched as the record holds it', async () => {
  const begin = new Date(1970, 0, 1, 8, 30);
  const record = {
    TourApproachMin: 90,
    Status: 2,
    IsNewCustomer: true,
    TimeFrame1Start: begin,
    TaskType: 1,
    Info: '',
  };
  world.store('Task', { Nr: 17, ...record });
  const layout = await open(...Object.keys(record).map((field) => input(field)));
  await layout.press('next');
  const time = expect.stringMatching(/^1970-01-01T08:30:00[+-]\d\d:\d\d$/);
  expect(layout.finished[0].output).toMatchObject({ ...record, TimeFrame1Start: time });
  expect(world.sent('Task')).toEqual([]);
});

it.each([
  ['FloorNumber', '-1', -1],
  ['PlanDuration', '45', 45],
  ['PlanDuration', '', null],
  ['PaymentAmountPaid', '12,50', 12.5],
  ['PaymentAmountPaid', '12,- €', 12],
  ['PaymentAmountPaid', '1.200', 1200],
  ['PlanDuration', '1.000', 1000],
  ['Phone', '05999 1', '05999 1'],
  ['Comment', ' 7 ', ' 7 '],
])('writes %s typed as %j as %j', async (field, typed, value) => {
  world.store('Task', { Nr: 17, PlanDuration: 30, DateFrom: new Date(2024, 4, 1, 7, 15) });
  const layout = await open(input(field));
  await layout.type(field, typed);
  await layout.press('next');
  expect(world.sent('Task')).toEqual([{ [field]: value }]);
  expect(layout.finished[0].output[field]).toEqual(value);
});

it.each([
  ['TourDate', new Date(2024, 4, 2)],
  ['DateFrom', new Date(2024, 4, 2, 7, 15)],
  ['TimeFrame1Start', new Date(1970, 0, 1, 9, 45)],
])('writes the part of %s that was picked', async (field, value) => {
  world.store('Task', { Nr: 17, DateFrom: new Date(2024, 4, 1, 7, 15) });
  const layout = await open(input(field));
  await layout.pick(InputDatetimeComponent, '2024-05-02T09:45:00');
  await layout.press('next');
  expect(world.sent('Task')).toEqual([{ [field]: value }]);
});

it.each(['TourApproachMin', 'Comment', 'TourDate'])(
  'takes %s for empty while it holds nothing',
  async (field) => {
    world.store('Task', { Nr: 17 });
    const layout = await open(input(field, { required: true }));
    expect(layout.read('next', 'disabled')).toBe(true);
  },
);

describe('a text that is no number', () => {
  const away = part('customCheckbox', 'away');
  const hideIf = { _type: 'TRUTHY_CHECK', v: { _type: 'PROPERTY_VALUE', e: 'Values', p: 'away' } };

  it.each<[string, (layout: ShownLayout, field: string) => Promise<void>]>([
    ['PaymentAmountPaid', (layout, field) => layout.type(field, 'fifty')],
    ['PlanDuration', (layout, field) => layout.type(field, '1,200')],
    ['PlanDuration', (layout, field) => layout.type(field, '2.5')],
  ])('holds up the screen, and never gets into %s, seen or hidden', async (field, type) => {
    world.store('Task', { Nr: 17, [field]: 30 });
    const elements = [away, input(field, { hideIf }), nextButton];
    const layout = await new ShownLayout(templateOf({ elements })).settle();
    await type(layout, field);
    expect(layout.read('next', 'disabled')).toBe(true);

    await layout.tick('away', true);
    await layout.press('next');
    expect(layout.finished[0].output[field]).toBe(30);
    expect(world.sent('Task')).toEqual([]);
  });
});

it('shows what holds up a screen that comes back with what was typed', async () => {
  world.store('Task', { Nr: 17, PaymentAmountPaid: 30, PlanDuration: 45 });
  const inputs = [input('PaymentAmountPaid'), input('PlanDuration')];
  const before = await open(...inputs);
  await before.type('PaymentAmountPaid', 'fifty');
  await before.type('PlanDuration', '2.5');

  const layout = await open(...inputs);
  expect(layout.read('PaymentAmountPaid', 'value')).toBe('30');
  expect(layout.read('PlanDuration', 'value')).toBe('2,5');
  expect(layout.text).toContain('global_value_integer_error');
  await layout.type('PlanDuration', '50');
  await layout.press('next');
  expect(world.sent('Task')).toEqual([{ PlanDuration: 50 }]);
});

it('keeps the latest change of a field that two inputs show in turn', async () => {
  world.store('Task', { Nr: 17, Comment: 'old' });
  const away = { _type: 'PROPERTY_VALUE', e: 'Values', p: 'away' };
  const [long, short] = ['TRUTHY_CHECK', 'FALSY_CHECK'].map((_type, at) =>
    part('inputElement', `comment${at}`, {
      entity: 'Task',
      field: 'Comment',
      required: at === 1,
      hideIf: { _type, v: away },
    }),
  );
  const elements = [part('customCheckbox', 'away'), long, short, nextButton];
  const layout = await new ShownLayout(templateOf({ elements })).settle();
  await layout.type('comment0', 'new');
  await layout.tick('away', true);
  expect(layout.read('comment1', 'value')).toBe('new');
  await layout.type('comment1', '');
  expect(layout.read('next', 'disabled')).toBe(true);
  await layout.type('comment1', 'newer');
  await layout.press('next');
  expect(world.sent('Task')).toEqual([{ Comment: 'newer' }]);
});

it('empties a long text at one tap, where the workflow asks for that', async () => {
  world.store('Task', { Nr: 17, Comment: 'Key at the neighbour' });
  const layout = await open(input('Comment', { clearable: true }));
  layout.element.querySelector('#Comment')!.dispatchEvent(new FocusEvent('focusin', { bubbles: true }));
  await layout.settle();
  layout.element.querySelector('.clear')!.dispatchEvent(new CustomEvent('buttonClick'));
  await layout.settle();
  expect(layout.read('Comment', 'value')).toBe('');
});

it('says what is wrong with a number once its field was left', async () => {
  world.store('Task', { Nr: 17, FloorNumber: 2 });
  const layout = await open(input('FloorNumber'));
  await layout.type('FloorNumber', '2.5');
  expect(layout.text).not.toContain('global_value_integer_error');
  layout.element.querySelector('#FloorNumber')!.dispatchEvent(new CustomEvent('ionBlur'));
  await layout.settle();
  expect(layout.text).toContain('global_value_integer_error');
});

it('follows the record until something is typed, then only tells what others have changed', async () => {
  world.store('Task', { Nr: 17, Phone: '1', Info: '' });
  const layout = await open(input('Phone'));
  world.store('Task', { Nr: 17, Phone: '2', Info: '' });
  await layout.settle();
  expect(layout.read('Phone', 'value')).toBe('2');

  await layout.type('Phone', '3');
  world.store('Task', { Nr: 17, Phone: '2', Info: 'new' });
  await layout.settle();
  expect(layout.text).not.toContain('conflict');

  world.store('Task', { Nr: 17, Phone: '4', Info: 'new' });
  await layout.settle();
  expect(layout.read('Phone', 'value')).toBe('3');
  expect(layout.text).toMatch(/conflict_warning\s+4/);

  world.store('Task', { Nr: 17, Phone: '3', Info: 'new' });
  await layout.settle();
  expect(layout.text).not.toContain('conflict');
});

it('offers the few things that a field can hold', async () => {
  world.store('Task', { Nr: 17, ElevatorForUse: 1 });
  const layout = await open(input('ElevatorForUse'));
  const options = [...layout.element.querySelectorAll('ion-select-option')];
  expect(options.map(({ textContent }) => textContent)).toContainEqual(expect.stringContaining('elevator'));
});

it('draws nothing for a field that no record has, and says so in the log', async () => {
  const layout = await open(input('Nonsense', { required: true }));
  expect(layout.has('Nonsense')).toBe(false);
  expect(layout.read('next', 'disabled')).toBe(false);
  expect(world.engine.log).toContainEqual(expect.stringContaining('Task.Nonsense'));
});
