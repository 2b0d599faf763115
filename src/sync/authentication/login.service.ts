/*
 * Takes a user from an accepted password to the root process: sets address and user, clears the
 * data if asked to, loads the workflow and tells LoginSubject the outcome. Only a loaded workflow
 * starts the timers and opens the page; otherwise the user is taken back. Apart from that, the
 * service waits from its creation for a distance unit from the server.
 */
import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { combineLatest, filter, take } from 'rxjs';
import { EnumDistanceUnit } from '../../core/entities/enums/reports/enum-distance-unit';
import { isDefined } from '../../core/utility/values/type-tests';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { selectSetting } from '../../state/entities/entities.selectors';
import { DataService } from '../data/data.service';
import { LoginLogoutNavigationService } from './login-logout-navigation.service';
import { LoginSubject } from './login-subject';
import { WorkCompanions } from './work-companion';
import { WorkflowLoading, WorkflowLoadResult } from './workflow-loading';

export interface LoginSequenceArguments {
  readonly userId: string;
  readonly serverUrl: string;
  /** The address of the server was changed: what the device holds belongs to another one. */
  readonly resetMasterData: boolean;
}

export interface LoginSequenceResult {
  readonly success: boolean;
  /**
   * Tells the caller why there was no success.
   */
  readonly response: WorkflowLoadResult;
}

/** Everything between an accepted password and the first screen. */
@Injectable({ providedIn: 'root' })
export class LoginService {
  private readonly store = inject(Store);
  private readonly appSettings = inject(AppSettingsService);
  private readonly dataService = inject(DataService);
  private readonly workflow = inject(WorkflowLoading);
  private readonly companions = inject(WorkCompanions);
  private readonly loginSubject = inject(LoginSubject);
  private readonly navigation = inject(LoginLogoutNavigationService);

  constructor() {
    this.takeOverDistanceUnit();
  }

  async login({ userId, serverUrl, resetMasterData }: LoginSequenceArguments): Promise<LoginSequenceResult> {
    // Address and user are set before anything is deleted or loaded, so both steps already find
    // the new ones in the settings.
    this.appSettings.url = serverUrl;
    this.appSettings.activeResourceId = userId;
    // Awaited, so that the deletion cannot run into the load that follows.
    if (resetMasterData) await this.dataService.deleteAll(true, true);
    const response = await this.workflow.load(userId);
    const success = response === WorkflowLoadResult.WorkflowLoaded;
    // Also sent on failure: false tells those who follow the subject that nobody is logged in.
    this.loginSubject.next(success);
    if (success) this.openRootProcess();
    else this.appSettings.activeResourceId = '';
    return { success, response };
  }

  private openRootProcess(): void {
    // Not awaited: the page opens without waiting for the timers, and login returns its result
    // regardless of them.
    void this.companions.initTimerServices();
    this.navigation.navigateToRootProcess();
  }

  /** Once, for a device that has no unit of its own when the server's settings are there. */
  private takeOverDistanceUnit(): void {
    // Each change of either unit is looked at until the device has none and the server names one.
    // Then take(1) ends the subscription, so later changes at the server leave the device's unit
    // alone.
    const serverUnit = selectSetting('DistanceUnit', EnumDistanceUnit.enumdistanceunit_kilometer);
    combineLatest([this.appSettings.selectDistanceUnit, this.store.select(serverUnit)])
      .pipe(
        filter(([own, server]) => !isDefined(own) && isDefined(server)),
        take(1),
      )
      .subscribe(([, server]) => (this.appSettings.distanceUnit = server!));
  }
}
