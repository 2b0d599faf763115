import { type FactoryProvider, inject } from '@angular/core';
import { UserTaskLayoutFormService } from '../form/user-task-layout-form.service';

/** The forms that layouts have made for themselves: they are shared with nobody. */
const ownForms = new WeakSet<UserTaskLayoutFormService>();

/**
 * A layout uses the form of the screen that provides one, and makes one of its own otherwise. Another layout around it,
 * as around the rows of a list, keeps its form to itself.
 */
export function provideLayoutForm(): FactoryProvider {
  return {
    provide: UserTaskLayoutFormService,
    useFactory: () => {
      const around = inject(UserTaskLayoutFormService, { optional: true, skipSelf: true });
      if (around && !ownForms.has(around)) return around;
      const own = new UserTaskLayoutFormService();
      ownForms.add(own);
      return own;
    },
  };
}
