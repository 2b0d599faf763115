import { computed, DestroyRef, inject, Injectable } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { type AbstractControl, FormControl, FormGroup, FormRecord } from '@angular/forms';
import { debounceTime, distinctUntilChanged, EMPTY, map, merge, Subscription } from 'rxjs';
import type { FormEvaluationContext } from '../../expressions/expression-evaluator';
import type { FormView } from '../../expressions/services/dynamic-condition.service';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { FileLogService } from '../../storage/log/file-log.service';
import type { LayoutContext } from '../model/layout-context';
import type { ElementConfig, ElementTemplate, LayoutFieldset } from '../model/layout-template';
import { ElementConditions } from './element-conditions';
import { validatorsOf } from './element-validators';
import { expressionValue, type FormValues } from './expression-values';
import { fittingValue } from './fitting-value';
import { type FormElement, formElementsIn, isRecordElement, recordElementsIn } from './form-elements';
import { InitialValues } from './initial-values';
import { readPattern } from './read-pattern';
import type { RecordField } from './records/record-field';
import { RecordFields } from './records/record-fields';
import { SeenForm } from './seen-form';
import { type TypedValues, TypedValuesService } from './typed-values.service';

type AnyElement = ElementTemplate<ElementConfig>;

/** Fields that read others are checked again once those have stood still for so long. */
const settleTime = 200;

const nothingFilledIn: FormView = { fields: {}, read: () => ({ values: {} }) };

/**
 * The form of a layout: one control for each field, whether its value belongs to the task's output or to a record. A
 * screen that provides this service itself shares the form with its layout.
 */
@Injectable()
export class UserTaskLayoutFormService {
  private readonly typedValues = inject(TypedValuesService);
  private readonly initialValues = inject(InitialValues);
  private readonly logFile = inject(FileLogService);
  private readonly localization = inject(LocalizationService);
  private readonly destroyed = inject(DestroyRef);

  /** What makes the task's output, by output ids. Stays the same group for good. */
  readonly form = new FormRecord<FormControl>({});
  private readonly records = new RecordFields((element) => !this.closed.has(element));
  private readonly whole = new FormGroup({ form: this.form, records: this.records.controls });

  private readonly changes = toSignal(this.whole.events);
  /** All that must be filled in is, and nothing is wrong. */
  readonly isValid = computed(() => {
    this.changes();
    return !this.whole.invalid;
  });

  private readonly conditions = new ElementConditions();
  private elements: readonly FormElement[] = [];
  /** The elements that the screen has locked, whatever their conditions say. */
  private readonly locked = new Set<AnyElement>();
  /** Those whose fields can't be filled in for now, be it that they are hidden. */
  private readonly closed = new Set<AnyElement>();
  /** Groups of which a field was locked or unlocked just now. */
  private readonly unchecked = new Set<AbstractControl>();
  private following = new Subscription();
  private seenForm = new SeenForm(this.form, [], this.records);
  /** What stood in the form when it was settled last. */
  private settledText?: string;
  /** What others know of the fields, by output ids: at first what a new form holds. */
  private readonly sharedTexts = new Map<string, string | undefined>();
  /** What all expressions see while all fields are checked at once. */
  private settledView: FormView | null = null;

  constructor() {
    this.destroyed.onDestroy(() => this.following.unsubscribe());
  }

  /** Replaces all controls. What was typed into them before on the same screen is back. */
  createFormGroup(fieldsets: readonly LayoutFieldset[], context: LayoutContext): void {
    this.following.unsubscribe();
    this.following = new Subscription();
    this.locked.clear();
    this.closed.clear();
    this.settledText = undefined;
    this.clearFormGroup();
    this.elements = formElementsIn(fieldsets);
    this.seenForm = new SeenForm(this.form, this.elements, this.records, context.formAround);
    for (const element of this.elements) this.addControl(element, context);
    // Who only looks sees what the records hold, and what was typed waits until the screen is open again.
    const typed = () => (context.readonly ? {} : this.typedValues.find(context).records);
    this.following.add(this.records.follow(recordElementsIn(fieldsets), context, typed));
    this.restoreTypedValues(context);
    this.followConditions(fieldsets, context);
    this.validateAll();
    this.followCrossFieldChanges(context.formAround !== undefined);
  }

  /** Puts saved values in place of the first ones. What was typed since they were saved stays. */
  fillIn(values: FormValues): void {
    // Checked once all are filled.
    this.settledView = nothingFilledIn;
    for (const element of this.elements) this.fill(element, values);
    this.validateAll();
  }

  /** Says what others know of the fields. */
  share(values: FormValues): void {
    for (const element of this.elements) {
      const value = fittingValue(element, values[element.outputId]);
      if (value !== undefined) this.sharedTexts.set(element.outputId, textOf(value));
    }
  }

