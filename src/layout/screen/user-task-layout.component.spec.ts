/*
 * Drives whole layouts in a world of stored records: the tests type into elements and press
 * buttons, then read back values, locks, the output of the finished task and what was sent for a
 * record. Several layouts may be shown in one world, one after another or side by side, which is
 * how typed text is seen to outlive the screen it was typed in. A new layout has to settle before
 * it is read, and a change of context goes through `show`.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { processOf, workflowOf } from '../../engine/operators/workflow.fixture';
import { SetActive } from '../../state/entities/entities.actions';
import { selectCurrentActivity } from '../../state/oxel/activity.selectors';
import { InputDatetimeComponent } from '../../widgets/forms/input-datetime.component';
import { readLayoutTemplate } from '../model/read-layout-template';
import { UserTaskLayoutComponent } from './user-task-layout.component';
import { LayoutWorld, nextButton, type Part, part, ShownLayout, templateOf } from '../shown-layout.fixture';

/**
 * As entity, `Values` stands for the form's own fields, named by output id; another name, such as
 * `Task`, stands for a record.
 */
const isSet = (e: string, p: string) => ({ _type: 'TRUTHY_CHECK', v: { _type: 'PROPERTY_VALUE', e, p } });
const isNotSet = (e: string, p: string) => ({ ...isSet(e, p), _type: 'FALSY_CHECK' });
/**
 * Required and without an initial value: while it is drawn, shown and empty, it keeps `next`
 * locked.
 */
const floor = part('customInput', 'floor', { required: true });

let world: LayoutWorld;
// The tests share activity and record numbers such as 17, so text kept from one would turn up in
// the next if the world were not new.
beforeEach(() => (world = new LayoutWorld()));

it('finishes with what was filled in, once all that is needed is there', async () => {
  const elements = [floor, part('customCheckbox', 'new', { checked: true }), nextButton];
  const layout = await new ShownLayout(templateOf({ elements })).settle();
  expect(layout.read('next', 'disabled')).toBe(true);

  await layout.type('floor', 'EG');
  expect(layout.read('next', 'disabled')).toBe(false);
  await layout.press('next');

  const trigger = { Id: 'next', Type: 'UserTaskOutput', TriggerItemId: 'next', TriggerItemType: 'button' };
  // The values stand beside the entries that describe the trigger. `new` is true though nobody
  // touched it: the initial check counts as a value.
  expect(layout.finished).toEqual([{ outputId: 'next', output: { ...trigger, floor: 'EG', new: true } }]);
});

it('only reports the press of a button that does not finish, and none while it may only be looked at', async () => {
  const elements = [part('button', 'more', { finishesTask: false }), nextButton];
  const layout = await new ShownLayout(templateOf({ elements })).settle();
  await layout.press('more');
  // The activity stays the same and only the right to change it goes, so the press of `next`
  // neither reports nor finishes and `more` remains the one press.
  await layout.show({ activityGuid: 'a', readonly: true });
  await layout.press('next');
  expect([layout.pressed, layout.finished]).toEqual([['more'], []]);
});

it('takes what was left empty of an element for missing', async () => {
  // The empty `minDateTime` sets no limit, so `minTime` alone decides: 07:30 is before 08:00 and
  // locks `next`, 08:30 is accepted.
  const when = part('customInput', 'when', { inputType: 'datetime', minDateTime: '', minTime: '08:00' });
  // An empty `finishesTask` is not the same as false: the button behaves as if the option were
  // missing, and its press finishes the task.
  const empty = part('button', 'empty', { finishesTask: '' });
  const layout = await new ShownLayout(templateOf({ elements: [when, empty, nextButton] })).settle();
  await layout.type('when', '2024-05-01T07:30');
  expect(layout.read('next', 'disabled')).toBe(true);
  await layout.type('when', '2024-05-01T08:30');
  await layout.press('empty');
  expect(layout.finished).toHaveLength(1);
});

