import { inject, Injectable } from '@angular/core';
import type { EntityId } from '../../core/entities/entity-slice';
import { isEmptyObject, omitKeys } from '../../core/utility/records/records';
import { isDefined } from '../../core/utility/values/type-tests';
import { Actions, ofActionSuccessful, Store } from '@ngxs/store';
import { Logout } from '../../state/app/app.actions';
import { isAttachedProcess } from '../../state/oxel/attached-process';
import { entityOfProcess } from '../../state/oxel/entity-of-process';
import { findElementDefinition } from '../../state/oxel/definitions/find-definition';
import type { RootElements } from '../../state/oxel/definitions/workflow-definitions';
import {
  type ContextEntity,
  findActivity,
  findInstance,
  findProcess,
  InstanceState,
  type ProcessInstance,
} from '../../state/oxel/instances';
import {
  CancelProcess,
  ContinueProcess,
  FinishActivity,
  RenumberRecord,
  RollbackActivity,
  StartProcess,
} from '../../state/oxel/oxel-engine.actions';
import { selectInstances, selectOxelState, selectRootElements } from '../../state/oxel/oxel.selectors';
import { walkUp } from '../../state/oxel/process-chain';
import { type Draft, Drafts, type RecordName } from '../../storage/drafts/drafts';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { elementsIn, layoutsOf } from '../model/find-element';
import { contextOfPlace, type LayoutContext, nameOfPlace, placeOf } from '../model/layout-context';
import type { FormValues } from './expression-values';
import { isUsedUp } from './is-used-up';
import type { RecordEdits } from './records/record-fields';

/** What was changed on a screen. Undefined stands for a field that holds nothing typed. */
export interface TypedValues {
  /** By the fields' output ids. */
  readonly fields: FormValues;
  /** Of the fields of records, by names such as "Task.Comment". */
  readonly records: RecordEdits;
}

/** What was typed in a step and is no part of its output yet. */
export interface TypedInStep extends TypedValues {
  /** The element of the workflow. */
  readonly elementId: string;
  readonly context: LayoutContext;
}

interface TypedDraft extends TypedValues {
  /** What the step is and what it is about: its next run is known by it. */
  readonly step?: string;
  /** The records that were chosen for it and that it shows, such as a piece of the material used. */
  readonly shown?: string;
  /** It is there for looking back. */
  readonly isDone?: boolean;
  /** It was done, but nothing has used it yet: the next run has it all the same. */
  readonly isAwaited?: boolean;
}

interface Step {
  readonly name: string;
  readonly about: readonly RecordName[];
  readonly isUnderWay: boolean;
}

