import { findCurrentProcess } from '../../state/oxel/current-process';
import { waitsForEvent } from '../../state/oxel/definitions/element-kinds';
import { findProcess } from '../../state/oxel/instances';
import { isParallelProcess, walkDown, walkUp } from '../../state/oxel/process-chain';
import { underWayIn } from '../../state/oxel/work-levels';
import { Technician } from './technician.fixture';
import { processOf, workflowOf } from './workflow.fixture';

const day = processOf(
  'Day',
  { impl: 'root-process' },
  `
  Start > User_A > Throw_Signal:Start_Signal > User_B > End
  Start_Signal > User_Beside > Wait > Catch > User_Later > End
  Start_Message > Service_Show > Call:Sub_Question > Service_Confirm > End
  Start_Timer > User_Timed > End
  `,
);
const question = processOf('Sub_Question', {}, 'Start > User_Answer > End');

function technicianAtWork() {
  const technician = new Technician(workflowOf(day, question)).startDay();
  const root = technician.state.currentProcess!;
  const start = (startEventId: string) => technician.start({ id: 'Day', startEventId, parentGuid: root });
  return { technician, root, start };
}

/** The same process as a call, and as the whole day, which begins anew at its end. */
function inCallAndInDay(lines: string): Technician[] {
  const isDay = { impl: 'root-process' };
  const call = processOf('Sub_Call', { impl: 'call-process' }, lines);
  const dayWithCall = processOf('Day', isDay, 'Start > CallTask:Sub_Call > User_After > End');
  return [workflowOf(dayWithCall, call), workflowOf(processOf('Day', isDay, lines))].map((workflow) =>
    new Technician(workflow).startDay(),
  );
}

