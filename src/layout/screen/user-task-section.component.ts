import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import type { LayoutContext } from '../model/layout-context';
import type { LayoutSection } from '../model/layout-template';
import { UserTaskFieldsetComponent } from './user-task-fieldset.component';

/** The fieldsets of a section. What is put inside stands first in its row of buttons. */
@Component({
  selector: 'oxel-user-task-section',
  imports: [NgTemplateOutlet, UserTaskFieldsetComponent],
  template: `
    <ng-template #first><ng-content /></ng-template>
    @for (fieldset of section().fieldsets; track $index) {
      <oxel-user-task-fieldset [fieldset]="fieldset" [context]="sectionContext()">
        @if (fieldset === buttonGroup()) {
          <ng-container [ngTemplateOutlet]="first" />
        }
      </oxel-user-task-fieldset>
    }
    @if (!buttonGroup()) {
      <ng-container [ngTemplateOutlet]="first" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserTaskSectionComponent {
  readonly section = input.required<LayoutSection>();
  readonly context = input.required<LayoutContext>();

  protected readonly buttonGroup = computed(() =>
    this.section().fieldsets.find(({ type }) => type === 'buttonGroup'),
  );
  protected readonly sectionContext = computed((): LayoutContext => ({
    ...this.context(),
    sectionConfig: this.section().config,
    sectionType: this.section().type,
  }));
}
