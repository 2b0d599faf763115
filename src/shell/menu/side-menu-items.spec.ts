import { processOf, workflowOf } from '../../engine/operators/workflow.fixture';
import { RunningEngine } from '../../engine/running-engine.fixture';
import { selectLastUserActivity } from '../../state/oxel/activity.selectors';
import type {
  FlowElement,
  ParallelProcessConfig,
  ProcessDefinition,
} from '../../state/oxel/definitions/workflow-definitions';
import { CancelProcess, ContinueProcess, StartProcess } from '../../state/oxel/oxel-engine.actions';
import {
  selectCurrentProcessGuid,
  selectInstances,
  selectLineAtHand,
  selectOxelState,
  selectRootElements,
} from '../../state/oxel/oxel.selectors';
import { type SideMenuItem, sideMenuItems } from './side-menu-items';

const day = processOf(
  'Day',
  { name: 'Working day', impl: 'root-process' },
  `Start > User_Morning > Call_Tour:Sub_Tour > End
   Start_Signal_Late > User_Late > End_Late
   Start_Signal_Two > User_Two > End_Two
   Start_Signal_One > User_One > End_One
   Start_Timer > User_Timer > End_Timer
   Start_Message > User_Message > End_Message`,
);
const tour = processOf(
  'Sub_Tour',
  { name: 'Tour' },
  `Start_Tour > User_List > Call_Order:Sub_Order > End_Tour
   Start_Signal_Stock > User_Stock > End_Stock`,
);
const order = processOf(
  'Sub_Order',
  { name: 'Order' },
  `Start_Order > User_Work > End_Order
   Start_Signal_Photos > User_Photos > End_Photos`,
);

const entries: Record<string, ParallelProcessConfig> = {
  Start_Signal_Late: { label: 'Late', excludedActivities: ['User_Morning'] },
  Start_Signal_Two: { label: 'Two', navOrder: '2' },
  Start_Signal_One: { label: 'One', navOrder: 1 },
  Start_Signal_Stock: { label: 'Car stock', excludedActivities: ['Sub_Order'] },
  Start_Signal_Photos: { label: 'Photos' },
};
const names: Record<string, string> = { Start_Timer: 'Safety check', Start_Message: 'Urgent' };

const workflow = workflowOf(...[day, tour, order].map(withEntries));

