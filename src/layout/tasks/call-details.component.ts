import { ChangeDetectionStrategy, Component } from '@angular/core';
import { UserTaskLayoutComponent } from '../screen/user-task-layout.component';
import { LayoutTaskComponent, layoutTaskStyles, layoutTaskTemplate } from './layout-task.component';

/** Changes the data of a call. By this screen's name its layout knows that the server must agree first. */
@Component({
  selector: 'oxel-call-details',
  imports: [UserTaskLayoutComponent],
  template: layoutTaskTemplate,
  styles: layoutTaskStyles,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallDetailsComponent extends LayoutTaskComponent {}
