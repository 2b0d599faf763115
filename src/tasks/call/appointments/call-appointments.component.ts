import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, inject } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { UserTaskLayoutComponent } from '../../../layout/screen/user-task-layout.component';
import { LayoutTaskComponent, layoutTaskStyles } from '../../../layout/tasks/layout-task.component';
import { ModalController } from '../../../platform/overlays/modal-controller';

/** Finds the next appointment for the call together with the customer. */
@Component({
  selector: 'oxel-call-appointments',
  imports: [TranslocoPipe, UserTaskLayoutComponent],
  template: `
    @if (layoutContext(); as context) {
      <oxel-user-task-layout
        [layoutTemplate]="layoutTemplate()"
        [context]="context"
        (layoutButtonClick)="handleUserTaskFinished($event)"
      >
        <oxel-button
          buttonGroup
          fill="outline"
          expand="block"
          data-test-id="openAppointmentsModalButton"
          [disabled]="context.readonly"
          (buttonClick)="openAppointmentsModal()"
        >
          {{ 'call_appointments_label' | transloco }}
        </oxel-button>
      </oxel-user-task-layout>
    }
  `,
  styles: layoutTaskStyles,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallAppointmentsComponent extends LayoutTaskComponent {
  private readonly modals = inject(ModalController);

  protected async openAppointmentsModal(): Promise<void> {
    const { CallAppointmentsModalComponent } = await import('./call-appointments-modal.component');
    const modal = await this.modals.create({
      component: CallAppointmentsModalComponent,
      componentProps: { configs: this.configs() ?? {}, parentGuid: this.parentGuid() },
    });
    await modal.present();
  }
}
