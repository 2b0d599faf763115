import { inject, Injectable } from '@angular/core';
import { delay } from '../../core/utility/functions/functions';
import { FileLogService } from '../../storage/log/file-log.service';

/** Plays short sounds. The web view keeps silent until its user has touched the page. */
@Injectable({ providedIn: 'root' })
export class SoundService {
  private readonly logFile = inject(FileLogService);
  private readonly context = new AudioContext();
  private readonly players = new Map<string, HTMLAudioElement>();

  /** A sound that still plays goes on; one that is over begins anew. */
  playFile(url: string): void {
    this.createAudioElementIfNecessary(url)
      .play()
      .catch((error: unknown) => this.logFile.writeLogMessage(`the sound ${url} did not play: ${error}`));
    if (this.context.state !== 'running') document.addEventListener('touchend', this.resume);
  }

  createAudioElementIfNecessary(url: string): HTMLAudioElement {
    const known = this.players.get(url);
    if (known) return known;
    const player = new Audio(url);
    this.context.createMediaElementSource(player).connect(this.context.destination);
    this.players.set(url, player);
    return player;
  }

  private readonly resume = async (): Promise<void> => {
    void this.context.resume();
    await delay(0);
    if (this.context.state === 'running') document.removeEventListener('touchend', this.resume);
  };
}