describe('a process beside another', () => {
  it('is shown in place of the one whose signal started it, and gives the screen back while it waits', () => {
    const { technician, root } = technicianAtWork();
    expect(technician.finish().at).toBe('User_Beside');
    const { guid } = technician.process!;
    expect(technician.finish().at).toBe('User_B');
    expect(technician.continue({ guid, activityId: 'Catch' }).at).toBe('User_Later');
    expect(technician.finish().at).toBe('User_B');
    expect(findProcess(technician.state.instances, root)!.parallelProcessesMap).toEqual({});
  });

  it.each(['Catch', 'Call:Sub_Wait'])(
    'that begins with %s leaves the page to the work until then',
    (wait) => {
      const lines = `
      Start > User_A > Throw:Start_Signal > User_B > User_C > End
      Start_Signal > ${wait} > User_Later > End`;
      const day = processOf('Day', { impl: 'root-process' }, lines);
      const technician = new Technician(
        workflowOf(day, processOf('Sub_Wait', {}, 'Start > Catch > End')),
      ).startDay();
      expect(technician.finish().at).toBe('User_B');
      expect(technician.finish().at).toBe('User_C');
      const event = Object.values(technician.state.instances).find(waitsForEvent)!;
      expect(technician.take({ do: 'finish activity', guid: event.guid }).at).toBe('User_Later');
      expect(technician.finish().at).toBe('User_C');
    },
  );

  it.each([
    ['Catch > User_Remind > Catch_Again > User_Again', 'Start > End'],
    ['Call:Sub_Remind > Catch_Again > User_Again', 'Start > Catch > User_Remind > End'],
  ])('comes in front each time that it has waited, whatever was opened meanwhile: %s', (steps, called) => {
    const lines = `
      Start > User_A > End
      Start_Signal > ${steps} > End
      Start_Signal_Other > User_Other > End`;
    const technician = new Technician(
      workflowOf(processOf('Day', { impl: 'root-process' }, lines), processOf('Sub_Remind', {}, called)),
    ).startDay();
    const start = (startEventId: string) =>
      technician.start({ id: 'Day', startEventId, parentGuid: technician.state.currentProcess });
    start('Start_Signal');
    const [line] = technician.processes('Day').filter(isParallelProcess);
    for (const reminder of ['User_Remind', 'User_Again']) {
      expect(technician.at).toBe('User_A');
      start('Start_Signal_Other');
      const { currentActivity } = walkDown(technician.state.instances, line.guid).at(-1)!;
      expect(technician.take({ do: 'finish activity', guid: currentActivity! }).at).toBe(reminder);
      expect(technician.finish().at).toBe('User_Other');
      technician.finish();
    }
    expect(technician.at).toBe('User_A');
  });

  it.each([
    ['only runs operations', 'Service > User_A', ['User_Beside', 'User_Beside']],
    ['runs them in a part of its own', 'Call:Sub_Part > User_A', ['User_Beside', 'User_Beside']],
    ['has a screen', 'Service > User_Hint > User_A', ['User_Beside', 'User_Hint', 'User_Beside']],
    ['waits', 'User_Hint > Catch > User_A', ['User_Hint', 'User_Beside', 'User_Beside']],
    ['leads to the end', 'User_Hint > Service > End', ['User_Hint', 'Service', 'User_Beside']],
  ])('has the page but for the screens behind an event of the work that %s', (_, steps, expected) => {
    const lines = `
      Start > User_A > End
      Timer@User_A > ${steps}
      Start_Signal > User_Beside > End`;
    const part = processOf('Sub_Part', {}, 'Start > Service > End');
    const technician = new Technician(
      workflowOf(processOf('Day', { impl: 'root-process' }, lines), part),
    ).startDay();
    const guid = technician.state.currentProcess!;
    technician.start({ id: 'Day', startEventId: 'Start_Signal', parentGuid: guid });
    const shown = [technician.continue({ guid, activityId: 'Timer' }).at];
    while (shown.length < expected.length) {
      const { currentActivity } = underWayIn(technician.state.instances, guid).at(-1)!;
      shown.push(technician.take({ do: 'finish activity', guid: currentActivity! }).at);
    }
    expect(shown).toEqual(expected);
    expect(technician.finish().at).toBe('User_A');
  });

  it('is there again with the call that a hint has interrupted', () => {
    const day = `Start > CallTask:Sub_Call > End
                 Timer@CallTask > User_Hint > CallTask`;
    const call = processOf(
      'Sub_Call',
      { impl: 'call-process' },
      'Start > User_A > End\nStart_Signal > User_Beside > End',
    );
    const technician = new Technician(workflowOf(processOf('Day', { impl: 'root-process' }, day), call));
    const { guid: parentGuid } = technician.startDay().process!;
    technician.start({ id: 'Sub_Call', startEventId: 'Start_Signal', parentGuid });
    technician.continue({ guid: technician.state.currentProcess!, activityId: 'Timer' });
    expect([technician.at, technician.finish().at, technician.finish().at]).toEqual([
      'User_Hint',
      'User_Beside',
      'User_A',
    ]);
  });

  it.each([1, 2])('keeps the page while a call waits that was opened in it, %i deep', (depth) => {
    const day = `Start > User_A > End
                 Start_Signal_1 > User_Menu > CallTask_1:Sub_Call > End
                 Start_Signal_2 > CallTask_2:Sub_Call > End`;
    const call = processOf('Sub_Call', { impl: 'call-process' }, 'Start > User_Call > Catch > End');
    const technician = new Technician(workflowOf(processOf('Day', { impl: 'root-process' }, day), call));
    technician.startDay();
    for (let level = 1; level <= depth; level++) {
      const { guid: parentGuid } = technician.process!;
      technician.start({ id: 'Day', startEventId: `Start_Signal_${level}`, parentGuid });
    }
    if (depth === 1) technician.finish();
    expect([technician.at, technician.finish().at]).toEqual(['User_Call', 'Catch']);
  });

  it('gives a call that was opened in it to whoever opens it again, once the one around was left', () => {
    const lines = `Start > User_A > User_B > End
                   Start_Signal > User_Others > Call:Sub_Call > End`;
    const day = `Start > User_List > CallTask:Sub_Call > Gate
                 Cancel@CallTask > User_List
                 Gate > User_List if Type
                 Gate > End else`;
    const call = processOf('Sub_Call', { impl: 'call-process' }, lines);
    const technician = new Technician(workflowOf(processOf('Day', { impl: 'root-process' }, day), call));
    const { guid: parentGuid } = technician.startDay().choose(17).process!;
    technician.start({ id: 'Sub_Call', startEventId: 'Start_Signal', parentGuid }).choose(18).finish();
    technician.continue({ guid: technician.state.currentProcess!, activityId: 'Cancel' });
    expect(technician.choose(18).at).toBe('User_B');
    expect(technician.finish().choose(17).at).toBe('User_A');
  });

  it('stays out of sight when it comes to its page after the end of its call', () => {
    const lines = 'Start > User_A > End\nStart_Signal > Catch > Service > User_Remind > End';
    const day = `Start > User_List > CallTask:Sub_Call > Gate
                 Gate > User_List if Type
                 Gate > End else`;
    const call = processOf('Sub_Call', { impl: 'call-process' }, lines);
    const technician = new Technician(workflowOf(processOf('Day', { impl: 'root-process' }, day), call));
    const { guid: parentGuid } = technician.startDay().choose(17).process!;
    technician.start({ id: 'Sub_Call', startEventId: 'Start_Signal', parentGuid });
    const [line] = technician.processes('Sub_Call').filter(isParallelProcess);
    const goOn = () => {
      const { currentActivity } = findProcess(technician.state.instances, line.guid)!;
      technician.take({ do: 'finish activity', guid: currentActivity! });
    };
    goOn();
    technician.finish();
    goOn();
    expect(technician.choose(17, true).process!.guid).toBe(parentGuid);
  });

  it('leaves the technician where he is while it only runs operations', () => {
    const lines = `
      Start > User_A > End
      Start_Signal > Catch > Service_Send > End
      Start_Signal_Other > User_Other > End`;
    const technician = new Technician(
      workflowOf(processOf('Day', { impl: 'root-process' }, lines)),
    ).startDay();
    for (const startEventId of ['Start_Signal', 'Start_Signal_Other'])
      technician.start({ id: 'Day', startEventId, parentGuid: technician.state.currentProcess });
    const [line] = technician.processes('Day').filter(isParallelProcess);
    for (const _ of ['Catch', 'Service_Send']) {
      const { currentActivity } = findProcess(technician.state.instances, line.guid)!;
      expect(technician.take({ do: 'finish activity', guid: currentActivity! }).at).toBe('User_Other');
    }
  });

  it.each([
    ['is done', 'Start_Signal > User_Beside > End', ['User_Beside']],
    ['waits for an event', 'Start_Signal > User_Beside > Wait > Catch > User_Later > End', ['User_Beside']],
    [
      'has sent the technician on',
      'Start_Signal > User_Beside > Throw_B:Start_Signal_B > End\nStart_Signal_B > User_More > End',
      ['User_Beside', 'User_More'],
    ],
    ['has nothing to show', 'Start_Signal > Throw_B > End', []],
  ])('is shown until it %s when its signal was the last step of a process', (_, line, shown) => {
    const both = inCallAndInDay(`Start > User_A > Throw:Start_Signal > Gate > End\n${line}`);
    for (const at of ['User_A', ...shown]) {
      expect(both.map((technician) => technician.at)).toEqual([at, at]);
      for (const technician of both) technician.finish();
    }
    expect(both.map((technician) => technician.at)).toEqual(['User_After', 'User_A']);
  });

  it('stays in front when the last operation of a process ends behind it', () => {
    const both = inCallAndInDay('Start > User_A > Service > End\nStart_Signal > User_Beside > End');
    for (const technician of both) {
      const { guid } = technician.finish().activity!;
      const { id, guid: parentGuid } = technician.process!;
      technician.start({ id, startEventId: 'Start_Signal', parentGuid });
      expect(technician.take({ do: 'finish activity', guid }).at).toBe('User_Beside');
    }
    expect(both.map((technician) => technician.finish().at)).toEqual(['User_After', 'User_A']);
  });

  it.each(['Start_Signal', 'Start_Timer'])('is shown again, not started again, by the same %s', (event) => {
    const { technician, root, start } = technicianAtWork();
    const { guid } = start(event).process!;
    technician.continue({ guid: root });
    expect(start(event).process!.guid).toBe(guid);
  });

  it('stays in front when what its parent had called ends meanwhile', () => {
    const day = processOf(
      'Day',
      { impl: 'root-process' },
      `Start > Call:Sub_Question > User_B > End
       Start_Timer > User_Timed > End`,
    );
    const technician = new Technician(workflowOf(day, question)).startDay();
    const { guid } = technician.process!;
    technician.start({ id: 'Day', startEventId: 'Start_Timer', parentGuid: technician.state.currentProcess });
    expect(technician.finishProcess(guid, true).at).toBe('User_Timed');
    expect(technician.finish().at).toBe('User_B');
  });

  it('stays behind when what it had called ends while the technician is elsewhere', () => {
    const day = processOf(
      'Day',
      { impl: 'root-process' },
      `Start > User_List > End
       Start_Signal > Call:Sub_Question > User_Later > End`,
    );
    const technician = new Technician(workflowOf(day, question)).startDay();
    const guid = technician.state.currentProcess!;
    const ctx = { id: 'Day', startEventId: 'Start_Signal', parentGuid: guid };
    const called = technician.start(ctx).process!.guid;
    technician.continue({ guid }).finishProcess(called, true);
    expect(technician.at).toBe('User_List');
    expect(technician.start(ctx).at).toBe('User_Later');
  });

  it('leaves a mark, so that its timer does not start it again', () => {
    const { technician, root, start } = technicianAtWork();
    start('Start_Timer').finish();
    expect(technician.at).toBe('User_A');
    expect(findProcess(technician.state.instances, root)!.firedStartEvents).toEqual(['Start_Timer']);
  });
});

