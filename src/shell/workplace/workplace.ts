import { EnvironmentInjector, inject, Injectable, type ProviderToken } from '@angular/core';
import { giveWay } from '../../core/utility/functions/give-way';

/**
 * Everything that only a technician at work needs: the workflow engine, the request queue and what runs beside the
 * screens. It is loaded behind the login page, or before the first screen of a user who is logged in.
 */
@Injectable({ providedIn: 'root' })
export class Workplace {
  private readonly root = inject(EnvironmentInjector);
  private opening?: Promise<void>;
  private injector?: EnvironmentInjector;

  /** Done when the records of this device are in the stores. What could not be loaded is tried again the next time. */
  open(): Promise<void> {
    return (this.opening ??= this.load().catch((error: unknown) => {
      this.opening = undefined;
      throw error;
    }));
  }

  get<Service>(token: ProviderToken<Service>): Service {
    if (!this.injector) throw new Error(`the workplace is not open: ${token}`);
    return this.injector.get(token, undefined, { self: true });
  }

  private async load(): Promise<void> {
    const { createWorkplace, startWork } = await import('./open-workplace');
    await giveWay();
    this.injector = createWorkplace(this.root);
    await startWork(this.injector);
  }
}
