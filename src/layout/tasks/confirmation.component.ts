import { ChangeDetectionStrategy, Component } from '@angular/core';
import { UserTaskLayoutComponent } from '../screen/user-task-layout.component';
import { LayoutTaskComponent, layoutTaskStyles, layoutTaskTemplate } from './layout-task.component';

/** Shows what the workflow lays out, and goes on. */
@Component({
  selector: 'oxel-confirmation',
  imports: [UserTaskLayoutComponent],
  template: layoutTaskTemplate,
  styles: layoutTaskStyles,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConfirmationComponent extends LayoutTaskComponent {}
