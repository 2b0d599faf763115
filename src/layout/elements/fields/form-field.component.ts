import { computed, Directive, effect, inject } from '@angular/core';
import type { AbstractControl, FormControl } from '@angular/forms';
import { NEVER, startWith } from 'rxjs';
import { UserTaskLayoutFormService } from '../../form/user-task-layout-form.service';
import type { ElementConfig, LayoutCondition } from '../../model/layout-template';
import { LayoutElementComponent } from '../layout-element.component';

export interface FormFieldConfig extends ElementConfig {
  readonly required?: unknown;
  readonly disableIf?: LayoutCondition;
}

/**
 * An element that is a field of the layout's form. What is hidden or locked is disabled there: it neither holds up the
 * task nor leaves a value, and what was typed is back with it.
 */
@Directive()
export abstract class FormFieldComponent<
  Config extends FormFieldConfig = FormFieldConfig,
  Control extends AbstractControl = FormControl,
> extends LayoutElementComponent<Config> {
  private readonly layoutForm = inject(UserTaskLayoutFormService);

  /** Null where the element stands outside a layout. */
  readonly inputControl = computed(
    () => this.layoutForm.controlOf(this.elementTemplate().outputId) as Control | null,
  );

  private readonly isDisabled = this.followCondition((config) => config.disableIf);
  private readonly controlEvents = this.follow(() =>
    (this.inputControl()?.events ?? NEVER).pipe(startWith(null)),
  );

  protected readonly isShown = computed(() => this.inputControl() !== null && this.isHidden() !== true);
  protected readonly isLocked = computed(() => Boolean(this.context().readonly || this.isDisabled()));
  /** The star beside the label. */
  protected readonly isMandatory = computed(() => Boolean(this.config().required) && !this.isLocked());
  /** Wrong, and the technician has been there. */
  protected readonly isMarkedWrong = computed(() => {
    this.controlEvents();
    const control = this.inputControl();
    return control !== null && control.touched && control.invalid;
  });

  constructor() {
    super();
    effect(() => {
      const isAway = this.context().isHidden || this.isHidden() === true;
      disableControl(this.inputControl(), isAway || this.isLocked());
    });
  }
}

/** Each change runs through the whole form: none without need. */
function disableControl(control: AbstractControl | null, disabled: boolean): void {
  if (!control || control.disabled === disabled) return;
  if (disabled) control.disable();
  else control.enable();
}
