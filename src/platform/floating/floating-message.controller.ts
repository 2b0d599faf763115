import { Injectable } from '@angular/core';
import { putOverPages } from './put-over-pages';

export interface FloatingMessageUpdate {
  readonly icon: string;
  readonly text: string;
  /** The line below, which stays when an update leaves it out. */
  readonly textContent?: string;
}

/** What one owner shows in the bar. */
export interface FloatingMessage {
  /** The first one makes it visible. */
  update(message: FloatingMessageUpdate): void;
  destroy(): void;
}

interface Entry {
  readonly onClick: () => boolean | Promise<boolean>;
  shown?: FloatingMessageUpdate;
  isAnswering?: boolean;
}

/**
 * The bar over every screen that tells what runs now: a break, an absence, a timer. Several can run at once: the bar
 * shows the newest, and goes back to the one below when that ends.
 */
@Injectable({ providedIn: 'root' })
export class FloatingMessageController {
  /** The newest last. */
  private entries: readonly Entry[] = [];
  private bar?: HTMLElement;

  /** @param onClick what a tap on the message does; when it answers true, the message goes */
  create(onClick: () => boolean | Promise<boolean>): FloatingMessage {
    const entry: Entry = { onClick };
    this.entries = [...this.entries, entry];
    this.show();
    return {
      update: (message) => {
        entry.shown = { ...message, textContent: message.textContent ?? entry.shown?.textContent };
        this.show();
      },
      destroy: () => this.remove(entry),
    };
  }

  /** Nothing runs for anybody any more. */
  destroy(): void {
    this.entries = [];
    this.show();
  }

  private remove(entry: Entry): void {
    this.entries = this.entries.filter((other) => other !== entry);
    this.show();
  }

  private get newest(): Entry | undefined {
    return this.entries.findLast(({ shown }) => shown);
  }

  private show(): void {
    if (!this.entries.length) {
      this.bar?.remove();
      this.bar = undefined;
      return;
    }
    const { icon, text, textContent = '' } = this.newest?.shown ?? {};
    this.bar ??= this.putUpBar();
    this.bar.querySelector('span')!.textContent = textContent;
    Object.assign(this.bar, { icon, text, hide: !this.newest });
  }

  private putUpBar(): HTMLElement {
    const bar = document.createElement('oxel-floating-message');
    bar.append(document.createElement('span'));
    bar.addEventListener('floatingMessageClick', () => void this.press());
    return putOverPages(bar);
  }

  /** While the question of a first tap is open, a second one asks nothing. */
  private async press(): Promise<void> {
    const entry = this.newest;
    if (!entry || entry.isAnswering) return;
    entry.isAnswering = true;
    try {
      if (await entry.onClick()) this.remove(entry);
    } finally {
      entry.isAnswering = false;
    }
  }
}
