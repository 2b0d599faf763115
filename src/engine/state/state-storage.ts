import { DOCUMENT, inject, Injectable, Injector, makeEnvironmentProviders } from '@angular/core';
import { STORAGE_ENGINE, type StorageEngine, withNgxsStoragePlugin } from '@ngxs/storage-plugin';
import { parseJsonWithDates } from '../../core/utility/records/json';
import { FileLogService } from '../../storage/log/file-log.service';
import { parseEngineState } from './parse-engine-state';
import { withoutSealed } from './sealed-outputs';
import { backUp, type StoredTexts, textsWithoutRoom } from './state-backup';

/** Keeps these parts of the store on the device and brings them back at the next start. */
export function withStateStorage(keys: string[]) {
  return makeEnvironmentProviders([
    withNgxsStoragePlugin({ keys, serialize: asItIs, deserialize: asItIs }),
    { provide: STORAGE_ENGINE, useExisting: StateStorage },
  ]);
}

/**
 * The store hands over every part of it after every action, the whole workflow among them. Only what has changed is
 * written, once for all the actions of a moment.
 */
@Injectable({ providedIn: 'root' })
export class StateStorage implements StorageEngine {
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  private readonly storage = this.document.defaultView!.localStorage;

  private readonly latest = new Map<string, unknown>();
  private readonly changed = new Set<string>();
  private readonly refused = new Set<string>();
  private hasBackup = true;

  constructor() {
    // The phone may end a page that is out of sight without another word.
    this.document.addEventListener('visibilitychange', () => this.write());
    this.document.defaultView?.addEventListener('pagehide', () => this.write());
  }

  /** Null for what was never kept or can't be read, so that the store begins with its defaults. */
  getItem(key: string): unknown {
    if (this.changed.has(key)) return this.latest.get(key);
    const text = textsWithoutRoom.get(key) ?? this.storage.getItem(key);
    return key === 'oxel' ? parseEngineState(text) : parseJsonWithDates(text);
  }

  /** A part that is not in the store yet keeps what is stored of it. */
  setItem(key: string, value: unknown): void {
    if (value === undefined && !this.latest.has(key)) return;
    if (this.latest.has(key) && this.latest.get(key) === value) return;
    this.latest.set(key, value);
    this.changed.add(key);
    if (this.document.hidden) this.write();
    else if (this.changed.size === 1) setTimeout(() => this.write());
  }

  /** What has changed is stored now, ahead of whatever is stored next. */
  write(): void {
    if (!this.changed.size) return;
    // What found no room anywhere is tried again.
    const texts = new Map<string, string | null>(this.hasBackup ? [] : textsWithoutRoom);
    for (const key of this.changed) texts.set(key, toText(readablePartOf(key, this.latest.get(key))));
    this.changed.clear();
    for (const [key, text] of texts) this.writeItem(key, text);
    void this.backUp(texts);
  }

  private async backUp(texts: StoredTexts): Promise<void> {
    try {
      await backUp(texts);
      this.hasBackup = true;
    } catch (error) {
      if (this.hasBackup) this.logError(error, 'the state has no second copy');
      this.hasBackup = false;
    }
  }

  private writeItem(key: string, text: string | null): void {
    try {
      if (text === null) this.storage.removeItem(key);
      else this.storage.setItem(key, text);
      this.refused.delete(key);
      textsWithoutRoom.delete(key);
    } catch (error) {
      textsWithoutRoom.set(key, text ?? '');
      this.reportOnce(key, text ?? '', error);
    }
  }

  /** Every later action would fail the same way. */
  private reportOnce(key: string, text: string, error: unknown): void {
    if (this.refused.has(key)) return;
    this.refused.add(key);
    const size = Math.ceil(text.length / 1024);
    this.logError(error, `the storage is full: "${key}" (${size} kB) has only its second copy`);
  }

  private logError(error: unknown, context: string): void {
    this.injector.get(FileLogService).writeLogError(error, context);
  }
}

function readablePartOf(key: string, value: unknown): unknown {
  return key === 'oxel' ? withoutSealed(value) : value;
}

function toText(value: unknown): string | null {
  return value === undefined ? null : JSON.stringify(value);
}

function asItIs<T>(value: T): T {
  return value;
}