it('begins anew for the next activity, though the screen was kept', async () => {
  world.store('Task', { Nr: 17, Comment: 'Pump' }, { Nr: 18, Comment: '' });
  const comment = part('inputElement', 'comment', { entity: 'Task', field: 'Comment' });
  // Activity and record change together, so each call is a place of its own for what is typed.
  const call = (selectedEntityId: number) => ({
    activityGuid: `of ${selectedEntityId}`,
    selectedEntityName: 'Task',
    selectedEntityId,
  });
  const layout = await new ShownLayout(
    templateOf({ elements: [floor, comment, nextButton] }),
    call(17),
  ).settle();
  await layout.type('floor', 'EG');
  await layout.type('comment', 'Seal replaced');

  await layout.show(call(18));
  // `floor` is empty because the activity is new, `comment` because record 18 holds an empty text;
  // neither may keep what was typed for 17.
  expect([layout.read('floor', 'value'), layout.read('comment', 'value')]).toEqual(['', '']);

  await layout.type('floor', 'OG');
  await layout.press('next');
  expect(layout.finished[0].output).toMatchObject({ floor: 'OG', comment: '' });
  // The text for 17 belongs to a task that was not finished, and the comment of 18 was not
  // changed, so finishing sends no row.
  expect(world.sent('Task')).toEqual([]);
});

it('has what was typed back after another screen came between', async () => {
  world.store('Task', { Nr: 17, Comment: '' });
  const comment = part('inputElement', 'comment', { entity: 'Task', field: 'Comment' });
  const template = templateOf({
    elements: [floor, comment, part('customCheckbox', 'new', { checked: true })],
  });
  const layout = await new ShownLayout(template).settle();
  await layout.type('floor', 'EG');
  await layout.type('comment', 'Seal replaced');
  const values = (shown: ShownLayout) => ['floor', 'comment'].map((id) => shown.read(id, 'value'));

  // The other activity has the same elements but another name of place, so nothing typed for `a`
  // may show in it.
  await layout.show({ activityGuid: 'another' });
  expect(values(layout)).toEqual(['', '']);
  await layout.show({ activityGuid: 'a' });
  expect(values(layout)).toEqual(['EG', 'Seal replaced']);
  // A second layout finds the text too, which shows that it is kept outside the component in which
  // it was typed.
  expect(values(await new ShownLayout(template).settle())).toEqual(['EG', 'Seal replaced']);
});

it('has what was typed for a record on that one alone, also when another is chosen beneath the screen', async () => {
  // The context given below names no record, so the one chosen in the store decides. That needs an
  // activity that the engine is really running.
  const day = workflowOf(processOf('Day', { impl: 'root-process' }, 'Start > User_Note > End'));
  const { store } = world.engine.run(day);
  const unnumbered = -1;
  world.store('Task', { Nr: unnumbered, Comment: '' }, { Nr: 18, Comment: 'Ring twice' });
  const comment = part('inputElement', 'comment', { entity: 'Task', field: 'Comment' });
  const phone = part('inputElement', 'phone', { entity: 'Task', field: 'Phone' });
  const { guid, parentGuid } = store.selectSnapshot(selectCurrentActivity())!;
  const show = () =>
    new ShownLayout(templateOf({ elements: [comment, phone] }), { activityGuid: guid, parentGuid }).settle();
  // `choose` reads this variable at the time of the call, so once it is assigned anew below, the
  // same function works on the new layout.
  let layout = await show();
  const choose = async (call: number) => {
    store.dispatch(new SetActive('Task', call));
    await layout.settle();
    return ['comment', 'phone'].map((id) => layout.read(id, 'value'));
  };
  await choose(unnumbered);
  await layout.type('comment', 'Seal replaced');
  await layout.type('phone', '0351');
  // Record 18 has no `Phone`, which reads as empty. Seeing '0351' here would mean that text was
  // kept for the activity and not for the record.
  expect(await choose(18)).toEqual(['Ring twice', '']);
  // Drawn anew while 18 is chosen: text kept for the other record must not slip in with the first
  // drawing either.
  layout = await show();
  expect(await choose(18)).toEqual(['Ring twice', '']);
  await layout.type('phone', '030');
  // Both records now have typed text of their own, and going back and forth must bring back each
  // one's without mixing them.
  expect(await choose(unnumbered)).toEqual(['Seal replaced', '0351']);
  expect(await choose(18)).toEqual(['Ring twice', '030']);
});

