import { SyncContext } from '../../core/entities/sync-context';
import { isAttachedProcess } from '../../state/oxel/attached-process';
import type { ProcessDefinition } from '../../state/oxel/definitions/workflow-definitions';
import { findProcess, InstanceState } from '../../state/oxel/instances';
import { Technician } from './technician.fixture';
import { processOf, workflowOf } from './workflow.fixture';

const rootProcess = { impl: 'root-process' };
const callProcess = { impl: 'call-process' };
const loopOf = (rounds: string) => ({ loopCharacteristics: { loopCardinality: { body: rounds } } });

function technicianIn(...processes: ProcessDefinition[]): Technician {
  const technician = new Technician(workflowOf(...processes));
  technician.records['Task'] = { 17: { Nr: 17, Status: 2 }, 18: { Nr: 18, Status: 2 } };
  return technician.startDay();
}

const dayWithCalls = processOf(
  'Day',
  rootProcess,
  `
  Start > User_List > CallTask:Sub_Call > User_After > End
  Cancel@CallTask > User_List
  `,
);

describe('a process', () => {
  it('stays read-only when a call is looked at a second time', () => {
    const technician = technicianIn(
      dayWithCalls,
      processOf('Sub_Call', callProcess, 'Start > User_A > User_B > End'),
    );
    technician.choose(17, true).cancel().choose(17, true);
    expect(technician.process).toMatchObject({ entityId: 17, readOnly: true, currentActivity: null });
  });

  it('goes on where it was left when the call is then opened for work', () => {
    const technician = technicianIn(
      dayWithCalls,
      processOf('Sub_Call', callProcess, 'Start > User_A > User_B > End'),
    );
    technician.choose(17).finish().cancel().choose(17, true).cancel();
    expect(technician.choose(17).at).toBe('User_B');
    expect(technician.process!.completedActivityGuids).toHaveLength(1);
  });

  it('is run anew, under its title, when someone is to work in it again', () => {
    const technician = technicianIn(
      dayWithCalls,
      processOf('Sub_Call', callProcess, 'Start > Call:Sub_Part > Gate > User_B > End\nGate > Call if again'),
      processOf('Sub_Part', { configs: { mainEntity: 'Task' } }, 'Start > User_A > End'),
    );
    Object.assign(technician.choose(17).process!, { title: 'Pump 3' });
    technician.finish({ again: true });
    expect(technician.at).toBe('User_A');
    expect(technician.processes('Sub_Part')).toMatchObject([{ title: 'Pump 3' }]);
  });

  it('that only runs operations is no page of a call, and the call goes on behind it after a login', () => {
    const technician = technicianIn(
      dayWithCalls,
      processOf('Sub_Call', callProcess, 'Start > User_A > Call:Sub_Leave > User_B > End'),
      processOf('Sub_Leave', {}, 'Start > State4 > End'),
    );
    technician.choose(17).finish().finish();
    expect([technician.at, technician.process!.currentIndex]).toEqual(['User_B', 1]);
    technician.records['Task'] = { 18: { Nr: 18, Status: 4 } };
    expect(technician.cancel().choose(18).at).toBe('User_B');
  });

  it('that was done before a login is no page of its call: nothing is left of it', () => {
    const technician = technicianIn(
      dayWithCalls,
      processOf('Sub_Call', callProcess, 'Start > User_A > Call:Sub_Part > State6 > End'),
      processOf('Sub_Part', {}, 'Start > User_B > End'),
    );
    technician.records['Task'][17] = { Nr: 17, Status: 6 };
    expect(technician.choose(17, true).process).toMatchObject({ entityId: 17, currentIndex: 0 });
  });

  it('works on the record that its opener chose, not on a record around it', () => {
    const technician = technicianIn(
      dayWithCalls,
      processOf('Sub_Call', callProcess, 'Start > User_Choice > Call:Sub_Customer > End'),
      processOf('Sub_Customer', { impl: 'customer-base-process' }, 'Start > Call:Sub_Object > End'),
      processOf('Sub_Object', { configs: { mainEntity: 'Object' } }, 'Start > User_A > End'),
    );
    technician.choose(17).turnTo('Customer', 4).turnTo('Object', 9).finish();
    const worksOn = (id: string) => technician.processes(id).map(({ entityId }) => entityId);
    expect(['Sub_Call', 'Sub_Customer', 'Sub_Object'].flatMap(worksOn)).toEqual([17, 4, 9]);
  });

  it.each([0, ''])('works on the active record when the task before chose %j', (nothing) => {
    const technician = technicianIn(dayWithCalls, processOf('Sub_Call', callProcess, 'Start > User_A > End'));
    expect(technician.turnTo('Task', 18).finish({}, nothing).process!.entityId).toBe(18);
  });

  it('goes on with the same call behind a reminder that interrupted it', () => {
    const technician = technicianIn(
      processOf(
        'Day',
        rootProcess,
        'Start > User_List > CallTask:Sub_Call > End\nTimer@CallTask > User_Remind > CallTask',
      ),
      processOf('Sub_Call', callProcess, 'Start > User_A > State4 > End'),
    );
    technician.choose(17);
    technician.continue({ guid: technician.state.currentProcess!, activityId: 'Timer' });
    expect(technician.at).toBe('User_Remind');
    technician.finish({ Type: 'UserTaskOutput' }).finish();
    expect([technician.at, technician.process!.entityId]).toEqual(['State4', 17]);
  });

  it.each([
    ['its last screen', 'User_Summary', 'User_Summary'],
    ['no operation, which would run again', 'Service_Send', undefined],
    ['no process inside it', 'Call:Sub_Part', undefined],
  ])('starts %s when a finished call is looked at', (_, last, started) => {
    const technician = technicianIn(
      dayWithCalls,
      processOf('Sub_Call', callProcess, `Start > User_A > State6 > ${last} > End`),
      processOf('Sub_Part', {}, 'Start > Service_Send > End'),
    );
    technician.records['Task'][17] = { Nr: 17, Status: 6 };
    expect(technician.choose(17, true).at).toBe(started);
  });

  it('takes the technician along only when it is the one under way', () => {
    const technician = technicianIn(
      processOf(
        'Day',
        rootProcess,
        'Start > Call:Sub_Tour > User_Between > Call_B:Sub_Other > End\nTimer@Call > User_Between',
      ),
      processOf(
        'Sub_Tour',
        { impl: 'tour-process' },
        'Start > User_List > CallTask:Sub_Call > User_End > End',
      ),
      processOf('Sub_Call', callProcess, 'Start > User_A > End'),
      processOf('Sub_Other', {}, 'Start > User_Now > End'),
    );
    technician.choose(17);
    const { guid } = technician.process!;
    technician.continue({ guid: technician.state.currentProcess!, activityId: 'Timer' }).finish();
    expect(technician.at).toBe('User_Now');

    technician.finishProcess(guid, true);
    expect(technician.at).toBe('User_Now');
    expect(findProcess(technician.state.instances, guid)?.state).toBe(InstanceState.REMOVED);
    expect(isAttachedProcess(technician.state, guid)).toBe(false);
  });

  it('gives way to its caller when the server removes its record', () => {
    const technician = technicianIn(
      dayWithCalls,
      processOf('Sub_Call', callProcess, 'Start > User_A > User_B > End'),
    );
    technician.choose(17).finishProcess(technician.process!.guid, true);
    expect(technician.at).toBe('User_After');
  });

  it('does not report a step again when a call under way is opened for work', () => {
    const technician = technicianIn(
      dayWithCalls,
      processOf('Sub_Call', callProcess, 'Start > State4 > User_A > User_B > End'),
    );
    technician.records['Task'][17] = { Nr: 17, Status: 4 };
    technician.choose(17, true);
    expect(technician.at).toBeUndefined();
    expect(technician.setReadOnly({ 17: false }).at).toBe('User_A');
  });

  it.each([17, 0])('lets the technician through the steps behind the report that call %i is done', (call) => {
    const technician = technicianIn(
      dayWithCalls,
      processOf('Sub_Call', callProcess, 'Start > State6 > User_A > User_B > End'),
    );
    technician.choose(call);
    technician.records['Task'][call] = { Nr: call, Status: 6 };
    technician.setReadOnly({ [call]: true });
    expect(technician.finish().finish().at).toBe('User_B');
    expect(technician.process!.readOnly).toBe(false);
  });

  it('is closed while the tour is paused, and goes on where it was', () => {
    const technician = technicianIn(
      dayWithCalls,
      processOf('Sub_Call', callProcess, 'Start > User_A > User_B > End'),
    );
    technician.choose(17).finish().setReadOnly({ 17: true });
    expect(technician.process!.readOnly).toBe(true);
    expect(technician.setReadOnly({ 17: false }).at).toBe('User_B');
  });

  it.each([
    ['goes on there', 'User_Reason > User_B', ['User_A'], 'User_Reason'],
    ['shows its steps when nothing is left', 'End_2', ['User_A', 'User_B'], undefined],
  ])('%s when its state was reported behind an event', (_, behind, completed, at) => {
    const technician = technicianIn(
      dayWithCalls,
      processOf('Sub_Call', callProcess, `Start > User_A > User_B > End\nTimer@User_A > State6 > ${behind}`),
    );
    technician.records['Task'][17] = { Nr: 17, Status: 6 };
    const { completedActivityGuids } = technician.choose(17, behind === 'End_2').process!;
    expect(completedActivityGuids.map((guid) => technician.state.instances[guid].id)).toEqual(completed);
    expect(technician.at).toBe(at);
  });

  it.each<[string, number, string, string[]]>([
    ['has ended', 6, 'Gate > User_Nobody > End else\nGate > User_A > State6 > End if open', ['User_A']],
    [
      'is under way',
      4,
      'Gate > User_B > User_C > End else\nGate > User_A > State4 > User_B if open',
      ['User_A'],
    ],
    [
      'has come back to an earlier step',
      4,
      'User_A > Gate > User_C > End if done\nGate > User_B > State4 > User_A else',
      ['User_A', 'User_B'],
    ],
  ])('has come through the step that has reported its state when it %s', (_, Status, lines, behind) => {
    const technician = technicianIn(dayWithCalls, processOf('Sub_Call', callProcess, `Start > ${lines}`));
    technician.records['Task'][17] = { Nr: 17, Status };
    const { completedActivityGuids } = technician.choose(17, true).process!;
    const completed = completedActivityGuids.map((guid) => technician.state.instances[guid].id);
    expect(completed.filter((id) => id.startsWith('User'))).toEqual(behind);
  });

  it('shows the first step of the way behind an event, not the one at the old place', () => {
    const technician = technicianIn(
      dayWithCalls,
      processOf(
        'Sub_Call',
        callProcess,
        'Start > User_A > User_B > User_C > End\nTimer@User_B > Service_Remind > User_B',
      ),
    );
    const { guid } = technician.choose(17).finish().process!;
    expect(technician.process!.currentIndex).toBe(1);
    technician.continue({ guid, activityId: 'Timer' });
    expect([technician.at, technician.process!.currentIndex]).toEqual(['Service_Remind', 0]);
  });

  it('leads back from a reminder to the same screen, where what was typed is remembered', () => {
    const technician = technicianIn(
      processOf(
        'Day',
        rootProcess,
        `Start > User_Menu > User_Form > End
         Timer@User_Form > User_Remind > Gate > User_Form
         Gate > User_Menu if left
         Gate > User_Form else
         Timer_Hint@User_Remind > User_Form`,
      ),
    );
    const { guid } = technician.finish().process!;
    const fire = (activityId: string) => technician.continue({ guid, activityId });
    const form = technician.activity!.guid;
    expect(fire('Timer').finish({}).activity).toMatchObject({ id: 'User_Form', guid: form });
    fire('Timer');
    expect(fire('Timer_Hint').activity!.guid).toBe(form);
    fire('Timer').finish({ left: true }).finish();
    expect(technician.at).toBe('User_Form');
    expect(technician.activity!.guid).not.toBe(form);
  });

  it('can be worked on when the tour has gone on behind a side line', () => {
    const technician = technicianIn(
      dayWithCalls,
      processOf('Sub_Call', callProcess, 'Start > User_A > User_B > End\nStart_Signal > User_Break > End'),
    );
    const { guid } = technician.choose(17, true).process!;
    technician.start({ id: 'Sub_Call', startEventId: 'Start_Signal', parentGuid: guid });
    expect(technician.setReadOnly({ 17: false }).at).toBe('User_Break');
    expect(technician.finish().at).toBe('User_A');
  });

  it('hands its record on to the next one that works on it', () => {
    const technician = technicianIn(
      processOf('Day', rootProcess, 'Start > User_List > CallTask:Sub_Way > CallTask_B:Sub_Call > End'),
      processOf('Sub_Way', callProcess, 'Start > Service_A > End'),
      processOf('Sub_Call', callProcess, 'Start > User_A > End'),
    );
    expect(technician.choose(17).finish().process).toMatchObject({ id: 'Sub_Call', entityId: 17 });
    expect(technician.call).toBe(17);
  });

  it('works on the chosen call also after another device was chosen, and puts that down with the call', () => {
    const technician = technicianIn(dayWithCalls);
    const devices = () => technician.process!.chosen!.filter(({ entityName }) => entityName === 'Object');
    technician.turnTo('Object', 41).turnTo('Task', 17).turnTo('Object', 42);
    expect([technician.call, devices()]).toEqual([17, [{ entityName: 'Object', entityId: 42 }]]);
    technician.turnTo('Task', 18);
    expect([technician.call, devices()]).toEqual([18, []]);
  });

  it('is still about a call that was fetched for him once he has left that', () => {
    const day = 'Start > User_List > CallTask:Sub_Call > End\nCancel@CallTask > User_List';
    const call = processOf('Sub_Call', { impl: 'call-process' }, 'Start > User_A > End');
    const technician = new Technician(workflowOf(processOf('Day', { impl: 'root-process' }, day), call));
    technician.startDay().turnTo('Task', 28, SyncContext.CustomerBase);
    const { process } = technician.finish({ Type: 'CallListOutput' }, 28).cancel();
    expect(process?.chosen).toEqual([
      { entityName: 'Task', entityId: 28, syncContext: SyncContext.CustomerBase, isOver: true },
    ]);
  });

  it('keeps the active record while a process around it works on the same one', () => {
    const technician = technicianIn(
      dayWithCalls,
      processOf('Sub_Call', callProcess, 'Start > Call:Sub_Part > User_B > End'),
      processOf('Sub_Part', { configs: { mainEntity: 'Task' } }, 'Start > User_A > End'),
    );
    technician.choose(17).finish();
    expect(technician.at).toBe('User_B');
    expect(technician.call).toBe(17);
    expect(technician.finish().call).toBe(17);
  });
});

