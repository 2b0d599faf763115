import { importProvidersFrom, provideZonelessChangeDetection } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { TranslocoTestingModule } from '@jsverse/transloco';
import { Subject } from 'rxjs';
import { processOf, workflowOf } from '../../../../engine/operators/workflow.fixture';
import { TaskTrial } from '../../../../engine/service-tasks/task-trial.fixture';
import { AlertService } from '../../../../platform/dialogs/alert.service';
import { ToastNotificationService } from '../../../../platform/dialogs/toast-notification.service';
import { AttachmentBridge } from '../../../../platform/plugins/attachment/attachment-bridge';
import type { PickedFile } from '../../../../platform/plugins/attachment/attachment.plugin';
import { Remove } from '../../../../state/entities/entities.actions';
import { selectCurrentActivity } from '../../../../state/oxel/activity.selectors';
import { ClearEngine, FinishProcess, StartProcess } from '../../../../state/oxel/oxel-engine.actions';
import { EncryptedSettings } from '../../../../storage/encrypted-settings';
import { AttachmentService } from '../../../../sync/attachments/attachment.service';
import { serializeRequest } from '../../../../sync/messages/request-body';
import type { QVResponse } from '../../../../sync/transport/qv-response';
import { CameraService, type TakenPhoto } from '../adding/camera.service';
import { AttachmentAnswers } from '../attachment-answers';
import { type AttachmentListItem, AttachmentSyncState } from '../files/attachment-list-item';
import { AttachmentListComponent } from './attachment-list.component';

const { inSync, localOnly, serverOnly, waiting } = AttachmentSyncState;
const abc = 'QUJD';

let settings: Map<string, unknown>;
let trial: TaskTrial;
let screen: ComponentFixture<AttachmentListComponent>;
let restored: Subject<TakenPhoto>;
let shared: Subject<readonly PickedFile[]>;
let answerOnDouble: string;
const told: unknown[] = [];

/** The screen of call 17 over the files that the browser has kept. */
async function open(): Promise<void> {
  trial = new TaskTrial(
    provideZonelessChangeDetection(),
    importProvidersFrom(TranslocoTestingModule.forRoot({ langs: {} })),
    {
      provide: EncryptedSettings,
      useValue: {
        read: async (name: string) => settings.get(name),
        keep: async (name: string, value: unknown) => void settings.set(name, value),
      },
    },
    {
      provide: AlertService,
      useValue: {
        alert: async (text: unknown) => told.push(text),
        answerTo: async (text: unknown) => {
          told.push(text);
          return answerOnDouble;
        },
      },
    },
    { provide: ToastNotificationService, useValue: { showToast: async (text: unknown) => told.push(text) } },
    { provide: CameraService, useValue: { restoredPhotos: () => restored } },
  );
  vi.spyOn(TestBed.inject(AttachmentBridge), 'sharedFiles').mockReturnValue(shared);
  trial.hold('Task', { Nr: 17, Id: 'C-17', Status: 5 });
  trial.hold('Attachments', { Nr: 1, QvId: 17, Name: 'plan.pdf', ModifiedAt: new Date(2024, 0, 1) }).reach();
  show();
  await vi.waitFor(() => expect(item('plan.pdf')).toBeDefined());
}

function show(): void {
  screen = TestBed.createComponent(AttachmentListComponent);
  const { guid, parentGuid } = trial.engine.store.selectSnapshot(selectCurrentActivity())!;
  screen.componentRef.setInput('currentActivity', { guid, parentGuid, impl: 'attachment-list' });
  screen.detectChanges();
}

const items = () =>
  (
    screen.componentInstance as unknown as { attachments: { attachmentsUIList(): AttachmentListItem[] } }
  ).attachments.attachmentsUIList();
const item = (name: string) => items().find(({ fullName }) => fullName === name);
const contentOf = async (name: string) => (await TestBed.inject(AttachmentService).readFile(17, name)).data;
const names = () => items().map(({ fullName }) => fullName);
const file = (name: string, sharedFile = abc): PickedFile => ({ name, modDate: 0, sharedFile });
const share = async (...files: PickedFile[]) => {
  told.length = 0;
  shared.next(files);
  await vi.waitFor(() => expect(told.length).toBeGreaterThan(0));
  await settle();
};
const answer = (Data: string) => ({
  response: { GetAttachmentResult: [{ Attachments: [{ Name: 'plan.pdf', Data }] }] },
});
/** The server takes the first of the files that wait. */
const arrive = () => {
  const [{ item: request }, ...others] = trial.waiting();
  trial.waiting.set(others);
  TestBed.inject(AttachmentAnswers).handle({ request, response: { success: true } as QVResponse });
};
const settle = () => new Promise((resolve) => setTimeout(resolve, 30));
const act = <Name extends string>(name: Name, ...input: unknown[]): Promise<unknown> =>
  (screen.componentInstance as unknown as Record<Name, (...input: unknown[]) => Promise<unknown>>)[name](
    ...input,
  );

