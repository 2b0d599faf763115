/*
 * Stands between callers and the app's part of the store, so that they need neither its actions
 * nor its selectors. Getters take a snapshot and give the value of that moment, while the select
 * streams go on to report changes. Setters only dispatch and hand nothing back, so a caller can't
 * wait for the write. The values of the environment are read once, on creation, and never change
 * here.
 */
import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { filter, Observable } from 'rxjs';
import type { EnumDistanceUnit } from '../../core/entities/enums/reports/enum-distance-unit';
import type { AppStateModel, TrackingOptions } from '../../state/app/app-state.model';
import {
  ConfigLinkData,
  SetActiveResource,
  SetAppSettings,
  SetDeviceId,
  SetDistanceUnit,
  SetLanguage,
  SetLivePreviewActive,
  SetNavigationApp,
  SetPictureQuality,
  SetPushToken,
  SetServerUrl,
} from '../../state/app/app.actions';
import { selectApp, selectAppState } from '../../state/app/app.selectors';
import { OxelEnvironmentToken } from '../environment/environment.token';
import { languageNumberOf } from './language-number';

/** The settings as plain properties: reading gives the present value, writing dispatches the action for it. */
@Injectable({ providedIn: 'root' })
export class AppSettingsService {
  private readonly store = inject(Store);
  private readonly environment = inject(OxelEnvironmentToken);

  readonly appId = this.environment.appId;
  readonly appVersion = this.environment.longVersion;
  readonly appName = this.environment.appNameShort;

  readonly selectActiveResourceId: Observable<string> = this.store.select(selectApp.activeResource);
  /**
   * Subscribers hear nothing as long as the address is empty. The url getter doesn't filter and
   * returns it as it stands.
   */
  readonly selectUrl: Observable<string> = this.store
    .select(selectApp.serverUrl)
    .pipe(filter((url) => url !== ''));
  readonly selectDistanceUnit: Observable<EnumDistanceUnit> = this.store.select(selectApp.distanceUnit);
  readonly selectPreviewActive: Observable<boolean> = this.store.select(selectApp.isLivePreviewActive);
  readonly selectCurrentTrackingOptions: Observable<TrackingOptions> = this.store.select(
    selectApp.currentTrackingOptions,
  );

  get activeResourceId(): string {
    return this.read('activeResource');
  }
  set activeResourceId(id: string) {
    this.store.dispatch(new SetActiveResource(id));
  }

  /**
   * There is no getter beside it: this class gives the language back only as the server's number.
   */
  set language(tag: string) {
    this.store.dispatch(new SetLanguage(tag));
  }
  /** The server's number for the language: sent with every request. */
  get languageNumber(): number {
    // Only the first two letters count, so "de-AT" gives 0 and "ro" gives 120. A language that the
    // server has no code for gives 10, the number of English.
    return languageNumberOf(this.read('language'));
  }

  get url(): string {
    return this.read('serverUrl');
  }
  set url(url: string) {
    this.store.dispatch(new SetServerUrl(url));
  }

  get pictureQuality(): number {
    return this.read('pictureQuality');
  }
  set pictureQuality(quality: number) {
    this.store.dispatch(new SetPictureQuality(quality));
  }

  get pushToken(): string {
    return this.read('pushToken');
  }
  set pushToken(token: string) {
    this.store.dispatch(new SetPushToken(token));
  }

  get deviceId(): string {
    return this.read('deviceId');
  }
  set deviceId(id: string) {
    this.store.dispatch(new SetDeviceId(id));
  }

  get distanceUnit(): EnumDistanceUnit {
    return this.read('distanceUnit');
  }
  set distanceUnit(unit: EnumDistanceUnit) {
    this.store.dispatch(new SetDistanceUnit(unit));
  }

  get navigationApp(): string {
    return this.read('navigationApp');
  }
  set navigationApp(name: string) {
    this.store.dispatch(new SetNavigationApp(name));
  }

  get previewActive(): boolean {
    return this.read('isLivePreviewActive');
  }
  set previewActive(active: boolean) {
    this.store.dispatch(new SetLivePreviewActive(active));
  }

  /**
   * One action carries the whole link, where the setters above dispatch one for each value.
   */
  setSettings(link: ConfigLinkData): void {
    this.store.dispatch(new SetAppSettings(link));
  }

  /**
   * The type parameter ties the result to the field's own type in the state model, so the getters
   * need no casts. Reading a snapshot doesn't subscribe to anything.
   */
  private read<Field extends keyof AppStateModel>(field: Field): AppStateModel[Field] {
    return this.store.selectSnapshot(selectAppState)[field];
  }
}