describe.each(['tour-process', 'call-pool-process', 'customer-base-process'])('behind a %s', (impl) => {
  const behind = (lines: string) =>
    technicianIn(
      processOf(
        'Day',
        rootProcess,
        'Start > User_List > CallTask:Sub_Call > Call:Sub_Way > User_After > CallTask_B:Sub_Call > End',
      ),
      processOf('Sub_Way', { impl }, lines),
      processOf('Sub_Call', callProcess, 'Start > User_A > End'),
    )
      .turnTo('Task', 17)
      .finish()
      .finish()
      .turnTo('Task', 18)
      .finish();

  it('the day is about the call that was done there, not about the one before, and opens it no more', () => {
    const technician = behind('Start > User_Choice > CallTask_In:Sub_Call > End').finish();
    expect([technician.at, technician.call]).toEqual(['User_After', 18]);
    expect(technician.finish().process).toMatchObject({ id: 'Sub_Call', entityId: null });
  });

  it('the day is also about one that was only chosen there', () => {
    const technician = behind('Start > User_Choice > End');
    expect([technician.at, technician.call]).toEqual(['User_After', 18]);
    const opened = impl === 'tour-process' ? null : 18;
    expect(technician.finish().process).toMatchObject({ id: 'Sub_Call', entityId: opened });
  });
});

