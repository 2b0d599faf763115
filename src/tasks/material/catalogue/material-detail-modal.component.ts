import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import type { UserActivity } from '../../../engine/hosting/user-task-base.component';
import type { LayoutContext } from '../../../layout/model/layout-context';
import { readLayoutTemplate } from '../../../layout/model/read-layout-template';
import { UserTaskLayoutComponent } from '../../../layout/screen/user-task-layout.component';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { UserTaskFooterComponent } from '../../../widgets/footer/user-task-footer.component';

/** What the workflow shows of one material. Closes with true by its button. */
@Component({
  selector: 'oxel-material-detail-modal',
  imports: [UserTaskFooterComponent, UserTaskLayoutComponent],
  template: `
    <oxel-user-task-layout [layoutTemplate]="template()" [context]="context()" />
    <oxel-user-task-footer
      [buttons]="buttons"
      [footerConfig]="{ edge: 'fade' }"
      (footerButtonClick)="close()"
    />
  `,
  styles: `
    :host {
      background: var(--look-paper);
    }

    /* No steps lie over this page. */
    oxel-user-task-layout {
      --oxel-content-top: calc(var(--size-L) + var(--ion-safe-area-top, 0px));

      flex: 1;
      min-height: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MaterialDetailModalComponent {
  private readonly modals = inject(ModalController);

  readonly activeMaterialNr = input.required<number>();
  readonly activity = input.required<UserActivity<object> | null>();

  protected readonly buttons = [{ id: 'ok_button', label: 'global_label_button_ok' }];
  protected readonly template = computed(() =>
    readLayoutTemplate(this.activity()?.layoutTemplates?.['detail']),
  );
  protected readonly context = computed((): LayoutContext => {
    const activity = this.activity();
    return {
      selectedEntityName: 'MaterialMaster',
      selectedEntityId: this.activeMaterialNr(),
      readonly: activity?.readOnly,
      activityName: activity?.name,
      activityGuid: activity?.guid,
      parentGuid: activity?.parentGuid ?? '',
    };
  });

  protected close(): void {
    void this.modals.dismiss(true);
  }
}
