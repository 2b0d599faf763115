import { computed, Directive, effect, inject, type Signal, signal, untracked } from '@angular/core';
import { controlState } from '../../form/control-state';
import { UserTaskLayoutFormService } from '../../form/user-task-layout-form.service';
import type { ElementConfig, LayoutCondition } from '../../model/layout-template';
import { LayoutElementComponent } from '../layout-element.component';

export interface FormFieldConfig extends ElementConfig {
  readonly required?: unknown;
  readonly disableIf?: LayoutCondition;
}

/** An element that shows a field of the layout's form, and tells the form while nobody can fill it in. */
@Directive()
export abstract class FormFieldComponent<
  Config extends FormFieldConfig = FormFieldConfig,
> extends LayoutElementComponent<Config> {
  protected override readonly layoutForm = inject(UserTaskLayoutFormService);

  /** Null where the element stands outside a layout. */
  readonly inputControl = computed(() => this.layoutForm.controlFor(this.elementTemplate()));

  /** Whether there is anything to fill it in for. */
  protected readonly hasPurpose: Signal<boolean> = signal(true);
  protected readonly isShown = computed(
    () => this.inputControl() !== null && !this.isHidden() && this.hasPurpose(),
  );
  protected readonly isLocked = computed(
    () => this.context().readonly || this.layoutForm.isLocked(this.elementTemplate()),
  );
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
      const isLocked = this.context().readonly || !this.hasPurpose();
      untracked(() => this.layoutForm.lock(this.elementTemplate(), isLocked));
    });
  }
}
