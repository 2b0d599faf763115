import { DestroyRef, inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { type AbstractControl, FormArray, FormControl, FormGroup } from '@angular/forms';
import { debounceTime, distinctUntilChanged, EMPTY, map, merge, Subscription } from 'rxjs';
import { InterpolationService } from '../../expressions/services/interpolation.service';
import { WorkflowMistakesService } from '../../expressions/services/workflow-mistakes.service';
import { FileLogService } from '../../storage/log/file-log.service';
import type { EntitySelectorContext } from '../../sync/data/resolve-entity-context';
import { placeOf } from '../model/layout-context';
import type { LayoutFieldset } from '../model/layout-template';
import { validatorsOf } from './element-validators';
import { type FormElement, formElementsIn, isNumberField } from './form-elements';
import { readPattern } from './read-pattern';
import { TypedValuesService } from './typed-values.service';

/** Fields that read others are checked again once those have stood still for so long. */
const settleTime = 200;

/**
 * The form of a layout: one control for each element that is a field, under the element's `outputId`. A screen that
 * provides this service itself shares the form with its layout.
 */
@Injectable()
export class UserTaskLayoutFormService {
  private readonly interpolation = inject(InterpolationService);
  private readonly mistakes = inject(WorkflowMistakesService);
  private readonly typedValues = inject(TypedValuesService);
  private readonly logFile = inject(FileLogService);
  private readonly destroyed = inject(DestroyRef);

  /** Stays the same group for good; its controls are those of the latest layout. */
  readonly form = new FormGroup<Record<string, AbstractControl>>({});
  readonly status = toSignal(this.form.statusChanges, { initialValue: this.form.status });
  readonly hasControls = signal(false);

  private crossFieldChanges = Subscription.EMPTY;
  private typing = Subscription.EMPTY;

  /** Replaces all controls. What was typed into them before on the same screen is back. */
  createFormGroup(fieldsets: readonly LayoutFieldset[], context: EntitySelectorContext): void {
    this.clearFormGroup();
    const elements = formElementsIn(fieldsets);
    const numberFields = new Set(elements.filter(isNumberField).map(({ outputId }) => outputId));
    for (const element of elements) {
      const control = this.createControl(element, context);
      control.addValidators(validatorsOf(element, numberFields));
      this.form.addControl(element.outputId, control, { emitEvent: false });
    }
    this.restoreTypedValues(placeOf(context));
    this.hasControls.set(elements.length > 0);
    // Limits may read other fields, so that none can be checked before all are there.
    const controls = Object.values(this.form.controls);
    for (const control of controls) control.updateValueAndValidity({ onlySelf: true, emitEvent: false });
    this.form.updateValueAndValidity();
    this.followCrossFieldChanges(elements);
  }

  /** The control of an element, if the form has one. */
  controlOf(outputId: string): AbstractControl | null {
    return Object.hasOwn(this.form.controls, outputId) ? this.form.controls[outputId] : null;
  }

  /** What the fields hold that can be filled in. A group with none of them would give the values of all. */
  enabledValues(): Readonly<Record<string, unknown>> {
    return this.form.enabled ? this.form.value : {};
  }

  private restoreTypedValues(place: string): void {
    this.typing.unsubscribe();
    for (const [name, value] of this.typedValues.find(place)) {
      const control = this.controlOf(name);
      if (!(control instanceof FormControl)) continue;
      control.setValue(value, { emitEvent: false });
      control.markAsDirty();
    }
    this.typing = this.form.valueChanges.pipe(takeUntilDestroyed(this.destroyed)).subscribe(() => {
      for (const [name, control] of Object.entries(this.form.controls))
        if (control.dirty && control instanceof FormControl)
          this.typedValues.keep(place, name, control.value);
    });
  }

  private clearFormGroup(): void {
    for (const name of Object.keys(this.form.controls)) this.form.removeControl(name, { emitEvent: false });
  }

  private createControl(element: FormElement, context: EntitySelectorContext): AbstractControl {
    const { type, config, outputId } = element;
    switch (type) {
      case 'listInput':
        return new FormArray<AbstractControl>([]);
      case 'customCheckbox':
        return new FormControl(config.checked === true);
      case 'select':
        return new FormControl(config.defaultValue ?? '');
      default:
        if (config.pattern && !readPattern(config.pattern))
          this.logFile.writeLogMessage(
            `layout: the pattern of "${outputId}" can't be read: ${config.pattern}`,
          );
        // A text that can't be filled leaves its field empty; the screen stands all the same.
        return new FormControl(
          this.mistakes.orElse(() => this.interpolation.getCustomTextValue(config.initialValue, context), ''),
        );
    }
  }

  private followCrossFieldChanges(elements: readonly FormElement[]): void {
    this.crossFieldChanges.unsubscribe();
    const settled = [...dependantsByField(elements)].map(([field, dependants]) =>
      (this.controlOf(field)?.valueChanges ?? EMPTY).pipe(
        debounceTime(settleTime),
        distinctUntilChanged(),
        map(() => dependants),
      ),
    );
    this.crossFieldChanges = merge(...settled)
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe((dependants) => {
        for (const name of dependants) this.controlOf(name)?.updateValueAndValidity();
      });
  }
}

/** The fields whose limits or messages read another one, by the field that they read. */
function dependantsByField(elements: readonly FormElement[]): ReadonlyMap<string, ReadonlySet<string>> {
  const dependants = new Map<string, Set<string>>();
  for (const { outputId, compiled = {} } of elements) {
    const read = Object.values(compiled).flatMap((evaluator) => [...(evaluator?.crossFieldReferences ?? [])]);
    for (const field of read) dependants.set(field, (dependants.get(field) ?? new Set()).add(outputId));
  }
  return dependants;
}