describe('a process that a message started', () => {
  /** The message has come while the technician is at a step of his day. */
  function withMessage(...rootElements: Parameters<typeof workflowOf>): Technician {
    const technician = new Technician(workflowOf(...rootElements)).startDay();
    const parentGuid = technician.state.currentProcess;
    return technician.start({ id: 'Day', startEventId: 'Start_Message', parentGuid });
  }

  /** Finishes its step, at hand or not. */
  function goOn(technician: Technician): Technician {
    const { instances, currentOverlayProcess } = technician.state;
    const process = findCurrentProcess({ instances, currentProcess: currentOverlayProcess });
    return technician.take({ do: 'finish activity', guid: process!.currentActivity! });
  }

  it.each([
    [
      'is at hand as soon as it has a screen, and gives the day back as it was',
      'Service_Show > Call:Sub_Question > Service_Confirm',
      ['User_A', 'User_Answer', 'Service_Confirm', 'User_A'],
    ],
    [
      'gives the day back while it waits, until it has another screen',
      'User_News > Catch > Service_Look > User_Later',
      ['User_News', 'User_A', 'User_A', 'User_Later', 'User_A'],
    ],
  ])('%s', (_, line, expected) => {
    const lines = `Start > User_A > End\nStart_Message > ${line} > End_2`;
    const technician = withMessage(processOf('Day', { impl: 'root-process' }, lines), question);
    const seen = [technician.at];
    while (technician.state.currentOverlayProcess) seen.push(goOn(technician).at);
    expect(seen).toEqual(expected);
  });

  it('has lines of work beside it, and can be left by its cancel event', () => {
    const lines = `Start > User_A > End
                   Start_Signal > User_Beside > End
                   Start_Message > CallTask:Sub_Question > End_2
                   Cancel@CallTask > End_2`;
    const technician = withMessage(processOf('Day', { impl: 'root-process' }, lines), question);
    const parentGuid = technician.state.currentOverlayProcess;
    expect(technician.start({ id: 'Day', startEventId: 'Start_Signal', parentGuid }).at).toBe('User_Beside');
    expect([technician.finish().at, technician.cancel().at]).toEqual(['User_Answer', 'User_A']);
  });

  it('outlives the run of the call that it belongs to', () => {
    const day = processOf(
      'Day',
      { impl: 'root-process' },
      `Start > User_List > CallTask:Sub_Call > Gate > End if over
       Gate > User_List else`,
    );
    const lines = 'Start > User_A > End\nStart_Message > Catch > Service_Remind > End';
    const technician = new Technician(
      workflowOf(day, processOf('Sub_Call', { impl: 'call-process' }, lines)),
    ).startDay();
    const { guid } = technician.choose(17).process!;
    technician.start({ id: 'Sub_Call', startEventId: 'Start_Message', parentGuid: guid });
    technician.finish().choose(17);
    expect(technician.at).toBe('User_A');
    const { instances, currentOverlayProcess } = technician.state;
    expect(findProcess(instances, currentOverlayProcess)).not.toBeNull();
  });

  it('outlives the end of the day below it', () => {
    const technician = withMessage(day, question);
    technician.finishProcess(technician.state.currentProcess!);
    expect([technician.at, goOn(technician).at]).toEqual(['User_A', 'User_Answer']);
    const [{ guid }] = walkUp(technician.state.instances, technician.process!.guid);
    expect(guid).toBe(technician.state.currentProcess);
  });
});

