import { TestBed } from '@angular/core/testing';
import { selectTaskOutputFor } from '../../state/oxel/activity.selectors';
import { DatabaseService } from '../../storage/database.service';
import { BpmnEventStreamInitializer } from '../events/bpmn-event-stream-initializer';
import { processOf, workflowOf } from '../operators/workflow.fixture';
import { RunningEngine } from '../running-engine.fixture';
import { PushNotificationService } from './push-notification.service';
import { WaitingMessages } from './waiting-messages';

it('keep the next urgent call over a restart while one is at hand, and show none twice or after a logout', async () => {
  localStorage.clear();
  let stored = '';
  const database = {
    provide: DatabaseService,
    useValue: {
      upsert: async (_table: string, [{ data }]: { data: string }[]) => void (stored = data),
      select: async () => (stored ? [JSON.parse(stored)] : []),
    },
  };
  const start = async () => {
    const engine = new RunningEngine(database);
    await TestBed.inject(WaitingMessages).restore();
    TestBed.inject(BpmnEventStreamInitializer).init();
    return engine;
  };
  const push = (title: string) => TestBed.inject(PushNotificationService).addPushNotification({ title });
  const seenIn = ({ at, store }: RunningEngine) => [
    at,
    store.selectSnapshot(selectTaskOutputFor())?.['title'],
  ];

  const lines = 'Start > User_List > End\nStart_Message > User_News > End_News';
  const day = (await start()).run(workflowOf(processOf('Day', { impl: 'root-process' }, lines)));
  for (const title of ['first', 'second', 'third']) push(title);
  await vi.waitFor(() => expect(seenIn(day)).toEqual(['User_News', 'first']));
  await vi.waitFor(() => expect(stored).toMatch(/second.*third/));
  await vi.waitFor(() => expect(localStorage.getItem('oxel')).toContain('User_News'));

  const again = await start();
  expect(again.at).toBe('User_News');
  again.finish();
  await vi.waitFor(() => expect(seenIn(again)).toEqual(['User_News', 'second']));

  TestBed.inject(PushNotificationService).clearPushMessageBuffer();
  await vi.waitFor(() => expect(stored).not.toContain('third'));
  const later = await start();
  push('fourth');
  later.finish();
  await vi.waitFor(() => expect(seenIn(later)).toEqual(['User_News', 'fourth']));
});