  /**
   * Shows what somebody else has stored meanwhile. What was filled in here stays, also when it was saved since; and nothing
   * changes under a signature.
   */
  catchUp(values: FormValues): void {
    const stored = this.elements.filter(
      (element) => fittingValue(element, values[element.outputId]) !== undefined,
    );
    const own = stored.filter((element) => this.isOwn(element, values));
    for (const element of stored) {
      const control = this.controlOf(element.outputId);
      if (own.includes(element)) control?.markAsDirty({ onlySelf: true });
      else control?.markAsPristine({ onlySelf: true });
    }
    if (own.length) this.settledText = undefined;
    if (own.some(({ type }) => type === 'signature')) return this.form.updateValueAndValidity();
    this.fillIn(values);
    this.share(values);
  }

  /**
   * Says what is stored of the fields by now. Those that hold just this count as typed no more: next time they show what is
   * stored then, as somebody else may have changed it.
   */
  settle(stored: FormValues): void {
    for (const element of this.elements) {
      const control = this.controlOf(element.outputId);
      if (!control?.dirty) continue;
      const value = fittingValue(element, stored[element.outputId]);
      // Told to the form, each field would have it look at all others.
      if (value !== undefined && textOf(control.value) === textOf(value))
        control.markAsPristine({ onlySelf: true });
    }
    this.settledText = textOf(this.form.getRawValue());
    this.form.updateValueAndValidity();
  }

  /** Whether something was filled in since the form was settled. */
  get hasChanges(): boolean {
    const isTyped = Object.values(this.form.controls).some(({ dirty }) => dirty);
    return isTyped && textOf(this.form.getRawValue()) !== this.settledText;
  }

  /** The control of the task's output under that id, if the form has one. */
  controlOf(outputId: string): FormControl | null {
    return Object.hasOwn(this.form.controls, outputId) ? this.form.controls[outputId] : null;
  }

  /** The control that an element shows; several may show the same one. */
  controlFor(element: AnyElement): FormControl | null {
    return isRecordElement(element)
      ? (this.recordFieldOf(element)?.control ?? null)
      : this.controlOf(element.outputId);
  }

  /** Whether no other of its type stands before the element. */
  isFirst(element: AnyElement): boolean {
    return this.elements.find(({ type }) => type === element.type) === element;
  }

  recordFieldOf(element: AnyElement): RecordField | null {
    return this.records.fieldOf(element);
  }

  /** By its conditions, or those of the fieldset around it. */
  isHidden(part: LayoutFieldset | AnyElement): boolean {
    return this.conditions.hidden().has(part);
  }

  /** By its conditions. */
  isLocked(element: AnyElement): boolean {
    return this.conditions.locked().has(element);
  }

  /** Says that the screen lets nobody fill in an element, or does so again. */
  lock(element: AnyElement, isLocked: boolean): void {
    if (isLocked) this.locked.add(element);
    else this.locked.delete(element);
    this.openOrClose(element);
  }

  /**
   * The field of an element that is hidden or locked is disabled, unless another element lets it be filled in. It
   * neither holds up the task nor leaves a value, and what was typed is back with it.
   */
  private openOrClose(element: AnyElement): void {
    const isClosed = this.locked.has(element) || this.isHidden(element) || this.isLocked(element);
    if (isClosed === this.closed.has(element)) return;
    if (isClosed) this.closed.add(element);
    else this.closed.delete(element);
    const control = this.controlFor(element);
    if (!control) return;
    disable(
      control,
      this.elementsOf(control).every((other) => this.closed.has(other)),
    );
    this.checkSoon(control.parent);
  }

  /** Elements are hidden and shown many at a time: the form, and all that follows it, takes that in at once. */
  private checkSoon(group: AbstractControl | null): void {
    if (!group) return;
    if (!this.unchecked.size)
      queueMicrotask(() => {
        const groups = [...this.unchecked];
        this.unchecked.clear();
        for (const group of groups) group.updateValueAndValidity();
      });
    this.unchecked.add(group);
  }

  /** Whether something in these elements is still missing or wrong. */
  isWrongIn(elements: readonly AnyElement[]): boolean {
    this.changes();
    return elements.some((element) => !this.closed.has(element) && this.controlFor(element)?.invalid);
  }

  /** What was filled in, by output ids. Fields that can't be filled in are left out, those of records never are. */
  outputValues(): FormValues {
    // A group without any enabled control would give the values of all.
    return { ...this.records.outputValues(), ...(this.form.enabled ? this.form.value : {}) };
  }

  /** What stands in the fields that can be seen, be it that they are locked. */
  seenValues(): FormValues {
    return this.view.fields;
  }

  /** What the records on the screen hold or shall hold, by entity and field. */
  recordValues(): Readonly<Record<string, FormValues>> {
    return this.records.values();
  }

  /** What an expression of the form may look at, when it belongs to an element with the given value. */
  evaluationContext(value?: unknown, element?: FormElement): FormEvaluationContext {
    const view = this.settledView ?? this.view;
    return { ...view.read(), value: expressionValue(value, element) };
  }

  private get view(): FormView {
    return this.seenForm.without(this.conditions.hidden());
  }

  private elementsOf(control: FormControl): readonly AnyElement[] {
    return this.fillableElements.filter((element) => this.controlFor(element) === control);
  }