describe('a message about a call', () => {
  const days = processOf(
    'Day',
    { impl: 'root-process' },
    `Start > User_List > CallTask:Sub_Call > Gate > End if over
     Gate > User_List else
     Cancel@CallTask > User_List
     Timer@CallTask > User_Remind > CallTask
     Start_Signal > User_Beside > End
     Start_Message > User_Take > CallTask_Urgent:Sub_Call > End
     Cancel_Urgent@CallTask_Urgent > End`,
  );
  const call = processOf('Sub_Call', { impl: 'call-process' }, 'Start > User_A > User_B > End');
  const startBeside = (technician: Technician, startEventId: string) =>
    technician.start({ id: 'Day', startEventId, parentGuid: technician.state.currentProcess });
  const push = (technician: Technician, about: number) =>
    startBeside(technician, 'Start_Message').choose(about);

  it.each<[string, (technician: Technician) => unknown, string, boolean]>([
    ['that is open leads back to it', () => {}, 'User_B', false],
    [
      'that is open behind another line of work brings it to the front',
      (technician) => startBeside(technician, 'Start_Signal'),
      'User_B',
      false,
    ],
    ['that was left open goes on with it', (technician) => technician.cancel(), 'User_B', true],
    ['that was done begins it anew', (technician) => technician.finish(), 'User_A', true],
  ])('%s', (_, meanwhile, at, isInMessage) => {
    const technician = new Technician(workflowOf(days, call)).startDay().choose(17).finish();
    meanwhile(technician);
    push(technician, 17);
    expect([technician.at, technician.state.currentOverlayProcess !== undefined]).toEqual([at, isInMessage]);
  });

  it('that is only looked at opens it for work', () => {
    const technician = new Technician(workflowOf(days, call)).startDay().choose(17, true);
    expect(push(technician, 17).finish().at).toBe('User_B');
  });

  it('takes it along from a reminder, which leads back to it all the same', () => {
    const technician = new Technician(workflowOf(days, call)).startDay().choose(17);
    technician.continue({ guid: technician.state.currentProcess!, activityId: 'Timer' });
    expect(push(technician, 17).finish().cancel().at).toBe('User_Remind');
    expect(technician.finish().at).toBe('User_B');
  });

  it('leaves one run of it, which goes on from the list as well', () => {
    const technician = new Technician(workflowOf(days, call)).startDay().choose(17);
    push(technician.cancel(), 17).finish().cancel();
    push(technician, 18).cancel();
    expect([technician.at, technician.choose(17).at]).toEqual(['User_List', 'User_B']);
  });
});

