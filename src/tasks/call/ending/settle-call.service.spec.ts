import { TestBed } from '@angular/core/testing';
import { processOf, workflowOf } from '../../../engine/operators/workflow.fixture';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { AlertService, type TranslatedAlertOptions } from '../../../platform/dialogs/alert.service';
import { TypedValuesService } from '../../../layout/form/typed-values.service';
import { selectCurrentActivity } from '../../../state/oxel/activity.selectors';
import type { ProcessDefinition } from '../../../state/oxel/definitions/workflow-definitions';
import { CancelProcess } from '../../../state/oxel/oxel-engine.actions';
import { Drafts } from '../../../storage/drafts/drafts';
import { EnteredWork } from '../../../sync/data/entered-work';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { RecordDrafts } from '../../../sync/data/record-drafts';
import { UnsentEntriesService } from './unsent-entries.service';
import { SettleCallService } from './settle-call.service';

const posting = { NR: -1, TaskNr: 17, MaterialMaster: 501, Quantity: 2 };
const named: (readonly string[] | undefined)[] = [];
let answer: string;
let trial: TaskTrial;

const call = `Start > User_Site > Gate
  Gate > User_Thanks > End else
  Gate > CallRoom:Sub_Room > User_Site if Room
  Cancel@CallRoom > User_Site`;

/** Where a step of the fixture is another one than its name says. */
const operations: Readonly<Record<string, string>> = {
  Service_Book: 'material-booking',
  User_Next: 'call-list',
};

function booking(process: ProcessDefinition): ProcessDefinition {
  const elements = Object.entries(process.flowElements!).map(([id, element]) => [
    id,
    { ...element, impl: operations[id] ?? element.impl },
  ]);
  return { ...process, flowElements: Object.fromEntries(elements) };
}

/** Works on call 17 until its last screen is done. In between the material was left by the cross of its room. */
async function work({
  menu = 'End',
  room = 'Start > User_Parts > Service_Book > End',
  behind = 'User_Evening > End',
  status = 6,
  quantity = 2,
  remark = '',
}): Promise<void> {
  const answerTo = async (_text: string, { details }: TranslatedAlertOptions) => {
    named.push(details);
    return answer;
  };
  trial = new TaskTrial(
    { provide: AlertService, useValue: { answerTo } },
    { provide: EnteredWork, useExisting: UnsentEntriesService },
  );
  await TestBed.inject(Drafts).ready;
  trial.hold('Task', { Nr: 17, Status: 5 }).hold('MaterialMaster', { NR: 501, Name: 'Seal' });
  trial.engine.run(
    workflowOf(
      booking(
        processOf('Day', { impl: 'root-process' }, `Start > User_List > CallTask:Sub_Call > ${behind}`),
      ),
      processOf('Sub_Call', { impl: 'call-process' }, `${call}\n${menu}`),
      booking(processOf('Sub_Room', {}, room)),
      booking(processOf('Sub_Menu', { triggeredByEvent: true }, 'Start_Signal > Service_Book > End')),
    ),
  );
  trial.engine.choose(17);
  trial.engine.finish({ Type: 'UserTaskOutput', Room: true });
  TestBed.inject(EntityDataService).draftNew(
    'MaterialPosting',
    [{ ...posting, Quantity: quantity }],
    [['Task', 17]],
  );
  const { guid: activityGuid, parentGuid } = trial.engine.store.selectSnapshot(selectCurrentActivity())!;
  if (remark)
    TestBed.inject(TypedValuesService).keep(
      { activityGuid, parentGuid },
      { fields: { remark }, records: {} },
    );
  trial.engine.store.dispatch(new CancelProcess());
  trial.engine.finish({ Type: 'UserTaskOutput' });
  trial.hold('Task', { Nr: 17, Status: status });
}

async function settle(): Promise<void> {
  const step = trial.engine.store.selectSnapshot(selectCurrentActivity())!;
  await TestBed.inject(SettleCallService).run(step.guid, step.parentGuid, step);
}

it('names what was left by the cross of a room that would have sent it, and leads back or gives it up', async () => {
  await work({});
  trial.engine.finish();
  expect(trial.engine.at).toBe('settle-call');
  answer = 'cancel';
  await settle();
  // The last screen: those before it may lead through a report of an earlier state.
  expect([named, trial.engine.at]).toEqual([[['Seal']], 'User_Thanks']);
  expect(trial.record('MaterialPosting', -1)).toMatchObject(posting);

  trial.engine.finish();
  answer = 'confirm';
  await settle();
  expect([trial.engine.at, trial.record('MaterialPosting', -1)]).toEqual(['User_Evening', null]);
});

it.each([
  ['a step right behind the call sends', { behind: 'Service_Book > End' }, 'Service_Book'],
  ['no step ever sends', { room: 'Start > User_Parts > End' }, 'User_Evening'],
  ['waits for the next visit', { status: 10 }, 'User_Evening'],
  ['was taken back', { quantity: 0 }, 'User_Evening'],
])('lets a call end without a word about what %s', async (_, options, next) => {
  await work(options);
  trial.engine.finish();
  expect(trial.engine.at).toBe(next);
});

it.each([
  ['would lose what a step behind the call was to send', { behind: 'User_Bill > Service_Book > End' }, [17]],
  ['costs nothing where the call opens again', { behind: 'User_Bill > Service_Book > End', status: 5 }, []],
  [
    'costs nothing more behind that step',
    { behind: 'User_Bill > End', room: 'Start > User_Parts > End' },
    [],
  ],
])('a logout behind the call %s', async (_, options, lost) => {
  await work(options);
  trial.engine.finish();
  expect(trial.engine.at).toBe('User_Bill');
  expect(TestBed.inject(UnsentEntriesService).callsToReport()).toEqual(lost);
});

it('lets a call end without a word about what is on its way', async () => {
  await work({});
  // The batch follows once the office has numbered the booking.
  TestBed.inject(EntityDataService).updateAndWrite('MaterialPosting', -1, { Userfield1: 'B-7' });
  TestBed.inject(RecordDrafts).handOver({ MaterialPosting: { '-1': posting } });
  trial.engine.finish();
  expect(trial.engine.at).toBe('User_Evening');
});

it.each([
  ['that the customer has refused', { status: 8 }],
  ['that is partly done, where the office makes a new one of the rest', { status: 10 }],
  ['of a day whose menu could send it', { behind: 'User_Evening > End\nSub_Menu' }],
  ['when he may turn to another one before that is sent', { behind: 'User_Next > Service_Book > End' }],
  [
    'when the room with his words opens behind it, too',
    { quantity: 0, remark: 'Leaks', behind: 'Call:Sub_Room > End' },
  ],
  ['whose menu has the step that sends it', { room: 'Start > User_Parts > End', menu: 'Sub_Menu' }],
])('names what was left also on a call %s', async (_, options) => {
  await work(options);
  trial.hold('Settings', { NR: 1, PartialDoneStateCreateFollowUp: true });
  trial.engine.finish();
  expect(trial.engine.at).toBe('settle-call');
});
