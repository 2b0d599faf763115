import { processOf, workflowOf } from '../../engine/operators/workflow.fixture';
import { selectCurrentActivity } from '../../state/oxel/activity.selectors';
import type { MobileUpdateCallRequest } from '../../sync/messages/calls/mobile-update-call';
import { LayoutWorld, nextButton, part, ShownLayout, templateOf } from '../shown-layout.fixture';

const input = (field: string) => part('inputElement', field, { entity: 'Task', field });

let world: LayoutWorld;
beforeEach(() => {
  world = new LayoutWorld();
  world.store('Task', { Nr: 17, Comment: 'old', Name: 'Ann', Phone: '1', DateFrom: new Date(0) });
});

/** A screen on which comment and name were changed, as a task of the workflow. */
async function openTask(impl: string): Promise<ShownLayout> {
  const process = processOf('Process', {}, 'Start > User_A > End');
  const flowElements = { ...process.flowElements, User_A: { ...process.flowElements!['User_A'], impl } };
  world.engine.run(workflowOf({ ...process, flowElements }));
  const { guid, parentGuid } = world.engine.store.selectSnapshot(selectCurrentActivity())!;
  const template = templateOf({
    elements: [...['Comment', 'Name', 'Phone', 'DateFrom'].map(input), nextButton],
  });
  const layout = new ShownLayout(template, { activityGuid: guid, parentGuid });
  await layout.settle();
  await layout.type('Comment', 'new');
  await layout.type('Name', 'Eve');
  return layout;
}

function answer(response: object | null, success = true): void {
  world.executeRequest.mockResolvedValue({ meta: { success, response, httpStatus: response ? 200 : 0 } });
}

it('writes locally and leaves the rest to the next synchronisation', async () => {
  const layout = await openTask('confirmation');
  await layout.press('next');
  expect(world.executeRequest).not.toHaveBeenCalled();
  expect(world.sent('Task')).toEqual([{ Comment: 'new', Name: 'Eve' }]);
  expect(layout.finished).toHaveLength(1);
});

describe('of a call that the server must agree to', () => {
  it('sends the changes that the message takes, and leaves the others to the next synchronisation', async () => {
    answer({ Result: 0, Info: '' });
    const layout = await openTask('call-details');
    await layout.press('next');
    const [request] = world.executeRequest.mock.lastCall as [MobileUpdateCallRequest];
    expect({ ...request }).toEqual({ Id: 17, Comment: 'new' });
    expect(world.sent('Task')).toEqual([{ Comment: 'new' }, { Name: 'Eve' }]);
    const isLeft = world.upsert.mock.calls.map(([, , , options]) => options?.writeCache !== false);
    expect(isLeft).toEqual([false, true]);
    expect([world.told, layout.finished.length]).toEqual([['update_call_service_success_message'], 1]);
  });

  it.each([
    [
      { Result: 1, Info: 'No <b>', PropertyErrors: { Comment: ['too <i>long', 'odd'] } },
      'No &lt;b&gt;<br/>Comment: too &lt;i&gt;long; odd',
    ],
    [{ Result: 1, Info: 'No', PropertyErrors: null }, 'No'],
    [{ Result: 1, Info: '' }, 'update_call_service_general_error_message'],
    [{ Result: 0 }, 'update_call_service_unexpected_server_error_message'],
    [null, 'global_text_request_failed'],
  ])('stays open with the call as it was after %j', async (response, message) => {
    answer(response, false);
    const layout = await openTask('call-details');
    await layout.press('next');
    // The first dialog of all fetches what draws it.
    await vi.waitFor(() => expect(world.told).toEqual([message]));
    await layout.settle();
    expect([world.sent('Task'), layout.finished]).toEqual([[], []]);
    expect([layout.read('next', 'disabled'), layout.read('Comment', 'disabled')]).toEqual([false, false]);
  });

  it('goes on without asking the server where nothing was changed', async () => {
    answer(null, false);
    const layout = await openTask('call-details');
    await layout.type('Comment', 'old');
    await layout.type('Name', 'Ann');
    await layout.press('next');
    expect([world.executeRequest.mock.calls, world.told, layout.finished.length]).toEqual([[], [], 1]);
  });

  it('goes on without asking the server where the message takes none of the changes', async () => {
    answer(null, false);
    const layout = await openTask('call-details');
    await layout.type('Comment', 'old');
    await layout.press('next');
    expect([world.executeRequest.mock.calls, world.told, layout.finished.length]).toEqual([[], [], 1]);
    expect(world.sent('Task')).toEqual([{ Name: 'Eve' }]);
  });

  it('sends once, however often the button is pressed meanwhile', async () => {
    let agree = (_answer: object) => {};
    world.executeRequest.mockReturnValue(new Promise((resolve) => (agree = resolve)));
    const layout = await openTask('call-details');
    await layout.press('next');
    expect(layout.read('Comment', 'disabled')).toBe(true);
    expect(layout.element.querySelector('ion-spinner')).not.toBeNull();
    world.store('Task', { Nr: 17, Comment: 'changed meanwhile' });
    await layout.press('next');

    agree({ meta: { success: true, response: { Result: 0, Info: '' }, httpStatus: 200 } });
    await layout.settle();
    expect(world.executeRequest).toHaveBeenCalledTimes(1);
    expect([layout.pressed, layout.finished.length]).toEqual([['next'], 1]);
  });

  it('does not finish the next activity when the screen has gone on before the answer', async () => {
    let agree = (_answer: object) => {};
    world.executeRequest.mockReturnValue(new Promise((resolve) => (agree = resolve)));
    const layout = await openTask('call-details');
    await layout.press('next');
    await layout.show({ activityGuid: 'next one' });
    agree({ meta: { success: true, response: { Result: 0, Info: '' }, httpStatus: 200 } });
    await layout.settle();
    expect(layout.finished).toEqual([]);
  });
});

it('keeps the pressed button busy while operations come before the next screen', async () => {
  world.engine.run(workflowOf(processOf('Process', {}, 'Start > User_A > Service_B > User_C > End')));
  const { guid, parentGuid } = world.engine.store.selectSnapshot(selectCurrentActivity())!;
  const layout = await new ShownLayout(templateOf({ elements: [nextButton] }), {
    activityGuid: guid,
    parentGuid,
  }).settle();
  const isBusy = () => layout.element.querySelector('ion-spinner') !== null;
  await layout.press('next');
  expect(isBusy()).toBe(false);

  world.engine.finish();
  await layout.show({ activityGuid: guid, parentGuid, readonly: true });
  expect(isBusy()).toBe(true);
  world.engine.finish();
  await layout.settle();
  expect(isBusy()).toBe(false);
});
