import { TestBed } from '@angular/core/testing';
import { AlertService } from '../../../platform/dialogs/alert.service';
import type { ConditionNode } from '../../../state/oxel/definitions/condition-node';
import { CreateOrReplace, SetActive } from '../../../state/entities/entities.actions';
import { selectCurrentProcessGuid, selectInstances } from '../../../state/oxel/oxel.selectors';
import { EncryptedSettings } from '../../../storage/encrypted-settings';
import { AttachmentService } from '../../../sync/attachments/attachment.service';
import { selectEntityGroupsInProcessContext } from '../../../sync/data/select-entity-groups-in-process-context';
import { processOf, workflowOf } from '../../../engine/operators/workflow.fixture';
import { RunningEngine } from '../../../engine/running-engine.fixture';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { ComplexConditionService } from './complex-condition.service';
import { ConfirmNotificationService } from './confirm-notification.service';
import { GlobalOverlayService } from './global-overlay.service';
import { LockPreviousStepsService } from './lock-previous-steps.service';

describe('ComplexConditionService', () => {
  const condition: ConditionNode = {
    _type: 'BINARY',
    bin: '>',
    l: { _type: 'PROPERTY_VALUE', e: 'MaterialPosting', p: 'Quantity' },
    r: 1,
  };
  const configs = {
    path: [{ entityName: 'Task' }, { entityName: 'MaterialPosting' }],
    mainEntity: 'MaterialPosting',
    condition,
  };

  it.each([
    [[1, 2], true, false],
    [[2, 3], true, true],
    [[1], false, false],
    [[], false, true],
  ])('tests rows with %j', async (quantities, exists, all) => {
    const postings = quantities.map((Quantity, at) => ({ NR: at + 1, TaskNr: 17, Quantity }));
    for (const [result, expected] of [
      [undefined, exists],
      ['all', all],
    ]) {
      const trial = new TaskTrial().hold('Task', { Nr: 17 }).hold('MaterialPosting', ...postings);
      await trial.reach({ ...configs, result }).run(ComplexConditionService);
      expect(trial.output).toEqual({ Result: expected });
    }
  });

  it.each([
    ['every module', 'Module', { Nr: 1 }],
    ['orders for the van and other calls as well', 'MaterialOrder', { NR: -1, TaskNr: 18 }],
  ])('looks at %s', async (_, entityName, record) => {
    const [p] = Object.keys(record);
    const condition: ConditionNode = {
      _type: 'TRUTHY_CHECK',
      v: { _type: 'PROPERTY_VALUE', e: entityName, p },
    };
    const trial = new TaskTrial().hold('Task', { Nr: 17 }).hold(entityName, record);
    const path = [{ entityName }];
    await trial.reach({ path, mainEntity: entityName, condition }).run(ComplexConditionService);
    expect(trial.output).toEqual({ Result: true });
  });

  it('looks at the call also in a part of it that works on something else', async () => {
    const engine = new RunningEngine();
    engine.store.dispatch(new CreateOrReplace('Task', [{ Nr: 4 }, { Nr: 17 }]));
    engine.store.dispatch(new SetActive('Customer', 4));
    engine.run(
      workflowOf(
        processOf('Process_Day', { impl: 'root-process' }, 'Start > User_List > CallTask_A:Sub_Call > End'),
        processOf('Sub_Call', { impl: 'call-process' }, 'Start > Call_A:Sub_Customer > End'),
        processOf('Sub_Customer', { impl: 'customer-base-process' }, 'Start > User_A > End'),
      ),
    );
    engine.choose(17);
    const guid = engine.store.selectSnapshot(selectCurrentProcessGuid());
    const rows = engine.store.selectSnapshot(selectEntityGroupsInProcessContext(['Task'], 'Task', guid));
    expect(rows).toMatchObject([{ Task: { Nr: 17 } }]);
  });

  it('counts the files of the call that are on their way to the office, but no copy of one from there', async () => {
    const settings = { read: async () => undefined, keep: async () => undefined };
    const trial = new TaskTrial({ provide: EncryptedSettings, useValue: settings }).hold('Task', { Nr: 17 });
    const files = TestBed.inject(AttachmentService);
    const isThere = async () => {
      const name: ConditionNode = {
        _type: 'TRUTHY_CHECK',
        v: { _type: 'PROPERTY_VALUE', e: 'Attachments', p: 'Name' },
      };
      const path = [{ entityName: 'Task' }, { entityName: 'Attachments' }];
      await trial.reach({ path, mainEntity: 'Attachments', condition: name }).run(ComplexConditionService);
      return trial.output?.['Result'];
    };
    await files.createDir(17);
    await files.saveFile(17, 'plan.pdf', 'QUJD');
    await files.setModificationDate(new Date(2024, 0, 1), 17, 'plan.pdf');
    expect(await isThere()).toBe(false);
    await files.saveFile(17, 'leak.jpeg', 'QUJD');
    expect(await isThere()).toBe(false);
    const { own: time } = await files.getModificationDate(17, 'leak.jpeg');
    await files.uploadFiles({ Nr: 17 }, [{ name: 'leak.jpeg', mimeType: 'image/jpeg', size: 3, time }]);
    expect(await isThere()).toBe(true);
    trial.waiting.set([]);
    await files.rememberSent(17, 'leak.jpeg');
    expect(await isThere()).toBe(true);
  });

  it('waits at a condition that is none', async () => {
    const run = new TaskTrial().reach({ ...configs, condition: 'x' }).run(ComplexConditionService);
    await expect(run).rejects.toThrow('Invalid AST.');
  });
});

