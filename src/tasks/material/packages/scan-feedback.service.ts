import { inject, Injectable, Injector } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { SoundService } from '../../../platform/audio/sound.service';

/** Tells hands and ears that a code was read, while the eyes are on the boxes. */
@Injectable({ providedIn: 'root' })
export class ScanFeedbackService {
  private readonly injector = inject(Injector);

  /** @param kinds "sound", "vibrate" or both with a plus between them */
  async give(kinds = ''): Promise<void> {
    const wanted = kinds.split('+');
    if (wanted.includes('sound')) this.injector.get(SoundService).playFile('assets/beep.mp3');
    if (!wanted.includes('vibrate') || !Capacitor.isNativePlatform()) return;
    const { Haptics } = await import('@capacitor/haptics');
    await Haptics.vibrate();
  }
}
