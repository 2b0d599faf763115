import { inject, Injectable } from '@angular/core';
import { differenceInCalendarDays } from 'date-fns';
import { isSetDate } from '../../core/dates/date-tests';
import type { EntityId } from '../../core/entities/entity-slice';
import { isEmptyObject, omitKeys } from '../../core/utility/records/records';
import { isDefined } from '../../core/utility/values/type-tests';
import { Actions, ofActionSuccessful, Store } from '@ngxs/store';
import { findElementDefinition } from '../../state/oxel/definitions/find-definition';
import {
  findActivity,
  findInstance,
  findProcess,
  type Instances,
  InstanceState,
} from '../../state/oxel/instances';
import { FinishActivity, RenumberRecord, RollbackActivity } from '../../state/oxel/oxel-engine.actions';
import { selectInstances, selectRootElements } from '../../state/oxel/oxel.selectors';
import { walkUp } from '../../state/oxel/process-chain';
import { isBeside } from '../../state/oxel/work-levels';
import { Drafts, type RecordName } from '../../storage/drafts/drafts';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { elementsIn, layoutsOf } from '../model/find-element';
import { contextOfPlace, type LayoutContext, nameOfPlace, placeOf } from '../model/layout-context';
import type { FormValues } from './expression-values';
import { isUsedUp } from './is-used-up';
import { recordsOfStep, roundsOfStep, typesOfWork } from './records-of-step';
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
  /** What the step is, and on which day: its next run is known by it. Missing once what was typed is used up. */
  readonly step?: string;
  /** The records that were chosen for it and that it shows, such as a piece of the material used. */
  readonly shown?: string;
}

interface Step {
  readonly name: string;
  readonly about: readonly RecordName[];
  readonly isUnderWay: boolean;
}