describe('GlobalOverlayService', () => {
  const showAlertWithOptions = vi.fn();
  const alerts = { showAlertWithOptions, getDefaultAlertButton: () => [{ text: 'OK' }] };
  const overlay = { provide: AlertService, useValue: alerts };
  const news = { Type: 'Push', message: 'Tour <changed>' };

  beforeEach(() => showAlertWithOptions.mockReset());

  it.each([
    [
      'its own text',
      { title: 'To {{ Task.Name }}', text: 'Still <b>driving</b>?' },
      'To Rossi',
      'Still &lt;b&gt;driving&lt;/b&gt;?',
    ],
    ['the message received', { text: '' }, '', 'Tour &lt;changed&gt;'],
  ])('shows %s until it is confirmed', async (_, configs, header, message) => {
    const trial = new TaskTrial(overlay).hold('Task', { Nr: 17, Name: 'Rossi' }).reach(configs, news);
    await trial.run(GlobalOverlayService);
    const [options, dismissed] = showAlertWithOptions.mock.lastCall!;
    expect(options).toMatchObject({ header, message, backdropDismiss: false });
    dismissed({});
    expect(trial.isFinished).toBe(false);
    dismissed({ role: 'cancel' });
    expect(trial.isFinished).toBe(true);
  });

  it('has nothing to show without either', async () => {
    const trial = new TaskTrial(overlay).reach();
    await trial.run(GlobalOverlayService);
    expect([trial.isFinished, trial.engine.log]).toEqual([true, ['Missing Notification Data.']]);
    expect(showAlertWithOptions).not.toHaveBeenCalled();
  });
});

it('confirms the message received', async () => {
  const trial = new TaskTrial().reach(null, { Type: 'Push', message: 'News' });
  await trial.run(ConfirmNotificationService);
  expect(trial.sent.map(({ request }) => ({ ...request }))).toEqual([{ UserId: 'R17', Message: 'News' }]);
  expect(trial.isFinished).toBe(true);
});

it('locks the steps before', async () => {
  const trial = new TaskTrial().reach();
  await trial.run(LockPreviousStepsService);
  const instances = Object.values(trial.engine.store.selectSnapshot(selectInstances));
  const locking = instances.find(({ id }) => id === 'Service_Tried');
  expect(instances.find(({ id }) => id === 'Sub_Call')).toMatchObject({ lockBefore: locking?.guid });
  expect(trial.isFinished).toBe(true);
});