describe('a call that was begun in a tour', () => {
  const day = processOf(
    'Day',
    { impl: 'root-process' },
    `Start > User_Tours > CallTour:Sub_Tour > Gate > End if over
     Gate > User_Tours else
     Timer@CallTour > User_Remind > CallTour
     Start_Signal > User_Menu > CallTask_Menu:Sub_Call > End
     Start_Signal_Customer > Call_Customer:Sub_History > End
     Start_Message > User_Take > CallTask_Urgent:Sub_Call > End
     Cancel_Urgent@CallTask_Urgent > End`,
  );
  const tour = processOf(
    'Sub_Tour',
    { impl: 'tour-process' },
    `Start > User_List > Gate
     Gate > End if done
     Gate > CallTask:Sub_Call > User_List else
     Cancel@CallTask > User_List`,
  );
  const call = processOf(
    'Sub_Call',
    { impl: 'call-process' },
    `Start > User_A > User_B > Gate
     Gate > Call_History:Sub_History > State6 > End if history
     Cancel@Call_History > User_B
     Gate > End else`,
  );
  const history = processOf('Sub_History', {}, 'Start > User_Calls > CallTask_Old:Sub_Call > End');
  const openTour = (technician: Technician) => technician.turnTo('TourData', 1).finish();
  const startBeside = (technician: Technician, startEventId: string) =>
    technician.start({ id: 'Day', startEventId, parentGuid: technician.state.currentProcess });
  const atWork = () =>
    openTour(new Technician(workflowOf(day, tour, call, history)).startDay())
      .choose(17)
      .finish();

  it('belongs to the tour again after a message about it that came at a reminder', () => {
    const technician = atWork();
    technician.continue({ guid: technician.state.currentProcess!, activityId: 'Timer' });
    startBeside(technician, 'Start_Message').choose(17).cancel();
    expect([technician.finish().at, technician.cancel().at]).toEqual(['User_B', 'User_List']);
  });

  it('goes on where it was left open also when the tour has ended since', () => {
    const technician = atWork().cancel().finish({ Type: 'UserTaskOutput', done: true });
    expect([technician.at, openTour(technician).choose(17).at]).toEqual(['User_Tours', 'User_B']);
  });

  it('is not begun again in itself, where the calls of its customer are listed', () => {
    const technician = atWork().finish({ Type: 'UserTaskOutput', history: true });
    expect([technician.at, technician.choose(17).at]).toEqual(['User_Calls', 'User_B']);
    expect(technician.finish({ Type: 'UserTaskOutput' }).at).toBe('User_List');
  });

  it('goes on in the tour that it is opened from after it was begun from the menu', () => {
    const technician = openTour(new Technician(workflowOf(day, tour, call, history)).startDay());
    startBeside(technician, 'Start_Signal').choose(17).finish();
    technician.continue({ guid: technician.state.currentProcess! });
    expect([technician.at, technician.choose(17).at]).toEqual(['User_List', 'User_B']);
    expect([startBeside(technician, 'Start_Signal').at, technician.processes('Sub_Call').length]).toEqual([
      'User_Menu',
      1,
    ]);
  });

  it.each([
    ['the menu', 'Start_Signal', 'User_Menu'],
    ['its customer in the menu', 'Start_Signal_Customer', 'User_Calls'],
  ])('comes to the front when it is opened from %s, which can be opened again', (_, entry, list) => {
    const technician = atWork();
    expect(startBeside(technician, entry).choose(17).at).toBe('User_B');
    expect(startBeside(technician, entry).at).toBe(list);
  });
});

describe('finishing a step', () => {
  it('is refused the second time', () => {
    const { technician } = technicianAtWork();
    const { guid } = technician.activity!;
    technician.finish();
    expect(() => technician.take({ do: 'finish activity', guid })).toThrow(
      'Unable to finish activity because it is not active in process',
    );
  });
});