it('writes a day that was chosen before another screen came between, and one row for each change', async () => {
  world.store('Task', { Nr: 17, DateFrom: new Date(2024, 4, 1, 7, 15), Comment: '' });
  const elements = ['DateFrom', 'Comment'].map((field) =>
    part('inputElement', field, { entity: 'Task', field }),
  );
  const template = templateOf({ elements: [...elements, floor, nextButton] });
  const before = await new ShownLayout(template).settle();
  // The picker hands over midnight, but the time of the stored date is kept: 1 May 07:15 becomes 2
  // May 07:15 in the row sent below.
  await before.pick(InputDatetimeComponent, '2024-05-02T00:00:00');
  for (const text of ['O', 'OG', 'OG2']) await before.type('floor', text);
  // One write for the picked day and one for each of the three texts typed: 1 + 3 = 4. Writing all
  // kept values at each change would give more.
  expect(world.disk.writes).toBe(4);

  const after = await new ShownLayout(template).settle();
  expect(after.text).toContain('02.05.24');
  // Nobody touched the day in this second layout, yet it has to be sent from here. `Comment` was
  // left alone and so is not in the row.
  await after.press('next');
  expect(world.sent('Task')).toEqual([{ DateFrom: new Date(2024, 4, 2, 7, 15) }]);
});

it('asks for nothing in sections that it does not draw', async () => {
  const { breakpoints, ...template } = templateOf({ elements: [nextButton] })!;
  const [{ sections }] = breakpoints;
  // Only the first section of a type is drawn. The one added here comes second, so its required
  // `floor` must not keep `next` locked.
  const undrawn = templateOf({ elements: [floor] })!.breakpoints[0].sections;
  const layout = await new ShownLayout({
    ...template,
    breakpoints: [{ sections: [...sections, ...undrawn] }],
  }).settle();
  expect(layout.read('next', 'disabled')).toBe(false);
});

it('opens details by itself while something in them is missing, and leaves them open', async () => {
  const config = { expandable: true, initialExpand: false };
  const folded = (...elements: Part[]) => ({ type: 'details', config, elements });
  // Both blocks start folded, but only the first holds something required, so only that one may
  // open by itself.
  const layout = await new ShownLayout(
    templateOf(folded(floor), folded(part('customInput', 'note')), { elements: [nextButton] }),
  ).settle();
  const open = () =>
    [...layout.element.querySelectorAll('oxel-group')].map((group) => Reflect.get(group, 'expanded'));
  expect(open()).toEqual([true, false]);
  await layout.type('floor', 'EG');
  // With `floor` filled nothing is missing any more. The block stays open because the fieldset
  // only ever sets its flag to true and resets it with a new drawing.
  expect(open()).toEqual([true, false]);
});

it('keeps what was typed while only the rights change', async () => {
  const layout = await new ShownLayout(templateOf({ elements: [floor] })).settle();
  await layout.type('floor', 'EG');
  // Rights are no part of the name of a place, so the same activity with `readonly` has to keep
  // its fields and their text.
  await layout.show({ activityGuid: 'a', readonly: true });
  expect(layout.read('floor', 'disabled')).toBe(true);
  await layout.show({ activityGuid: 'a' });
  expect([layout.read('floor', 'disabled'), layout.read('floor', 'value')]).toEqual([false, 'EG']);
});