describe('a call opened inside another', () => {
  const inCall = (lines: string) =>
    technicianIn(
      dayWithCalls,
      processOf('Sub_Call', callProcess, lines),
      processOf('Sub_Next', callProcess, 'Start > User_Next > End\nStart_Timer > User_Late > End'),
    );

  it('gives way to that one again', () => {
    const technician = inCall('Start > User_A > CallTask_Next:Sub_Next > User_B > End').choose(17).choose(18);
    expect([technician.at, technician.call]).toEqual(['User_Next', 18]);
    technician.finish();
    expect([technician.at, technician.call]).toEqual(['User_B', 17]);
  });

  it('leaves to the events of that one their own call', () => {
    const technician = inCall(
      'Start > User_A > CallTask_Next:Sub_Next > End\nStart_Timer > User_Late > End',
    ).choose(17);
    const { guid } = technician.process!;
    technician.choose(18).start({ id: 'Sub_Call', startEventId: 'Start_Timer', parentGuid: guid });
    const beside = technician.processes('Sub_Call').find(({ parentGuid }) => parentGuid === guid);
    expect(beside!.entityId).toBe(17);
  });
});

describe('a gateway', () => {
  it('leaves the screen before it usable when no condition holds', () => {
    const technician = technicianIn(
      processOf(
        'Day',
        rootProcess,
        'Start > User_List > Gate > User_A > End\nGate > User_B if b\nUser_B > End',
      ),
    );
    expect(() => technician.finish({ c: true })).toThrow(
      'Unable to handle gateway because no valid condition was found | elementId: Gate',
    );
    expect(technician.at).toBe('User_List');
    expect(technician.finish({ b: true }).at).toBe('User_B');
  });

  it('takes no way at all when a condition cannot be decided, and says why', () => {
    const day = processOf(
      'Day',
      rootProcess,
      'Start > User_List > Gate > User_A > End\nGate > User_B else\nUser_B > End',
    );
    const flows = day.flowElements as Record<string, object>;
    flows['Flow_Gate_User_A'] = { ...flows['Flow_Gate_User_A'], conditionExpression: { _type: 'XOR' } };
    const technician = technicianIn(day);
    expect(() => technician.finish()).toThrow(/^Unable to handle gateway .* \| elementId: Gate \| .*"XOR"/);
    expect(technician.at).toBe('User_List');
  });

  it('decides on the record of a process that has only just started', () => {
    const status = { _type: 'PROPERTY_VALUE', e: 'Task', p: 'Status' } as const;
    const call = processOf(
      'Sub_Call',
      callProcess,
      'Start > Gate > User_A > End\nGate > User_B else\nUser_B > End',
    );
    const flows = call.flowElements as Record<string, object>;
    flows['Flow_Gate_User_A'] = {
      ...flows['Flow_Gate_User_A'],
      conditionExpression: { _type: 'BINARY', bin: '==', l: status, r: 3 },
    };
    const technician = technicianIn(dayWithCalls, call);
    technician.records['Task'][18] = { Nr: 18, Status: 3 };
    technician.turnTo('Task', 17).finish({ Type: 'CallListOutput' }, 18);
    expect(technician.at).toBe('User_A');
  });
});