describe('the side menu', () => {
  let engine: RunningEngine;
  beforeEach(() => (engine = new RunningEngine().run(workflow)));

  const items = () =>
    sideMenuItems(
      engine.store.selectSnapshot(selectInstances),
      engine.store.selectSnapshot(selectRootElements),
      engine.store.selectSnapshot(selectLineAtHand),
      engine.store.selectSnapshot(selectLastUserActivity()),
    );
  const find = (label: string) =>
    items()
      .flatMap((item) => [item, ...item.children])
      .find((item) => item.label === label)!;

  const goTo = ({ parallelProcessesToActivate }: SideMenuItem) => {
    const [{ guid }] = parallelProcessesToActivate;
    engine.store.dispatch(new ContinueProcess({ guid, parallelProcessesToActivate }));
  };

  it('has the main line and what signals start, in the order that the workflow gives them', () => {
    expect(outline(items())).toEqual(['> Working day', 'One', 'Two', '(Late)']);
  });

  it('shows the innermost process in the place of those around it, with its own entries below', () => {
    engine.finish();
    expect(outline(items())).toEqual(['> Tour', '  Car stock', 'One', 'Two', 'Late']);
    engine.finish();
    expect(outline(items())).toEqual([
      '> Tour › Order',
      '  Order › Photos',
      '  (Car stock)',
      'One',
      'Two',
      'Late',
    ]);
  });

  it('marks a process that runs beside, and leads back to it', () => {
    const { containerId: id, id: startEventId, parentActivityGuid: parentGuid, ...one } = find('One');
    expect(one.startNewProcess).toBe(true);
    const { parallelProcessesToActivate } = one;
    engine.store.dispatch(new StartProcess({ id, startEventId, parentGuid, parallelProcessesToActivate }));
    expect(engine.at).toBe('User_One');
    expect(outline(items())).toEqual(['Working day', '> One *', 'Two', 'Late']);

    goTo(find('Working day'));
    expect(engine.at).toBe('User_Morning');
    expect(find('One').startNewProcess).toBe(false);
    goTo(find('One'));
    expect(engine.at).toBe('User_One');

    const { containerId, id: other, parentActivityGuid, parallelProcessesToActivate: around } = find('Two');
    engine.store.dispatch(
      new StartProcess({
        id: containerId,
        startEventId: other,
        parentGuid: parentActivityGuid,
        parallelProcessesToActivate: around,
      }),
    );
    engine.finish();
    expect(engine.at).toBe('User_One');
  });

  it('leads back to what a timer has started, beside the call that it belongs to alone', () => {
    const calls = processOf(
      'Day',
      { name: 'Working day', impl: 'root-process' },
      'Start > User_List > CallTask:Sub_Call > End\nCancel@CallTask > User_List',
    );
    const call = processOf(
      'Sub_Call',
      { name: 'Call', impl: 'call-process' },
      'Start_Call > User_Work > End\nStart_Timer > User_Check > End',
    );
    engine = new RunningEngine().run(workflowOf(calls, withEntries(call)));
    engine.choose(17);
    expect(outline(items())).toEqual(['> Call']);

    const parentGuid = engine.store.selectSnapshot(selectCurrentProcessGuid());
    engine.store.dispatch(new StartProcess({ id: call.id, startEventId: 'Start_Timer', parentGuid }));
    expect(engine.at).toBe('User_Check');
    goTo(items()[0]);
    expect(engine.at).toBe('User_Work');

    engine.store.dispatch(new CancelProcess());
    engine.choose(18);
    expect(outline(items())).toEqual(['> Call']);
    engine.store.dispatch(new CancelProcess());
    engine.choose(17);
    expect(outline(items())).toEqual(['> Call', '  Safety check *']);
    goTo(items()[0].children[0]);
    expect(engine.at).toBe('User_Check');

    engine.finish();
    expect(outline(items())).toEqual(['> Call']);
  });

  it('keeps a call that a line beside the day has led to in that line', () => {
    const calls = processOf(
      'Day',
      { name: 'Working day', impl: 'root-process' },
      `Start > User_Morning > End
       Start_Signal_One > User_One > End_One
       Start_Signal_Two > Call_Tour:Sub_Tour > End_Two`,
    );
    engine = new RunningEngine().run(workflowOf(...[calls, tour, order].map(withEntries)));
    const { containerId: id, id: startEventId, parentActivityGuid: parentGuid } = find('Two');
    engine.store.dispatch(new StartProcess({ id, startEventId, parentGuid }));
    engine.finish();
    expect(engine.at).toBe('User_Work');
    expect(outline(items())).toEqual([
      'Working day',
      'One',
      '> Tour › Order',
      '  Order › Photos',
      '  (Car stock)',
    ]);
  });

  it('offers what can be done beside an urgent call while that is at hand', () => {
    const calls = processOf(
      'Day',
      { name: 'Working day', impl: 'root-process' },
      `Start > User_Morning > End
       Start_Signal_One > User_One > End_One
       Start_Message > User_Message > CallTask:Sub_Order > End_Message`,
    );
    engine = new RunningEngine().run(workflowOf(...[calls, order].map(withEntries)));
    const open = ({ containerId: id, id: startEventId, parentActivityGuid: parentGuid }: SideMenuItem) =>
      engine.store.dispatch(new StartProcess({ id, startEventId, parentGuid }));
    open(find('One'));
    const parentGuid = engine.store.selectSnapshot(selectOxelState).currentProcess;
    engine.store.dispatch(new StartProcess({ id: 'Day', startEventId: 'Start_Message', parentGuid }));
    expect(outline(items())).toEqual(['> Urgent', 'One']);
    engine.finish();
    expect(outline(items())).toEqual(['> Order', '  Photos', 'One']);

    open(find('One'));
    expect([engine.at, ...outline(items())]).toEqual(['User_One', 'Order', '  Photos', '> One *']);
    goTo(find('Order'));
    expect(engine.at).toBe('User_Work');
    engine.finish();
    expect([engine.at, ...outline(items())]).toEqual(['User_One', 'Working day', '> One *']);
  });

  it('puts a page away for good, also while an operation runs behind an event', () => {
    const lines = `
      Start > User_A > End
      Timer@User_A > Service > User_A
      Start_Signal_One > User_One > End_One`;
    localStorage.clear();
    engine = new RunningEngine().run(
      workflowOf(withEntries(processOf('Day', { impl: 'root-process' }, lines))),
    );
    const guid = engine.store.selectSnapshot(selectOxelState).currentProcess!;
    engine.store.dispatch(new ContinueProcess({ guid, activityId: 'Timer' }));
    engine.store.dispatch(
      new StartProcess({ id: 'Day', startEventId: 'Start_Signal_One', parentGuid: guid }),
    );
    goTo(items()[0]);
    engine.finish();
    expect(engine.at).toBe('User_A');
  });

  it('is empty without a workflow', () => {
    expect(sideMenuItems({}, {}, undefined, null)).toEqual([]);
  });
});

/** ">" is what the user looks at, "*" what runs, brackets what can't be chosen. */
function outline(items: readonly SideMenuItem[], indent = ''): string[] {
  return items.flatMap(({ label, active, marked, disabled, children }) => [
    `${indent}${active ? '> ' : ''}${disabled ? `(${label})` : label}${marked ? ' *' : ''}`,
    ...outline(children, `${indent}  `),
  ]);
}

function withEntries(process: ProcessDefinition): ProcessDefinition {
  const flowElements = Object.values(process.flowElements ?? {}).map((element): [string, FlowElement] => [
    element.id,
    { ...element, name: names[element.id], parallelProcessConfig: entries[element.id] },
  ]);
  return { ...process, flowElements: Object.fromEntries(flowElements) };
}