it('has what was typed before a restart in a break, once the break is over', async () => {
  world.store('Task', { Nr: 17, Comment: '' });
  const comment = part('inputElement', 'comment', { entity: 'Task', field: 'Comment' });
  const template = templateOf({ elements: [comment] });
  const call = { activityGuid: 'a', selectedEntityName: 'Task', selectedEntityId: 17 };
  const before = await new ShownLayout(template, call).settle();
  await before.type('comment', 'Seal replaced');

  // The new layout starts locked, as after a restart during a break, so the kept text has to wait
  // until it may be changed again.
  const layout = await new ShownLayout(template, { ...call, readonly: true }).settle();
  // A locked field follows its record: the new comment shows up, not the text typed before.
  world.store('Task', { Nr: 17, Comment: 'Ring twice' });
  await layout.settle();
  expect(layout.read('comment', 'value')).toBe('Ring twice');
  // Once unlocked, the typed text wins even over the comment that the record received in the
  // meantime.
  await layout.show(call);
  expect(layout.read('comment', 'value')).toBe('Seal replaced');
});

it('asks for nothing in a hidden fieldset, and has what was typed there when it is shown again', async () => {
  const hideIf = isSet('Values', 'absent');
  const comment = part('inputElement', 'comment', { entity: 'Task', field: 'Comment', required: true });
  world.store('Task', { Nr: 17, Comment: '' });
  // The hidden block holds one field that lives in the form alone and one that belongs to a
  // record, as both must stop asking while they are hidden.
  const layout = await new ShownLayout(
    templateOf(
      { elements: [part('customCheckbox', 'absent'), nextButton] },
      { config: { hideIf }, elements: [floor, comment] },
    ),
  ).settle();
  expect(layout.read('next', 'disabled')).toBe(true);
  await layout.type('floor', 'EG');

  await layout.tick('absent', true);
  expect(layout.read('next', 'disabled')).toBe(false);
  await layout.press('next');
  // `floor` still has its text, but a hidden field gives nothing to the output.
  expect(layout.finished[0].output).not.toHaveProperty('floor');

  await layout.tick('absent', false);
  // The text of `floor` is back, and `next` is locked again because the required `comment` was
  // left empty all along.
  expect([layout.read('floor', 'value'), layout.read('next', 'disabled')]).toEqual(['EG', true]);
});

it('tells and asks for nothing where a condition cannot be decided, but leaves the way on', async () => {
  // Compares the typed pressure with 5. At 7, `<=` is false, so what it hides is shown, while `>`
  // is true and locks `time`.
  const tooHigh = (bin: string) => ({
    _type: 'BINARY',
    bin,
    l: { _type: 'PROPERTY_VALUE', e: 'Values', p: 'pressure' },
    r: 5,
  });
  const hideIf = tooHigh('<=');
  const warning = part('customText', 'warning', { customText: 'Too high', hideIf });
  const reason = part('customInput', 'reason', { required: true, hideIf });
  const time = part('customInput', 'time', { required: true, disableIf: tooHigh('>') });
  const next = part('button', 'next', { finishesTask: true, hideIf, disableIf: tooHigh('<=') });
  const elements = [part('customInput', 'pressure'), warning, reason, time, next];
  const layout = await new ShownLayout(templateOf({ elements })).settle();
  await layout.type('pressure', '7');
  expect([layout.text, layout.has('reason'), layout.read('time', 'disabled')]).toEqual([
    expect.stringContaining('Too high'),
    true,
    true,
  ]);
  // A word can't be compared with 5, so no condition here can be decided. An undecided `hideIf`
  // hides the warning and the reason, and an undecided `disableIf` locks `time`.
  await layout.type('pressure', 'much');
  expect([layout.text, layout.has('reason'), layout.read('time', 'disabled')]).toEqual(['', false, true]);
  // The button has undecided conditions of both kinds and still works, or nobody could leave the
  // screen. `time` is required and empty, but holds up nothing while locked.
  expect(layout.read('next', 'disabled')).toBe(false);
  expect(world.engine.log).toContainEqual(expect.stringContaining('could not compare'));
});

