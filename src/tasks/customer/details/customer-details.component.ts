import { ChangeDetectionStrategy, Component } from '@angular/core';
import { UserTaskLayoutComponent } from '../../../layout/screen/user-task-layout.component';
import {
  LayoutTaskComponent,
  layoutTaskStyles,
  layoutTaskTemplate,
} from '../../../layout/tasks/layout-task.component';

/** Shows of the customer what the workflow lays out. */
@Component({
  selector: 'oxel-customer-details',
  imports: [UserTaskLayoutComponent],
  template: layoutTaskTemplate,
  styles: layoutTaskStyles,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomerDetailsComponent extends LayoutTaskComponent {}
