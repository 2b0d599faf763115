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
import type { SCService } from '../../../../core/entities/entity-types';
import { ModalController } from '../../../../platform/overlays/modal-controller';
import type { FooterButton } from '../../../../widgets/footer/footer-button';
import { UserTaskFooterComponent } from '../../../../widgets/footer/user-task-footer.component';

/** What is known of a service. */
@Component({
  selector: 'oxel-service-details-modal',
  imports: [IonHeader, IonToolbar, TranslocoPipe, UserTaskFooterComponent],
  template: `
    <ion-header>
      <ion-toolbar>
        <oxel-title>{{ 'service_details_label' | transloco }}</oxel-title>
      </ion-toolbar>
    </ion-header>
    <div class="facts">
      @if (service().Name; as name) {
        <h2>{{ name }}</h2>
      }
      <dl>
        @for (fact of facts(); track fact.label) {
          <dt>{{ fact.label | transloco }}</dt>
          <dd>{{ fact.value }}</dd>
        }
      </dl>
    </div>
    <oxel-user-task-footer
      [buttons]="buttons"
      [footerConfig]="{ edge: 'fade' }"
      (footerButtonClick)="closeModal()"
    />
  `,
  styleUrl: './service-details-modal.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ServiceDetailsModalComponent {
  private readonly modals = inject(ModalController);

  readonly service = input.required<SCService>();
  readonly serviceGroupName = input('');

  protected readonly buttons: readonly FooterButton[] = [
    { id: 'close_modal_button', label: 'global_back', fill: 'outline', expand: undefined },
  ];
  protected readonly facts = computed(() => {
    const { Name2, Id, BillText } = this.service();
    return [
      { label: 'service_details_service_name2', value: Name2 },
      { label: 'Id', value: Id },
      { label: 'service_details_service_group_name', value: this.serviceGroupName() },
      { label: 'service_details_service_description', value: BillText },
    ].filter(({ value }) => value);
  });

  protected closeModal(): void {
    void this.modals.dismiss();
  }
}
