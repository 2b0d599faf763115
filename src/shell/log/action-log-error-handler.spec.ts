/*
 * Sends real actions through a real NGXS store and compares the exact lines that the handler
 * writes. `follow` is attached to the action stream before each trial, and a fake log collects the
 * lines in an array. Only `TestState` is registered, so the application's actions pass through
 * without changing anything, while `Break` is there to fail. Errors are given to `handleError`
 * directly.
 */
import { Injectable } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Action, Actions, provideStore, State, Store } from '@ngxs/store';
import { SetLastMobileDataSync, SetPushToken } from '../../state/app/app.actions';
import { ApplyWorkerChange, CreateOrReplace, Update } from '../../state/entities/entities.actions';
import { SetPackageList } from '../../state/call-process/call-process.actions';
import {
  CancelProcess,
  FinishActivity,
  SetProcessTitle,
  UpdateDefinitions,
} from '../../state/oxel/oxel-engine.actions';
import { FileLogService } from '../../storage/log/file-log.service';
import { ActionLogErrorHandler } from './action-log-error-handler';

class Break {
  static readonly type = '[Test] Break';
}

@State({ name: 'test' })
@Injectable()
class TestState {
  /**
   * Throwing here makes NGXS report the action a second time, with the status ERRORED.
   */
  @Action(Break)
  break() {
    throw new Error('broken');
  }
}

describe('ActionLogErrorHandler', () => {
  let lines: string[];
  let store: Store;

  beforeEach(() => {
    lines = [];
    const writeLogMessage = (line: string) => lines.push(line);
    TestBed.configureTestingModule({
      providers: [provideStore([TestState]), { provide: FileLogService, useValue: { writeLogMessage } }],
    });
    store = TestBed.inject(Store);
    // The action stream does not repeat what has passed, so the handler must be listening before a
    // trial dispatches.
    TestBed.inject(ActionLogErrorHandler).follow(TestBed.inject(Actions));
  });

  const customer = { Nr: 7, Name: 'Jane Doe', Phone: '05999 1' };
  // Of this output the log may keep the values of `Type` and `Id`; the comment may appear by its
  // field name only.
  const typed = { Type: 'UserTaskOutput', Id: 'next', Comment: 'Jane Doe is ill' };

  // Definitions and the push token leave just their type. The title of eight letters and spaces
  // becomes "(8 characters)", and packages lose their `details`. The handler has no rule for `ids`
  // and `fields` of entities: that short form comes from how those actions serialise themselves.
  it.each([
    [new CancelProcess(), '[OxelEngine] Cancel Process | {"action":{},"status":"DISPATCHED"}'],
    [new UpdateDefinitions({ rootElements: {} }, 1, 2), '[OxelEngine] Update Definitions'],
    [new SetPushToken('secret'), '[AppState] Set push token'],
    [
      new CreateOrReplace('Customer', [customer]),
      '[EntitiesState] CreateOrReplace | {"action":{"entityName":"Customer","ids":[7],"fields":["Nr","Name","Phone"]},"status":"DISPATCHED"}',
    ],
    [
      new Update('Customer', 7, customer),
      '[EntitiesState] Update | {"action":{"entityName":"Customer","ids":7,"fields":["Nr","Name","Phone"]},"status":"DISPATCHED"}',
    ],
    [
      new FinishActivity('g', typed),
      '[OxelEngine] Finish Activity | {"action":{"guid":"g","output":{"Type":"UserTaskOutput","Id":"next","fields":["Type","Id","Comment"]}},"status":"DISPATCHED"}',
    ],
    [
      new SetProcessTitle('g', 'Jane Doe'),
      '[OxelEngine] Set Process Title | {"action":{"guid":"g","title":"(8 characters)"},"status":"DISPATCHED"}',
    ],
    [
      new SetPackageList([
        { id: '4', identCode: 'LH-1', status: 1, details: [{ label: '', attrName: 'Wine' }] },
      ]),
      '[CallProcessState] Set package list | {"action":{"packageList":[{"id":"4","identCode":"LH-1","status":1}]},"status":"DISPATCHED"}',
    ],
  ])('tells the story of the day without what it knows of people (%#)', (action, line) => {
    store.dispatch(action);
    // Exactly one line, because the handler passes over the record of success that follows the
    // dispatch.
    expect(lines).toEqual([line]);
  });

  // The time of synchronisation is skipped as long as it does not fail. The worker's change is
  // logged as counts, one item and no deleted key for `Task`, while `Customer` has nothing to tell
  // and is left out.
  it('leaves out what says nothing', () => {
    store.dispatch([
      new SetLastMobileDataSync(new Date()),
      new ApplyWorkerChange({ Task: { items: [{ Nr: 7 }], deletedKeys: [] }, Customer: { items: [] } }),
    ]);
    expect(lines).toEqual([
      '[EntitiesState] ApplyWorkerChange | {"action":{"changes":{"Task":{"items":1,"deletedKeys":0}}},"status":"DISPATCHED"}',
    ]);
  });

  it('tells of every error that nobody caught, also of one that is only a record', () => {
    // `handleError` writes to the console as well, which would clutter the output of the trials.
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    const handler = TestBed.inject(ActionLogErrorHandler);
    handler.handleError(new Error('broken'));
    handler.handleError({ name: 'HttpErrorResponse', status: 500 });
    // A real error gives its message and then its stack, which itself begins with "Error: broken".
    // The plain record has no stack and goes through `describeError`, where the status has to
    // survive.
    expect(lines).toEqual([
      expect.stringMatching(/^broken \| Error: broken/),
      expect.stringContaining('500'),
    ]);
    vi.restoreAllMocks();
  });

  it('writes an action that fails a second time', () => {
    // The empty callback takes the error that `dispatch` passes on; without one, RxJS would report
    // it as unhandled.
    store.dispatch(new Break()).subscribe({ error: () => undefined });
    expect(lines).toEqual([
      expect.stringMatching(/^\[Test\] Break .*"DISPATCHED"/),
      expect.stringMatching(/^\[Test\] Break .*"ERRORED"/),
    ]);
  });
});
