import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import {
  BehaviorSubject,
  combineLatest,
  distinctUntilChanged,
  filter,
  map,
  type Observable,
  Subject,
} from 'rxjs';
import { filterTruthy } from '../../core/utility/functions/streams';
import { selectCurrentActivity } from '../../state/oxel/activity.selectors';
import { selectLineLabel, selectProcessTitle } from '../../state/oxel/oxel.selectors';
import type { HeaderActionButton, HeaderActionButtonEvent } from './header-buttons';

interface HeaderTitle {
  readonly title: string;
  /** Stands behind the title of the process, not in its place. */
  readonly chainable: boolean;
}

type ByActivity<Value> = ReadonlyMap<string, Value>;

/** The buttons and titles that screens give the page's header. It shows those of the current activity. */
@Injectable({ providedIn: 'root' })
export class HeaderService {
  private readonly store = inject(Store);
  private readonly actionButtons = new BehaviorSubject<ByActivity<readonly HeaderActionButton[]>>(new Map());
  private readonly titles = new BehaviorSubject<ByActivity<HeaderTitle>>(new Map());
  private readonly events = new Subject<HeaderActionButtonEvent>();
  private readonly currentGuid = new BehaviorSubject('');

  constructor() {
    this.store
      .select(selectCurrentActivity())
      .pipe(
        filterTruthy(),
        map(({ guid }) => guid),
        distinctUntilChanged(),
      )
      .subscribe(this.currentGuid);
  }

  registerActionButtons(guid: string, buttons: readonly HeaderActionButton[]): void {
    this.actionButtons.next(new Map(this.actionButtons.value).set(guid, buttons));
  }

  unregisterActionButtons(guid: string): void {
    this.actionButtons.next(new Map([...this.actionButtons.value].filter(([owner]) => owner !== guid)));
  }

  getActionButtons(): Observable<readonly HeaderActionButton[]> {
    return combineLatest([this.actionButtons, this.currentGuid]).pipe(
      map(([buttons, guid]) => buttons.get(guid) ?? []),
    );
  }

  triggerActionButtonEvent(id: string, state?: boolean): void {
    this.events.next({ id, currentActivityGuid: this.currentGuid.value, state });
  }

  /** The taps that were meant for the screen of an activity. */
  getActionButtonsEvents(guid: string): Observable<HeaderActionButtonEvent> {
    return this.events.pipe(filter(({ currentActivityGuid }) => currentActivityGuid === guid));
  }

  /** The title is shown as it is. */
  registerHeaderTitle(guid: string, title: string, chainable = false): void {
    this.titles.next(new Map(this.titles.value).set(guid, { title, chainable }));
  }

  getTitle(): Observable<string> {
    return combineLatest([
      this.titles,
      this.currentGuid,
      this.store.select(selectProcessTitle),
      this.store.select(selectLineLabel),
    ]).pipe(
      map(([titles, guid, processTitle, lineLabel]) => {
        const own = titles.get(guid);
        if (own) return this.generateTitle(own.title, processTitle, own.chainable);
        return processTitle || lineLabel;
      }),
      distinctUntilChanged(),
    );
  }

  generateTitle(title: string, processTitle: string, chainable: boolean): string {
    return chainable && processTitle ? `${processTitle} - ${title}` : title;
  }
}
