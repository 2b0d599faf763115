import { type EnvironmentProviders, type Provider, signal, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ReportedChanges } from '../../core/entities/entity-changes';
import type { EntityId, EntityRecord } from '../../core/entities/entity-slice';
import type { EntityRecordOf } from '../../core/entities/entity-types';
import { processOf, workflowOf } from '../operators/workflow.fixture';
import { RunningEngine } from '../running-engine.fixture';
import type { ServiceTaskBase } from './service-task-base';
import { DeviceService } from '../../platform/device/device.service';
import { ApplyWorkerChange, CreateOrReplace } from '../../state/entities/entities.actions';
import { selectEntityById } from '../../state/entities/entities.selectors';
import {
  type CurrentActivity,
  selectCurrentActivity,
  selectTaskOutputFor,
} from '../../state/oxel/activity.selectors';
import type { WorkflowConfigs } from '../../state/oxel/definitions/workflow-definitions';
import { ClearEngine } from '../../state/oxel/oxel-engine.actions';
import type { TaskOutput } from '../../state/oxel/task-output';
import { Drafts } from '../../storage/drafts/drafts';
import { DataService } from '../../sync/data/data.service';
import { RecordDrafts } from '../../sync/data/record-drafts';
import type { BaseRequest } from '../../sync/messages/message-classes';
import { serializeRequest } from '../../sync/messages/request-body';
import { RequestQueue } from '../../sync/queue/request-queue';
import type { QueueEntry, RequestQueueItem } from '../../sync/queue/request-queue-item';
import { type AddRequestData, RequestService } from '../../sync/queue/request.service';

/**
 * A technician has chosen a call, and its process comes to an operation. The engine and the stores are the real ones;
 * requests end in a list.
 */
export class TaskTrial {
  readonly sent: AddRequestData[] = [];
  readonly queue: QueueEntry[] = [];
  /** The files among the requests that were sent, until they are taken out. */
  readonly waiting = signal<readonly QueueEntry[]>([]);
  /** Whether the device has room for requests. */
  hasRoom = true;
  readonly engine: RunningEngine;
  readonly executeRequest = vi.fn();
  private reached: CurrentActivity | null = null;

  readonly dataService = {
    registerEntities: vi.fn(),
    reportAppStart: vi.fn(),
    upsert: vi.fn(
      async (name: string, records: readonly EntityRecord[], propsToWrite?: readonly string[]) =>
        void TestBed.inject(RecordDrafts).follow(name, records, propsToWrite),
    ),
    deleteData: vi.fn(async () => undefined),
    sync: vi.fn(),
    loadCallById: vi.fn(),
    keepAsOwn: vi.fn(async () => undefined),
  };

  constructor(...providers: (Provider | EnvironmentProviders)[]) {
    localStorage.clear();
    const request = {
      addRequest: (message: BaseRequest, localChanges?: ReportedChanges) =>
        request.addRequests([{ request: message, localChanges }]),
      addRequests: async (added: AddRequestData[]) => {
        this.sent.push(...added);
        this.waiting.update((entries) => [...entries, ...added.map(toEntry)]);
        return this.hasRoom;
      },
      getRequests: () => this.queue,
      waitingRequests: this.waiting,
      executeRequest: this.executeRequest,
    };
    this.engine = new RunningEngine(
      { provide: DataService, useValue: this.dataService },
      { provide: RequestService, useValue: request },
      {
        provide: RequestQueue,
        useValue: { toArray: () => this.queue.map(({ item }) => item), renumber: vi.fn() },
      },
      { provide: DeviceService, useValue: { getDeviceId: async () => 'device-1' } },
      ...providers,
    );
  }

  /** Puts records into the entity store. */
  hold<Name extends string>(entityName: Name, ...records: EntityRecordOf<Name>[]): this {
    this.engine.store.dispatch(new CreateOrReplace(entityName, records));
    return this;
  }

  /** Lets a synchronisation bring records, or the start those of the tables. */
  async receive(records: Readonly<Record<string, readonly EntityRecord[]>>): Promise<void> {
    await TestBed.inject(Drafts).ready;
    const changes = Object.entries(records).map(([name, items]) => [name, { items }]);
    const laidOver = TestBed.inject(RecordDrafts).layOver(Object.fromEntries(changes));
    this.engine.store.dispatch(new ApplyWorkerChange(laidOver));
  }

  record<Name extends string>(entityName: Name, id: EntityId) {
    return this.engine.store.selectSnapshot(selectEntityById(entityName, id));
  }

  /** Brings call 17 to the operation, or another one; on a new day when called again. */
  reach(
    configs: WorkflowConfigs | null = null,
    before: TaskOutput = { Type: 'CallListOutput' },
    callNr: EntityId | null = 17,
    impl = 'sync-data',
  ): this {
    const day = processOf(
      'Process_Day',
      { impl: 'root-process' },
      'Start > User_List > CallTask_A:Sub_Call > End',
    );
    const call = processOf('Sub_Call', { impl: 'call-process' }, 'Start > Service_Tried > User_Next > End');
    const tried = { ...call.flowElements!['Service_Tried'], impl, configs: configs ?? undefined };
    const flowElements = { ...call.flowElements, Service_Tried: tried };
    this.engine.store.dispatch(new ClearEngine());
    this.engine.run(workflowOf(day, { ...call, flowElements }));
    this.engine.finish(before, callNr);
    this.reached = this.engine.store.selectSnapshot(selectCurrentActivity());
    return this;
  }

  /** Runs the operation that the workflow has reached. */
  async run(Task: Type<ServiceTaskBase>): Promise<void> {
    const activity = this.reached!;
    await TestBed.inject(Task).run(activity.guid, activity.parentGuid, activity);
  }

  get isFinished(): boolean {
    return this.engine.at === 'User_Next';
  }

  /** What the operation left to the steps after it. */
  get output(): TaskOutput | null {
    return this.engine.store.selectSnapshot(selectTaskOutputFor());
  }
}

function toEntry({ request, file }: AddRequestData): QueueEntry {
  return {
    index: 0,
    item: { ws: request.GetName(), body: serializeRequest(request), file } as RequestQueueItem,
  };
}
