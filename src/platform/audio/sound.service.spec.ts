import { TestBed } from '@angular/core/testing';
import { FileLogService } from '../../storage/log/file-log.service';
import { SoundService } from './sound.service';

describe('SoundService', () => {
  const play = vi.fn(async () => undefined);
  const context = {
    state: 'suspended',
    destination: {},
    createMediaElementSource: vi.fn(() => ({ connect: vi.fn() })),
    resume: vi.fn(async () => void (context.state = 'running')),
  };

  it('plays each file on one element, and wakes the audio with the first touch', async () => {
    vi.stubGlobal('AudioContext', function () {
      return context;
    });
    vi.spyOn(HTMLMediaElement.prototype, 'play').mockImplementation(play);
    TestBed.configureTestingModule({ providers: [{ provide: FileLogService, useValue: {} }] });
    const sounds = TestBed.inject(SoundService);

    sounds.playFile('assets/beep.mp3');
    sounds.playFile('assets/beep.mp3');
    expect(play).toHaveBeenCalledTimes(2);
    expect(context.createMediaElementSource).toHaveBeenCalledOnce();

    document.dispatchEvent(new Event('touchend'));
    await new Promise((resolve) => setTimeout(resolve, 5));
    document.dispatchEvent(new Event('touchend'));
    expect(context.resume).toHaveBeenCalledOnce();
    vi.unstubAllGlobals();
  });
});
