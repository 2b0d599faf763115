import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { combineLatest, distinctUntilChanged, map, type Observable, of, switchMap } from 'rxjs';
import type { Engineer } from '../../core/entities/entity-types';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { selectActiveEntity } from '../../state/entities/entities.selectors';
import { EntityDataService } from '../data/entity-data.service';
import { ModulesHelperService, selectIsUsingDriverEntity } from './modules-helper.service';

/** Tells who is logged in, and for which engineer they work. */
@Injectable({ providedIn: 'root' })
export class ActiveResourceService {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly modules = inject(ModulesHelperService);
  private readonly appSettings = inject(AppSettingsService);

  getActiveResourceId(): string {
    return this.appSettings.activeResourceId;
  }

  /** Null while a driver has no engineer's tour in the process. */
  getActiveEngineerId(processGuid: string): string | null {
    if (!this.modules.isUsingDriverEntity()) return this.getActiveResourceId() || null;
    return this.entityData.getActive({ parentGuid: processGuid }, 'Engineer')?.Id || null;
  }

  /** For a driver that of the tour chosen for the day, whichever one he looks at; null before that. */
  selectActiveEngineerId(): Observable<string | null> {
    return this.appSettings.selectActiveResourceId.pipe(
      switchMap((resource) =>
        resource
          ? combineLatest([
              this.store.select(selectIsUsingDriverEntity),
              this.store.select(selectActiveEntity('Engineer')),
            ]).pipe(map(([isUsingDrivers, engineer]) => (isUsingDrivers ? engineer?.Id : resource) || null))
          : of(null),
      ),
      distinctUntilChanged(),
    );
  }

  /**
   * To be called once the first records are there. A server that lets "r17" in means its own "R17", and by that name
   * the records know who is logged in.
   */
  takeOverServersSpelling(): void {
    const typed = this.getActiveResourceId();
    const known = (['Engineer', 'Driver'] as const).flatMap((name) =>
      this.entityData.getAllEntityItems(name).flatMap(({ Id }) => Id ?? []),
    );
    if (known.includes(typed)) return;
    const meant = known.find((id) => id.toLowerCase() === typed.toLowerCase());
    if (meant) this.appSettings.activeResourceId = meant;
  }

  getActiveResource(): Engineer | null {
    const id = this.getActiveResourceId();
    return this.entityData.getAllEntityItems('Engineer').find((engineer) => engineer.Id === id) ?? null;
  }

  getActiveResourceNr(): number | null {
    return this.getActiveResource()?.Nr ?? null;
  }

  getActiveResourceTeamNr(): number | null {
    return this.getActiveResource()?.TeamNr ?? null;
  }
}