beforeEach(async () => {
  settings = new Map();
  restored = new Subject();
  shared = new Subject();
  answerOnDouble = 'keep';
  told.length = 0;
  await open();
  for (const { fullName, syncState } of items())
    if (syncState !== serverOnly) await TestBed.inject(AttachmentService).deleteFile(17, fullName);
  await act('handleAttachmentDelete', { fullName: 'none' });
});

it('keeps the photo for which the phone has ended the application', async () => {
  restored.next({ format: 'jpeg', dataUrl: `data:image/jpeg;base64,${abc}` });
  await vi.waitFor(() => expect(names()[0]).toMatch(/^17_\d{13}\.jpeg$/));
  expect(items()[0]).toMatchObject({ syncState: localOnly, fileSize: 3, mimeType: 'image/jpeg' });
});

it('sends a file once, however often the screen is opened, until it changes', async () => {
  await share(file('a.txt'));
  await act('uploadAllFiles');
  expect(item('a.txt')?.syncState).toBe(waiting);
  const [{ request, file: sent }] = trial.sent;
  expect(serializeRequest(request)).toMatch(/<QVID>17<.*<Name>a.txt<.*<Data><\/Data>/s);
  expect(sent).toEqual({
    path: TestBed.inject(AttachmentService).getPath(17, 'a.txt'),
    size: 3,
    time: expect.any(String),
  });
  await act('uploadAllFiles');
  expect(trial.sent).toHaveLength(1);
  arrive();
  expect(item('a.txt')?.syncState).toBe(inSync);
  await settle();

  await open();
  expect(item('a.txt')?.syncState).toBe(inSync);
  await act('uploadAllFiles');
  expect(trial.sent).toEqual([]);

  answerOnDouble = 'replace';
  await share(file('a.txt', 'REVG'));
  expect([item('a.txt')?.syncState, await contentOf('a.txt')]).toEqual([localOnly, 'REVG']);
});

it('sends the files of the call that was chosen in a line beside another one', async () => {
  const { engine } = trial.hold('Task', { Nr: 18, Id: 'C-18', Status: 3 });
  const day = `
    Start > User_List > CallTask:Sub_Call > End
    Start_Signal > User_Others > User_Photos > End_Signal
  `;
  engine.store.dispatch(new ClearEngine());
  engine.run(
    workflowOf(
      processOf('Process_Day', { impl: 'root-process' }, day),
      processOf('Sub_Call', { impl: 'call-process' }, 'Start > User_Work > End'),
    ),
  );
  const { parentGuid } = engine.store.selectSnapshot(selectCurrentActivity())!;
  engine.choose(17);
  engine.store.dispatch(new StartProcess({ id: 'Process_Day', startEventId: 'Start_Signal', parentGuid }));
  engine.choose(18);
  show();
  await share(file('a.txt'));
  await act('uploadAllFiles');
  expect(serializeRequest(trial.sent[0].request)).toContain('<QVID>18<');
});

it('tells once when the server has all files, and until then of single ones', async () => {
  await share(file('a.txt'), file('b & c.txt'), file('d.txt'));
  await act('handleAttachmentUpload', item('b & c.txt'));
  told.length = 0;
  arrive();
  await vi.waitFor(() =>
    expect(told).toEqual([{ key: 'attachment_list_upload_completed_single', FileName: 'b & c.txt' }]),
  );
  await act('uploadAllFiles');
  told.length = 0;
  arrive();
  await settle();
  expect([told, item('a.txt')?.syncState]).toEqual([[], inSync]);
  arrive();
  await vi.waitFor(() => expect(told).toEqual(['attachment_list_upload_completed_all']));
});

it('goes on only when its files wait in the queue, and once', async () => {
  await share(file('a.txt'));
  const finished = [1, 2].map(() => act('finishWithFiles', { outputId: 'next' }));
  expect(trial.isFinished).toBe(false);
  await Promise.all(finished);
  expect([trial.sent.length, trial.isFinished]).toEqual([1, true]);
});

it.each<[string, () => unknown]>([
  ['stored', () => shared.next([file('a.txt')])],
  [
    'read',
    () =>
      share(file('a.txt'))
        .then(() => screen.destroy())
        .then(show),
  ],
])('leaves no file behind that is still being %s when the step is finished', async (_what, begin) => {
  await begin();
  await act('finishWithFiles', { outputId: 'next' });
  expect([trial.sent.length, trial.isFinished]).toEqual([1, true]);
});

it('sends a photo under the name that it has just got, and none that has just been deleted', async () => {
  await share(file('a.jpeg'), file('b.txt'));
  void act('handleAttachmentChange', { item: item('a.jpeg'), newName: 'leak' });
  void act('handleAttachmentDelete', item('b.txt'));
  await act('finishWithFiles', { outputId: 'next' });
  const sent = trial.sent.map(({ request }) => /<Name>(.*?)</.exec(serializeRequest(request))?.[1]);
  expect(sent).toEqual(['leak.jpeg']);
});

it('leaves what other applications share to the screen that is seen', async () => {
  const stepBefore = document.createElement('div');
  stepBefore.setAttribute('inert', '');
  stepBefore.append(screen.nativeElement);
  show();
  await share(file('a.txt'));
  expect(told).toEqual([{ key: 'attachment_list_add_notifcation', Count: 1 }]);
});

