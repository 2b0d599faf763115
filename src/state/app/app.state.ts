/*
 * Holds application-wide values such as server address, language, current page and tracking
 * options in one NGXS slice. The handlers are synchronous, read no earlier state and pass their
 * payload straight to patchState, so they need no particular order and the last dispatch to a
 * field wins. Three fields have two writers: serverUrl, activeResource and language are set by
 * their own actions and also, together, by setAppSettings.
 */
import { Injectable } from '@angular/core';
import { Action, State, StateContext } from '@ngxs/store';
import * as app from './app.actions';
import { AppStateModel, defaultAppState } from './app-state.model';

/** Every action lays the named fields over the state and changes nothing else. */
@State<AppStateModel>({ name: 'app', defaults: defaultAppState })
@Injectable()
export class AppState {
  @Action(app.SetLivePreviewActive)
  setLivePreviewActive(
    context: StateContext<AppStateModel>,
    { isLivePreviewActive }: app.SetLivePreviewActive,
  ) {
    context.patchState({ isLivePreviewActive });
  }

  @Action(app.SetNavigationApp)
  setNavigationApp(context: StateContext<AppStateModel>, { appName }: app.SetNavigationApp) {
    context.patchState({ navigationApp: appName });
  }

  @Action(app.SetRequestQueueStatus)
  setRequestQueueStatus(context: StateContext<AppStateModel>, { queueStatus }: app.SetRequestQueueStatus) {
    context.patchState({ requestQueue: queueStatus });
  }

  @Action(app.NavigatePage)
  navigatePage(context: StateContext<AppStateModel>, { url }: app.NavigatePage) {
    // Only records the address; this handler does no routing itself.
    context.patchState({ currentPage: url });
  }

  @Action(app.SetActiveResource)
  setActiveResource(context: StateContext<AppStateModel>, { resourceID }: app.SetActiveResource) {
    context.patchState({ activeResource: resourceID });
  }

  @Action(app.SetPictureQuality)
  setPictureQuality(context: StateContext<AppStateModel>, { pictureQuality }: app.SetPictureQuality) {
    context.patchState({ pictureQuality });
  }

  @Action(app.SetServerUrl)
  setServerUrl(context: StateContext<AppStateModel>, { serverUrl }: app.SetServerUrl) {
    context.patchState({ serverUrl });
  }

  @Action(app.SetCurrentTrackingInterval)
  setTracking(context: StateContext<AppStateModel>, action: app.SetCurrentTrackingInterval) {
    // patchState merges at the top level only, so currentTrackingOptions is replaced as a whole.
    // Both values therefore have to come with the action: one left undefined is stored as
    // undefined and does not keep its former value. Picking the two by name also keeps other
    // properties of the action out of the state.
    const { trackingInterval, distanceFilter } = action;
    context.patchState({ currentTrackingOptions: { trackingInterval, distanceFilter } });
  }

  @Action(app.SetAppSettings)
  setAppSettings(context: StateContext<AppStateModel>, { configLinkData: link }: app.SetAppSettings) {
    // One patch for all six fields, so subscribers never see the new server with the old port or
    // language. A field that the link lacks is still named here and overwrites the stored value
    // with undefined.
    context.patchState({
      serverUrl: link.URL,
      serverIp: link.Server,
      serverPort: link.Port,
      activeResource: link.FMExtID,
      language: link.Locale,
      ssl: link.SSL,
    });
  }

  @Action(app.SetLastStateChangeTimestamp)
  setLastStateChange(context: StateContext<AppStateModel>, { timestamp }: app.SetLastStateChangeTimestamp) {
    context.patchState({ lastStateChangeTimestamp: timestamp });
  }

  @Action(app.SetLastMobileDataSync)
  setLastMobileDataSync(context: StateContext<AppStateModel>, { date }: app.SetLastMobileDataSync) {
    context.patchState({ lastMobileDataSync: date });
  }

  @Action(app.SetDistanceUnit)
  setDistanceUnit(context: StateContext<AppStateModel>, { distanceUnit }: app.SetDistanceUnit) {
    context.patchState({ distanceUnit });
  }

  @Action(app.SetPushToken)
  setPushToken(context: StateContext<AppStateModel>, { pushToken }: app.SetPushToken) {
    context.patchState({ pushToken });
  }

  @Action(app.SetLanguage)
  setLanguage(context: StateContext<AppStateModel>, { languageTag }: app.SetLanguage) {
    context.patchState({ language: languageTag });
  }

  @Action(app.SetDeviceId)
  setDeviceId(context: StateContext<AppStateModel>, { deviceId }: app.SetDeviceId) {
    context.patchState({ deviceId });
  }
}