const kind = 'typedValues';
/** In the texts and fields of a screen: records by themselves, not the lists of them. */
const namedTypes = /(?<="(?:entity|e)":")\w+|\b[A-Z]\w+(?=\.(?!items|groups)\w)/g;
const work: readonly string[] = ['Engineer', 'Driver', 'TourData', 'Task', 'Customer'];
const nothing: TypedValues = { fields: {}, records: {} };

/**
 * Remembers what was typed on a screen until its step is done, and then as long as somebody can look back. A step that
 * has begun anew meanwhile, be it after a logout, has what was typed in its last run.
 */
@Injectable({ providedIn: 'root' })
export class TypedValuesService {
  private readonly store = inject(Store);
  private readonly drafts = inject(Drafts);
  private readonly entityData = inject(EntityDataService);

  constructor() {
    const actions = inject(Actions);
    const steps = actions.pipe(ofActionSuccessful(FinishActivity, RollbackActivity));
    steps.subscribe(({ guid }) => this.followSteps(guid));
    const ways = actions.pipe(ofActionSuccessful(CancelProcess, ContinueProcess, StartProcess));
    ways.subscribe(() => this.followSteps());
    actions.pipe(ofActionSuccessful(Logout)).subscribe(() => {
      this.breakOff();
      this.followSteps();
    });
    actions.pipe(ofActionSuccessful(RenumberRecord)).subscribe((record) => this.followRecord(record));
    void this.drafts.ready.then(() => {
      // The application may have ended right behind a step.
      this.followSteps();
    });
  }

  find(context: LayoutContext): TypedValues {
    return this.drafts.find<TypedDraft>(kind, placeOf(context)) ?? this.takeOver(context) ?? nothing;
  }

  /** What was typed in steps of a call that nobody has finished. */
  ofCall(callNr: EntityId): readonly TypedInStep[] {
    return this.drafts
      .about<TypedDraft>(kind, ['Task', callNr])
      .filter(({ value }) => !value.isDone)
      .flatMap(({ name, value }) => {
        const left = this.leftOf(value);
        return left ? [{ ...left, elementId: elementOfStep(value.step), context: contextOfPlace(name) }] : [];
      });
  }

  /**
   * Forms tell of every change several times, those of a call that was taken away also when all of it has been forgotten.
   * What they don't have for now, such as in a template that is gone, stays.
   */
  keep(context: LayoutContext, { fields, records }: TypedValues): void {
    const process = findInstance(this.store.selectSnapshot(selectInstances), context.parentGuid);
    if (process?.state === InstanceState.REMOVED) return;
    const name = placeOf(context);
    const step = this.stepOf(context);
    const known = this.drafts.find<TypedDraft>(kind, name) ?? {
      ...nothing,
      step: step?.name,
      shown: this.chosenRecordsOn(context),
    };
    const value = {
      ...known,
      fields: { ...known.fields, ...fields },
      records: { ...known.records, ...records },
    };
    const isEmpty = Object.values({ ...value.fields, ...value.records }).every(
      (typed) => typed === undefined,
    );
    if (isEmpty) this.forget(context);
    else void this.drafts.keep(kind, [{ name, value, about: step?.about }]);
  }

  /** For a form that was left: nobody comes back to it. */
  forget(context: LayoutContext): void {
    void this.drafts.forget(kind, [placeOf(context)]);
  }

  /** From the last run of the step, if something is left of it. */
  private takeOver(context: LayoutContext): TypedValues | null {
    const step = this.stepOf(context);
    if (!step?.isUnderWay) return null;
    const runs = this.drafts.all<TypedDraft>(kind).filter(({ value }) => value.step === step.name);
    const shown = runs.length ? this.chosenRecordsOn(context) : undefined;
    const last = runs.findLast(
      ({ value }) => [undefined, shown].includes(value.shown) && (!value.isDone || value.isAwaited),
    );
    const value = last && this.leftOf(last.value);
    if (!value) return null;
    void this.drafts.keep(kind, [{ name: placeOf(context), value, about: step.about }]);
    if (!last.value.isDone) void this.drafts.forget(kind, [last.name]);
    else void this.drafts.keep(kind, [{ ...last, value: { ...last.value, isAwaited: false } }]);
    return value;
  }

  /** @param finished the step that has ended just now: the engine may have forgotten it already */
  private followSteps(finished?: string): void {
    const engine = this.store.selectSnapshot(selectOxelState);
    for (const draft of this.drafts.all<TypedDraft>(kind)) {
      const { name, value, about } = draft;
      const { activityGuid, parentGuid = '' } = contextOfPlace(name);
      const run = findInstance(engine.instances, activityGuid ?? parentGuid);
      const isOver = run
        ? run.state === InstanceState.COMPLETED
        : value.isDone || !value.step || activityGuid === finished;
      const isAwaited = isOver ? this.isAwaited(draft) : run ? undefined : value.isAwaited;
      const isBrokenOff = isAwaited && about?.length && !isAttachedProcess(engine, parentGuid);
      const isDone = isOver && !isBrokenOff;
      if (isDone && !run && !isAwaited) void this.drafts.forget(kind, [name]);
      else if (isDone !== (value.isDone ?? false) || isAwaited !== value.isAwaited)
        void this.drafts.keep(kind, [{ name, value: { ...value, isDone, isAwaited } }]);
    }
  }

  /** A logout breaks off whatever is under way. What belongs to no record says nothing of the next day. */
  private breakOff(): void {
    for (const { name, value, about } of this.drafts.all<TypedDraft>(kind))
      if (value.isAwaited && about?.length)
        void this.drafts.keep(kind, [{ name, value: { ...value, isDone: false } }]);
  }

  /** What is used up stays so, also when the engine forgets how that came. */
  private isAwaited({ name, value }: Draft<TypedDraft>): boolean {
    const { activityGuid, parentGuid } = contextOfPlace(name);
    const instances = this.store.selectSnapshot(selectInstances);
    if (findProcess(instances, parentGuid)?.state !== InstanceState.ACTIVE) return false;
    const step = findActivity(instances, activityGuid);
    if (!step || value.isAwaited === false) return value.isAwaited ?? false;
    return !isUsedUp(
      step,
      Object.keys(value.fields),
      instances,
      this.store.selectSnapshot(selectRootElements),
    );
  }

  /**
   * Of a step that was done, what was typed of a record is there already. And whoever has signed or confirmed something does
   * so again: it may have changed since.
   */
  private leftOf(draft: TypedDraft): TypedDraft | null {
    const { step, shown, fields, isAwaited } = draft;
    if (isAwaited === undefined) return draft;
    const left = omitKeys(fields, this.signedFieldsOf(step));
    return isEmptyObject(left) ? null : { step, shown, fields: left, records: {} };
  }

  /** Signatures, and what must be confirmed by a tick. */
  private signedFieldsOf(step: string | undefined): readonly string[] {
    const rootElements = this.store.selectSnapshot(selectRootElements);
    return layoutsOf(findElementDefinition(rootElements, elementOfStep(step)))
      .flatMap(elementsIn)
      .filter(({ type, config }) => type === 'signature' || (type === 'customCheckbox' && config['required']))
      .map(({ outputId }) => outputId);
  }

  /**
   * A step is known by its records, and one of them has got another number. Which ones they are can't be asked anew: by now
   * somebody may have chosen others.
   */
  private followRecord({ entityName, from, to }: RenumberRecord): void {
    const isIt = ([type, id]: RecordName) => type === entityName && id === from;
    for (const { name, value, about = [] } of this.drafts.all<TypedDraft>(kind)) {
      if (!value.step || !about.some(isIt)) continue;
      const renumbered = about.map((record): RecordName => (isIt(record) ? [entityName, to] : record));
      const [element, , ...place] = JSON.parse(value.step) as readonly unknown[];
      const step = JSON.stringify([element, idsOf(renumbered), ...place]);
      void this.drafts.keep(kind, [{ name, value: { ...value, step }, about: renumbered }]);
    }
  }

  /** Its call and tour are known already. */
  private chosenRecordsOn({ activityGuid, parentGuid }: LayoutContext): string | undefined {
    const id = findActivity(this.store.selectSnapshot(selectInstances), activityGuid)?.id ?? '';
    const definition = findElementDefinition(this.store.selectSnapshot(selectRootElements), id);
    const types = JSON.stringify(definition)?.match(namedTypes) ?? [];
    const records = types.flatMap((type) => {
      const { path, id } = this.entityData.resolveContext(type, { parentGuid });
      const isOfWork = work.includes(path[0]);
      // A call may get another device meanwhile.
      if (isOfWork && type !== 'Object') return [];
      const chosen = isOfWork ? this.entityData.getActiveId({ parentGuid }, type) : id.at(0);
      return isDefined(chosen) ? [`${isOfWork ? type : path[0]} ${chosen}`] : [];
    });
    return [...new Set(records)].sort().join() || undefined;
  }

  private stepOf(context: LayoutContext): Step | null {
    const instances = this.store.selectSnapshot(selectInstances);
    const activity = findActivity(instances, context.activityGuid);
    if (!activity) return null;
    const processes = walkUp(instances, activity.guid);
    const rootElements = this.store.selectSnapshot(selectRootElements);
    const about = recordsOfStep(processes, rootElements);
    const { selectedEntityName, selectedEntityId, entry } = context;
    // The rounds of the loops around it; outside of loops it is called by its id alone.
    const rounds = processes.flatMap(({ loopCounter }) => loopCounter ?? []);
    return {
      name: nameOfPlace(
        [[activity.id, ...rounds].join(' '), idsOf(about), selectedEntityName, selectedEntityId],
        entry,
      ),
      about,
      isUnderWay: activity.state === InstanceState.ACTIVE,
    };
  }
}

/**
 * The innermost: a call stays the same on another tour, but what was typed of a tour says nothing of the next one. What was
 * typed for a device of a call belongs to that call, too, and says nothing of the next one for the same device.
 */
function recordsOfStep(processes: readonly ProcessInstance[], rootElements: RootElements): RecordName[] {
  const records = processes
    .map((process) => recordOfProcess(process, rootElements))
    .filter((record) => record !== null);
  const call = records.findLast(({ entityName }) => entityName === 'Task');
  return [...new Set([records.at(-1), call])].flatMap((record): RecordName[] =>
    isDefined(record?.entityId) ? [[record.entityName, record.entityId]] : [],
  );
}

/** Without any it is the day that counts. */
function idsOf(about: readonly RecordName[]): readonly EntityId[] {
  return about.length ? about.map(([, id]) => id) : [new Date().toDateString()];
}

/** The way back from the name of a step. */
function elementOfStep(step: string | undefined): string {
  const [element] = step ? (JSON.parse(step) as readonly string[]) : [''];
  return element.split(' ')[0];
}

/**
 * Where no process stands for the call, its steps are about the one chosen in the tour or for the customer; what comes behind
 * a tour is about that.
 */
function recordOfProcess(process: ProcessInstance, rootElements: RootElements): ContextEntity | null {
  const own = entityOfProcess(process, rootElements);
  if (own && !['Engineer', 'TourData', 'Customer'].includes(own.entityName)) return own;
  const chosen = (type: string) =>
    process.chosen?.find(({ entityName, entityId }) => entityName === type && isDefined(entityId));
  const around = own?.entityName === 'Engineer' ? null : own;
  return chosen('Task') ?? around ?? chosen('TourData') ?? null;
}