it('sends along what was added on another screen of the call, and nothing twice', async () => {
  await share(file('a.txt'));
  await TestBed.inject(AttachmentService).saveFile(17, 'b.txt', abc);
  void act('handleAttachmentUpload', item('a.txt'));
  void act('handleAttachmentUpload', item('a.txt'));
  await act('finishWithFiles', { outputId: 'next' });
  const sent = trial.sent.map(({ request }) => /<Name>(.*?)</.exec(serializeRequest(request))?.[1]);
  expect(sent).toEqual(['a.txt', 'b.txt']);
});

it('sends what was added when the technician leaves by the cross', async () => {
  await share(file('a.txt'));
  expect(await act('leave')).toBe(true);
  expect(trial.waiting()).toHaveLength(1);
});

it('sends what was added to a call that the office takes away', async () => {
  await share(file('b.txt'));
  const { parentGuid } = trial.engine.store.selectSnapshot(selectCurrentActivity())!;
  trial.engine.store.dispatch([new Remove('Task', 17), new FinishProcess(parentGuid, true)]);
  await act('leave');
  expect(trial.waiting()).toHaveLength(1);
});

it('offers a file again whose request is gone without having been done', async () => {
  await share(file('a.txt'));
  await act('uploadAllFiles');
  trial.waiting.set([]);
  expect(item('a.txt')?.syncState).toBe(localOnly);
});

it('asks about doubles, and counts what is stored alone', async () => {
  await share(file('a.pdf'), file('a(1).pdf'));
  expect(told).toEqual([{ key: 'attachment_list_add_notifcation', Count: 2 }]);
  await share(file('a.pdf'));
  expect(names()).toContain('a(2).pdf');
  answerOnDouble = 'cancel';
  await share(file('A.PDF'), file('b.txt', 'no base64!'), file('unreadable.txt', ''));
  expect(told).toEqual([
    { key: 'attachment_list_add_duplicate_found', Name: 'A.PDF' },
    { key: 'attachment_list_add_error', Error: 'b.txt' },
    { key: 'attachment_list_add_error', Error: 'unreadable.txt' },
  ]);
  expect(names()).toEqual(['a(1).pdf', 'a(2).pdf', 'a.pdf', 'plan.pdf']);
});

it('does not send back what the office has withdrawn', async () => {
  trial.executeRequest.mockResolvedValue(answer('REVG'));
  await act('handleAttachmentDownload', item('plan.pdf'));
  trial.engine.store.dispatch(new Remove('Attachments', 1));
  await vi.waitFor(() => expect(item('plan.pdf')?.Nr).toBe(0));
  await act('uploadAllFiles');
  expect(trial.sent).toEqual([]);
});

it('writes the server’s file over the old copy, which stays when none comes', async () => {
  await share(file('b.txt'));
  trial.executeRequest.mockResolvedValue(answer('REVG'));
  await act('handleAttachmentDownload', item('plan.pdf'));
  expect([item('plan.pdf')?.syncState, await contentOf('plan.pdf')]).toEqual([inSync, 'REVG']);

  for (const without of [{}, answer('')]) {
    told.length = 0;
    trial.executeRequest.mockResolvedValue(without);
    await act('handleAttachmentDownload', item('plan.pdf'));
    expect(told).toEqual(['attachment_list_download_error_message']);
    expect(await contentOf('plan.pdf')).toBe('REVG');
  }
});

it('fetches a slow file once, however often it is tapped', async () => {
  trial.executeRequest.mockResolvedValue({});
  await Promise.all([1, 2].map(() => act('handleAttachmentOpen', item('plan.pdf'))));
  await act('handleAttachmentOpen', item('plan.pdf'));
  expect(trial.executeRequest).toHaveBeenCalledTimes(2);
});

it('lists the files of the office also where the phone refuses a place for its own', async () => {
  vi.spyOn(TestBed.inject(AttachmentBridge), 'createDir').mockRejectedValue(new Error('no permission'));
  show();
  await vi.waitFor(() => expect(names()).toEqual(['plan.pdf']));
});

it('gives a photo the name that was typed, unless another file has it', async () => {
  await share(file('photo.jpg'), file('data.xyz1'), file('site.jpeg', 'REVG'));
  await act('handleAttachmentChange', { item: item('photo.jpg'), newName: 'site' });
  expect(told.at(-1)).toEqual({ key: 'attachment_list_add_duplicate_found', Name: 'site.jpeg' });
  expect(await contentOf('site.jpeg')).toBe('REVG');
  await act('handleAttachmentChange', { item: item('photo.jpg'), newName: 'Pump/2: before' });
  await act('handleAttachmentChange', { item: item('data.xyz1'), newName: 'values' });
  expect(names()).toEqual(['Pump-2: before.jpeg', 'plan.pdf', 'site.jpeg', 'values.xyz1']);
});

it('stops listening to other applications when the screen closes', () => {
  screen.destroy();
  expect([shared.observed, restored.observed]).toEqual([false, false]);
});