it('shows the rest of a screen of which one condition cannot even be read', async () => {
  // Here `vars` is null, so the condition fails on being read, before there is a result to
  // compare.
  const isNothing = { _type: 'QUANTIFICATION', q: 'exists', vars: null, exp: isSet('T', 'Nr') };
  const elements = [part('customInput', 'room', { required: true, hideIf: isNothing }), nextButton];
  const layout = await new ShownLayout(templateOf({ elements })).settle();
  // The field counts as hidden, so its `required` asks for nothing. Only this element is lost, the
  // button beside it works, and the log tells of the failure.
  expect([layout.has('room'), layout.read('next', 'disabled')]).toEqual([false, false]);
  expect(world.engine.log).toContainEqual(expect.stringContaining('workflow: '));
});

it('knows what stands in a locked field, but not what stood in a hidden one', async () => {
  // The field's own initial value fulfils its condition: it is locked from the start, and its
  // value must still count for other conditions.
  const locked = part('customInput', 'floor', { initialValue: 'EG', disableIf: isSet('Values', 'floor') });
  const hidden = part('customInput', 'room', { initialValue: '7', hideIf: isSet('Values', 'floor') });
  // Each text appears only if conditions can see a value under that name, which makes visible what
  // the form knows.
  const texts = ['floor', 'room'].map((name) =>
    part('customText', `${name} text`, {
      customText: `${name} known`,
      hideIf: isNotSet('Values', name),
    }),
  );
  const layout = await new ShownLayout(templateOf({ elements: [locked, hidden, ...texts] })).settle();
  expect(layout.read('floor', 'disabled')).toBe(true);
  // `room` had '7' as its initial value, but being hidden takes it out of `Values`, so its text
  // stays away.
  expect(layout.text).toBe('floor known');
});

it('lets conditions see the fields of records as they stand there', async () => {
  world.store('Task', { Nr: 17, Comment: '', PlanDuration: 30, Info: 'Bell' });
  const record = (field: string, config = {}) =>
    part('inputElement', field, { entity: 'Task', field, ...config });
  // True up to 60: the stored 30 hides `Info`, and the 90 typed later shows it.
  const isShort = {
    _type: 'BINARY',
    bin: '<=',
    l: { _type: 'PROPERTY_VALUE', e: 'Values', p: 'PlanDuration' },
    r: 60,
  };
  // The conditions form a chain: `PlanDuration` decides whether `Info` is shown, and only a shown
  // `Info` lets the text about the bell appear. The values 30 and 'Bell' come from the record
  // without anyone typing them.
  const elements = [
    record('Comment'),
    record('PlanDuration'),
    record('Info', { hideIf: isShort }),
    part('customText', 'known', { customText: 'Ring the bell', hideIf: isNotSet('Values', 'Info') }),
    part('button', 'next', { finishesTask: true, disableIf: isNotSet('Values', 'Comment') }),
  ];
  const layout = await new ShownLayout(templateOf({ elements })).settle();
  const seen = () => [layout.read('next', 'disabled'), layout.text.includes('Ring the bell')];
  expect(seen()).toEqual([true, false]);
  await layout.type('Comment', 'Seal replaced');
  await layout.type('PlanDuration', '90');
  // Both changes have arrived: the comment frees the button, and 90 is above 60, so `Info` is
  // shown and its stored 'Bell' counts as a value.
  expect(seen()).toEqual([false, true]);
});

it('says nothing of its only field while that is hidden', async () => {
  world.store('Task', { Nr: 17, Comment: 'x' });
  // The record's comment 'x' fulfils the condition, so the form is left without a single visible
  // field.
  const hidden = part('customInput', 'floor', { required: true, hideIf: isSet('Task', 'Comment') });
  const layout = await new ShownLayout(templateOf({ elements: [hidden, nextButton] })).settle();
  await layout.press('next');
  // The key must be absent altogether, not there with an empty value, also when no other field
  // fills the output.
  expect(layout.finished[0].output).not.toHaveProperty('floor');
});

