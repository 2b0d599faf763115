/*
 * Shows the given elements as a form of their own and hands on the result. The elements are
 * wrapped into a layout template, `fillIn` puts the starting values into the form service, and
 * `apply` passes its values to the callback. The service is provided by the component, so values
 * and validity are separate from those of the page. Closing the form is left to whoever supplies
 * the callbacks.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
} from '@angular/core';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslocoPipe } from '@jsverse/transloco';
import { noop } from '../../../core/utility/functions/functions';
import type { FormValues } from '../../form/expression-values';
import { UserTaskLayoutFormService } from '../../form/user-task-layout-form.service';
import type { LayoutContext } from '../../model/layout-context';
import type { ElementTemplate, LayoutTemplate } from '../../model/layout-template';
import { UserTaskLayoutComponent } from '../../screen/user-task-layout.component';

/** A small form over the page, which hands on what was filled in. Its fields are no fields of the page's own form. */
@Component({
  selector: 'oxel-dynamic-form',
  imports: [IonHeader, IonToolbar, TranslocoPipe, UserTaskLayoutComponent],
  templateUrl: './dynamic-form.component.html',
  styleUrl: './dynamic-form.component.css',
  providers: [UserTaskLayoutFormService],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DynamicFormComponent {
  private readonly layoutForm = inject(UserTaskLayoutFormService);

  readonly layoutTemplateElement = input.required<readonly ElementTemplate[]>();
  readonly context = input.required<LayoutContext>();
  readonly title = input<string>();
  /** What stands in the fields at first. */
  readonly values = input<FormValues>();
  readonly onApplyCallback = input<(values: FormValues) => void>(noop);
  readonly cancelCallback = input<() => void>(noop);

  protected readonly isValid = this.layoutForm.isValid;
  /**
   * Puts all elements into one fieldset of the main section, under a single breakpoint. The footer
   * has no fieldsets.
   */
  protected readonly layoutTemplate = computed((): LayoutTemplate => {
    const config = { ignoreLayoutGrid: true };
    const fieldset = { type: 'blank', config, elements: this.layoutTemplateElement() };
    return {
      breakpoints: [
        {
          sections: [
            { type: 'main', config: {}, fieldsets: [fieldset] },
            { type: 'footer', config: { edge: 'fade' }, fieldsets: [] },
          ],
        },
      ],
    };
  });

  /**
   * Without `values` the service gets an empty object, and the fields begin with their own initial
   * values.
   */
  protected fillIn(): void {
    this.layoutForm.fillIn(this.values() ?? {});
  }

  /**
   * Validity is asked here as well, so a click that arrives while the form is invalid hands on
   * nothing. Values of locked fields are among those handed on, values of hidden ones are not.
   */
  protected apply(): void {
    if (this.isValid()) this.onApplyCallback()(this.layoutForm.seenValues());
  }
}
