import { Injectable } from '@angular/core';

/** Asks the screen on the page before somebody leads the technician away from it. */
@Injectable({ providedIn: 'root' })
export class ShownScreen {
  private ask: (() => Promise<boolean>) | null = null;

  /** For the page that shows it. Gives the end of that. */
  follow(leave: () => Promise<boolean>): () => void {
    this.ask = leave;
    return () => {
      if (this.ask === leave) this.ask = null;
    };
  }

  /** False when it keeps him. */
  async leave(): Promise<boolean> {
    return (await this.ask?.()) ?? true;
  }
}