  private get fillableElements(): readonly AnyElement[] {
    return [...this.elements, ...this.records.elements];
  }

  /** Neither what others knew before nor what they know by now. */
  private isOwn(element: FormElement, values: FormValues): boolean {
    const { outputId } = element;
    const text = textOf(this.controlOf(outputId)?.value);
    return (
      text !== textOf(fittingValue(element, values[outputId])) && text !== this.sharedTexts.get(outputId)
    );
  }

  private clearFormGroup(): void {
    for (const name of Object.keys(this.form.controls)) this.form.removeControl(name, { emitEvent: false });
  }

  /** Of several elements with one output id the first decides what their field must be. */
  private addControl(element: FormElement, context: LayoutContext): void {
    const { outputId, config } = element;
    if (this.controlOf(outputId)) return;
    if (config.pattern && !readPattern(config.pattern))
      this.logFile.writeLogMessage(`layout: the pattern of "${outputId}" can't be read: ${config.pattern}`);
    const control = new FormControl(this.initialValues.of(element, context));
    control.addValidators(
      validatorsOf(
        element,
        (value) => this.evaluationContext(value, element),
        () => this.localization.getFormattingLocale(),
      ),
    );
    this.form.registerControl(outputId, control);
    this.sharedTexts.set(outputId, textOf(control.value));
  }

  /** Limits may read other fields, so that none can be checked before all are filled. */
  private validateAll(): void {
    this.settledView = this.view;
    for (const control of Object.values(this.form.controls))
      control.updateValueAndValidity({ onlySelf: true });
    this.settledView = null;
    this.form.updateValueAndValidity();
  }

  private followConditions(fieldsets: readonly LayoutFieldset[], context: LayoutContext): void {
    this.following.add(
      this.conditions.follow(fieldsets, context, this.seenForm).subscribe(() => {
        for (const element of this.fillableElements) this.openOrClose(element);
      }),
    );
  }

  /** Leaves alone what was typed already. Nothing comes of a value that the field no longer takes. */
  private fill(element: FormElement, values: FormValues): FormControl | null {
    const control = this.controlOf(element.outputId);
    const value = fittingValue(element, values[element.outputId]);
    if (!control || control.dirty || value === undefined) return null;
    // The form itself is told once all fields are filled.
    control.setValue(value, { onlySelf: true });
    return control;
  }

  private restoreTypedValues(context: LayoutContext): void {
    const { fields } = this.typedValues.find(context);
    for (const element of this.elements) this.fill(element, fields)?.markAsDirty();
    if (context.readonly) return;
    this.following.add(
      this.whole.valueChanges.subscribe(() => this.typedValues.keep(context, this.changedValues())),
    );
  }

  /** Whoever fills in or signs a report does so in view of the rest: all of it stays as it was seen. */
  private changedValues(): TypedValues {
    const isReport = this.elements.some(({ isFilled }) => isFilled);
    const isKept = isReport && this.hasChanges;
    const controls = Object.entries(this.form.controls);
    return {
      fields: Object.fromEntries(
        controls.map(([name, { dirty, value }]) => [name, dirty || isKept ? value : undefined]),
      ),
      records: this.records.edits(),
    };
  }

  private followCrossFieldChanges(isEntry: boolean): void {
    const settled = [...dependantsByField(this.elements, isEntry)].map(([field, dependants]) =>
      (this.controlOf(field)?.valueChanges ?? EMPTY).pipe(
        debounceTime(settleTime),
        // Hidden it holds nothing any more.
        map(() => this.view.fields[field]),
        distinctUntilChanged(),
        map(() => dependants),
      ),
    );
    this.following.add(
      merge(...settled).subscribe((dependants) => {
        for (const name of dependants) this.controlOf(name)?.updateValueAndValidity();
      }),
    );
  }
}

/** Each change runs through the whole form: none without need. What a field must be may have changed all the same. */
function disable(control: FormControl, isDisabled: boolean): void {
  if (control.disabled === isDisabled) control.updateValueAndValidity({ onlySelf: true });
  else if (isDisabled) control.disable({ onlySelf: true });
  else control.enable({ onlySelf: true });
}

/** Entries of lists are stored without their empty fields. */
function textOf(value: unknown): string | undefined {
  return JSON.stringify(value, (_name, part: unknown) => (part === '' ? undefined : part));
}

/**
 * The fields whose limits or messages read another one, by the field that they read. Those of a list's entry don't tell
 * which of their own form they read.
 */
function dependantsByField(
  elements: readonly FormElement[],
  isEntry: boolean,
): ReadonlyMap<string, ReadonlySet<string>> {
  const dependants = new Map<string, Set<string>>();
  const others = isEntry ? elements.map(({ outputId }) => outputId) : [];
  for (const { outputId, compiled = {} } of elements) {
    const read = Object.values(compiled).flatMap((evaluator) =>
      evaluator ? [...(evaluator.crossFieldReferences ?? []), ...others] : [],
    );
    for (const field of read) dependants.set(field, (dependants.get(field) ?? new Set()).add(outputId));
  }
  return dependants;
}
