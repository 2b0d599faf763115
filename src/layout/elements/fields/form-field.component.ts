import { computed, Directive, effect, inject, type Signal } from '@angular/core';
import { controlState } from '../../form/control-state';
import { UserTaskLayoutFormService } from '../../form/user-task-layout-form.service';
import type { ElementConfig, LayoutCondition } from '../../model/layout-template';
import { LayoutElementComponent } from '../layout-element.component';

export interface FormFieldConfig extends ElementConfig {
  readonly required?: unknown;
  readonly disableIf?: LayoutCondition;
}

/** An element that shows a field of the layout's form, and tells the form while it is hidden or locked. */
@Directive()
export abstract class FormFieldComponent<
  Config extends FormFieldConfig = FormFieldConfig,
> extends LayoutElementComponent<Config> {
  protected readonly layoutForm = inject(UserTaskLayoutFormService);

  /** Null where the element stands outside a layout. */
  readonly inputControl = computed(() => this.layoutForm.controlFor(this.elementTemplate()));

  private readonly isDisabled = this.followCondition((config) => config.disableIf);

  protected readonly isAway: Signal<boolean> = computed(() => this.isHidden() === true);
  protected readonly isShown: Signal<boolean> = computed(
    () => this.inputControl() !== null && !this.isAway(),
  );
  protected readonly isLocked = computed(() => Boolean(this.context().readonly || this.isDisabled()));
  /** The star beside the label. */
  protected readonly isMandatory: Signal<boolean> = computed(
    () => Boolean(this.config().required) && !this.isLocked(),
  );

  protected readonly state = computed(() => {
    const control = this.inputControl();
    return control && controlState(control)();
  });

  constructor() {
    super();
    effect(() => {
      const isAway = this.context().isHidden || this.isAway();
      this.layoutForm.lock(this.elementTemplate(), isAway || this.isLocked());
    });
  }
}