const kind = 'typedValues';
/** In the texts and fields of a screen: records by themselves, not the lists of them. */
const namedTypes = /(?<="(?:entity|e)":")\w+|\b[A-Z]\w+(?=\.(?!items|groups)\w)/g;
const nothing: TypedValues = { fields: {}, records: {} };

/**
 * Remembers what was typed on a screen as long as somebody can look back. A step that begins anew on the same day, be it after
 * a logout, has what was typed in its last run, unless that is used up.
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
    actions.pipe(ofActionSuccessful(RenumberRecord)).subscribe((record) => this.followRecord(record));
    void this.drafts.ready.then(() => {
      // The application may have ended right behind a step.
      this.followSteps();
    });
  }

  find(context: LayoutContext): TypedValues {
    return this.drafts.find<TypedDraft>(kind, placeOf(context)) ?? this.takeOver(context) ?? nothing;
  }

  /** What was typed in steps of a call that nobody has finished, and is there again. */
  ofCall(callNr: EntityId): readonly TypedInStep[] {
    const days = [null, this.dayAt({})];
    return this.drafts
      .about<TypedDraft>(kind, ['Task', callNr])
      .filter(({ isDone }) => !isDone)
      .map(({ name, value }) => ({ ...value, ...partsOf(value.step), context: contextOfPlace(name) }))
      .filter(({ day }) => days.includes(day));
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
      // He may have come back to it, also on another day.
      ...(step?.isUnderWay && { step: step.name }),
      fields: { ...known.fields, ...fields },
      records: { ...known.records, ...records },
    };
    // What he finds from a run that was done is his entry again once he changes it.
    const isDone = step?.isUnderWay && textOf(value) !== textOf(known) ? false : undefined;
    const isEmpty = Object.values({ ...value.fields, ...value.records }).every(
      (typed) => typed === undefined,
    );
    if (isEmpty) this.forget(context);
    else void this.drafts.keep(kind, [{ name, value, about: step?.about, isDone }]);
  }

  /** For a form that was left: nobody comes back to it. */
  forget(context: LayoutContext): void {
    void this.drafts.forget(kind, [placeOf(context)]);
  }

  /** From the last run of the step, if something is left of it. */
  private takeOver(context: LayoutContext): TypedValues | null {
    const step = this.stepOf(context);
    if (!step?.isUnderWay) return null;
    const runs = this.drafts
      .all<TypedDraft>(kind)
      .filter(({ value, about }) => value.step === step.name && String(about) === String(step.about));
    const shown = runs.length ? this.chosenRecordsOn(context) : undefined;
    const last = runs.findLast(({ value }) => [undefined, shown].includes(value.shown));
    const value = last?.isDone ? this.leftOf(last.value) : last?.value;
    if (!last || !value) return null;
    void this.drafts.keep(kind, [{ ...last, name: placeOf(context), value }]);
    if (!last.isDone) void this.drafts.forget(kind, [last.name]);
    else void this.drafts.keep(kind, [{ ...last, value: { ...last.value, step: undefined } }]);
    return value;
  }

  /** @param finished the step that has ended just now: the engine may have forgotten it already */
  private followSteps(finished?: string): void {
    const instances = this.store.selectSnapshot(selectInstances);
    const rootElements = this.store.selectSnapshot(selectRootElements);
    for (const { name, value, about = [], isDone: wasDone = false } of this.drafts.all<TypedDraft>(kind)) {
      const { activityGuid, parentGuid } = contextOfPlace(name);
      const run = findActivity(instances, activityGuid);
      const hasEnded = run?.state === InstanceState.COMPLETED;
      const isOver = (!run && activityGuid === finished) || isOfEndedLine(instances, parentGuid);
      // One that has ended and is open again is to be finished anew: he was taken back to it.
      const isDone = run?.endTimestamp ? hasEnded : wasDone || isOver;
      const step =
        hasEnded && isUsedUp(run, about, value.shown, instances, rootElements) ? undefined : value.step;
      if (!isFoundAgain(step) && !findInstance(instances, activityGuid ?? parentGuid))
        void this.drafts.forget(kind, [name]);
      else if (isDone !== wasDone || step !== value.step)
        void this.drafts.keep(kind, [{ name, value: { ...value, step }, isDone }]);
    }
  }

  /**
   * What was typed of a record is there already. And whoever has signed something or ticked what must be confirmed does so
   * again: what it stands for may have changed since.
   */
  private leftOf({ step, shown, fields }: TypedDraft): TypedDraft | null {
    const definition = findElementDefinition(
      this.store.selectSnapshot(selectRootElements),
      partsOf(step).elementId,
    );
    const signed = layoutsOf(definition)
      .flatMap(elementsIn)
      .filter(({ type, config }) => type === 'signature' || (type === 'customCheckbox' && config['required']))
      .map(({ outputId }) => outputId);
    const left = omitKeys(fields, signed);
    return isEmptyObject(left) ? null : { step, shown, fields: left, records: {} };
  }

  /** Which records a step is about can't be asked anew: by now somebody may have chosen others. */
  private followRecord({ entityName, from, to }: RenumberRecord): void {
    // So what a screen shows is named, and the fields of records.
    const former = new RegExp(`\\b${entityName} ${from}\\b`);
    const rename = (text: string) => text.replace(former, `${entityName} ${to}`);
    const drafts = this.drafts.all<TypedDraft>(kind).map(({ name, value, about }) => ({
      name,
      value: {
        ...value,
        shown: value.shown && rename(value.shown),
        records: Object.fromEntries(
          Object.entries(value.records).map(([field, edit]) => [rename(field), edit]),
        ),
      },
      about: about?.map(([type, id]): RecordName => [type, type === entityName && id === from ? to : id]),
    }));
    void this.drafts.keep(kind, drafts);
  }

  /** Its call and tour are known already. */
  private chosenRecordsOn({ activityGuid, parentGuid }: LayoutContext): string | undefined {
    const id = findActivity(this.store.selectSnapshot(selectInstances), activityGuid)?.id ?? '';
    const definition = findElementDefinition(this.store.selectSnapshot(selectRootElements), id);
    const types = JSON.stringify(definition)?.match(namedTypes) ?? [];
    const records = types.flatMap((type) => {
      const { path, id } = this.entityData.resolveContext(type, { parentGuid });
      const isOfWork = typesOfWork.includes(path[0]);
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
    // Outside of loops it is called by its id alone.
    const rounds = roundsOfStep(processes, rootElements);
    // A call has one report of each kind, however many days it takes.
    const day = activity.impl === 'reporting' ? null : this.dayAt(context);
    return {
      name: nameOfPlace(
        [[activity.id, ...rounds].join(' '), day, selectedEntityName, selectedEntityId],
        entry,
      ),
      about,
      isUnderWay: activity.state === InstanceState.ACTIVE,
    };
  }

  /** That of the tour, unless its end was forgotten days ago. */
  private dayAt({ parentGuid }: LayoutContext): string {
    const day = this.entityData.getChosen({ parentGuid }, 'TourData')?.Date;
    return (isSetDate(day) && !isOver(day) ? day : new Date()).toDateString();
  }
}

/** Nobody comes back to the page of a break that has ended by itself. A room in it may have been left by its cross. */
function isOfEndedLine(instances: Instances, parentGuid: string | undefined): boolean {
  const line = findProcess(instances, parentGuid);
  return line?.state === InstanceState.COMPLETED && isBeside(line);
}

function textOf({ fields, records }: TypedValues): string {
  return JSON.stringify([fields, records]);
}

/** Whether its next run may still come on the same day. */
function isFoundAgain(step: string | undefined): boolean {
  const { day } = partsOf(step);
  return step !== undefined && (day === null || !isOver(day));
}

/** Work may go on after midnight. */
function isOver(day: Date | string): boolean {
  return differenceInCalendarDays(new Date(), day) > 1;
}

/** The way back from the name of a step. */
function partsOf(step: string | undefined): { readonly elementId: string; readonly day: string | null } {
  const [element, day]: readonly [string, string | null] = step ? JSON.parse(step) : ['', null];
  return { elementId: element.split(' ')[0], day };
}