it('hears its own elements only, though another layout shows the same activity', async () => {
  const template = templateOf({ elements: [nextButton] });
  // Both have the same activity and the same element ids, so neither of these can tell whose
  // button was pressed.
  const [screen, dialog] = [new ShownLayout(template), new ShownLayout(template)];
  await screen.settle();
  await dialog.settle();
  await dialog.press('next');
  expect([screen.pressed, dialog.pressed]).toEqual([[], ['next']]);
});

it('shows a notice for an element that it does not know, which holds up nothing', async () => {
  // `drawing` is a type without a component of its own. Its `required` must not count, since
  // nobody could fill it in.
  const drawing = part('drawing', 'sketch', { required: true });
  const layout = await new ShownLayout(templateOf({ elements: [drawing, nextButton] })).settle();
  expect(layout.text).toContain('THE DEFINED ELEMENT drawing IS UNKNOWN');
  expect(layout.read('next', 'disabled')).toBe(false);
  expect(world.engine.log).toContainEqual(expect.stringContaining('"drawing"'));
});

it("puts the screen's own buttons before those of the footer", async () => {
  // A host is needed here because the screen's own button has to stand inside the layout's tag to
  // be projected; the `buttonGroup` attribute marks it.
  @Component({
    imports: [UserTaskLayoutComponent],
    template: `
      <oxel-user-task-layout [layoutTemplate]="template" [context]="{}">
        <b buttonGroup>Own</b>
      </oxel-user-task-layout>
    `,
    changeDetection: ChangeDetectionStrategy.OnPush,
  })
  class ScreenComponent {
    /**
     * Section and fieldset are given without `config`, which `readLayoutTemplate` fills in as an
     * empty object.
     */
    readonly template = readLayoutTemplate({
      breakpoints: [
        {
          sections: [
            {
              type: 'footer',
              fieldsets: [{ type: 'buttonGroup', elements: [{ ...nextButton, id: 'next' }] }],
            },
          ],
        },
      ],
    });
  }
  const screen = TestBed.createComponent(ScreenComponent);
  await screen.whenStable();
  // The order in the text is what counts: the projected button first, then the one from the
  // template, both in the same group.
  expect(screen.nativeElement.querySelector('oxel-button-group').textContent).toMatch(/Own\s+Next/);
});

it('draws whatever a workflow leaves of a template', async () => {
  // Null stays null, while missing breakpoints and sections become empty lists. In the last case
  // the section gets no fieldsets and the 1 is dropped, being no object.
  for (const template of [
    null,
    {},
    { breakpoints: [{}] },
    { breakpoints: [{ sections: [{ type: 'main' }, 1] }] },
  ]) {
    const layout = await new ShownLayout(readLayoutTemplate(template)).settle();
    expect(layout.text).toBe('');
  }
});

it('goes on beside a list that shares its output id with another field', async () => {
  world.store('Task', { Nr: 17 });
  // Both elements would write to `x` in the output, and the list must not break the finishing.
  const elements = [part('customCheckbox', 'x'), part('listInput', 'x'), nextButton];
  const layout = await new ShownLayout(templateOf({ elements })).settle();
  await layout.press('next');
  // The unchecked box gives false, and the list beside it has not replaced that with a value of
  // its own.
  expect(layout.finished[0].output['x']).toBe(false);
});

it('goes on beside elements whose lists a workflow has left empty or wrong', async () => {
  world.store('Task', { Nr: 17 });
  // Null, an object and a list holding only null: `readLayoutTemplate` makes an empty list of
  // each, so the elements find nothing to go through but don't fail.
  for (const list of [null, {}, [null]]) {
    const config = { options: list, items: list, columns: list };
    const elements = ['select', 'listInput', 'materialTable'].map((type) => part(type, type, config));
    const layout = await new ShownLayout(templateOf({ elements: [...elements, nextButton] })).settle();
    await layout.press('next');
    // Each kind of wrong list gets a layout of its own, and each has to finish exactly once.
    expect(layout.finished).toHaveLength(1);
  }
});