describe('a loop', () => {
  const withLoop = [
    processOf(
      'Day',
      rootProcess,
      'Start > User_List > Call:Sub_Round > User_After > End\nTimer@Call > User_List',
    ),
    processOf('Sub_Round', loopOf('3 times'), 'Start > User_A > End'),
  ];

  it('runs through all its rounds again when an event led out of it', () => {
    const technician = technicianIn(...withLoop);
    technician.finish().finish();
    expect(technician.process!.loopCounter).toBe(1);
    technician.continue({ guid: technician.state.currentProcess!, activityId: 'Timer' }).finish();
    expect(technician.process!.loopCounter).toBe(0);
    expect(technician.finish().finish().at).toBe('User_A');
    expect(technician.finish().at).toBe('User_After');
  });

  it('goes on in its round behind a reminder that interrupted it', () => {
    const technician = technicianIn(
      processOf(
        'Day',
        rootProcess,
        'Start > User_List > Call:Sub_Round > User_After > End\nTimer@Call > User_Remind > Call',
      ),
      processOf('Sub_Round', loopOf('3'), 'Start > User_A > User_B > End'),
    );
    technician.finish().finish().finish().finish();
    const { guid } = technician.activity!;
    technician.continue({ guid: technician.state.currentProcess!, activityId: 'Timer' });
    expect(technician.at).toBe('User_Remind');
    expect(technician.finish().activity).toMatchObject({ id: 'User_B', guid });
    expect(technician.finish().process!.loopCounter).toBe(2);
    expect(technician.finish().finish().at).toBe('User_After');
  });

  it('without a round is passed over', () => {
    const [day, round] = withLoop;
    const technician = technicianIn(day, { ...round, ...loopOf('0') });
    expect(technician.finish().at).toBe('User_After');
  });

  it('keeps its record from round to round', () => {
    const technician = technicianIn(
      dayWithCalls,
      processOf('Sub_Call', { ...callProcess, ...loopOf('2') }, 'Start > User_A > End'),
    );
    expect(technician.choose(17).turnTo('Task', 18).finish().process).toMatchObject({
      loopCounter: 1,
      entityId: 17,
    });
  });
});

describe('a workflow without a step to wait at', () => {
  it.each([
    ['that ends', 'Start > Throw > End', 'it has no step to wait at'],
    [
      'that runs in a circle',
      'Start > Gate_A > Gate_B > Gate_A\nGate_A > End if never\nGate_A > Gate_B else',
      'runs in a circle',
    ],
  ])('%s is refused', (_, lines, reason) => {
    expect(() => technicianIn(processOf('Day', rootProcess, lines))).toThrow(reason);
  });

  it('ends with its first day when it has operations alone', () => {
    const technician = technicianIn(processOf('Day', rootProcess, 'Start > Service_A > Service_B > End'));
    technician.finish();
    expect(() => technician.finish()).toThrow('it has no step to wait at');
    expect(technician.at).toBe('Service_B');
  });

  it('starts the next day when one of the operations asks the technician', () => {
    const day = processOf('Day', rootProcess, 'Start > Service_A > End');
    const asking = { ...day.flowElements!['Service_A'], impl: 'Global-Overlay' };
    const technician = technicianIn({ ...day, flowElements: { ...day.flowElements, Service_A: asking } });
    expect(technician.finish().finish().at).toBe('Service_A');
  });
});
