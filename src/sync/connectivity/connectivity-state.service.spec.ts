import { TestBed } from '@angular/core/testing';
import { FileLogService } from '../../storage/log/file-log.service';
import { AuthService } from '../authentication/auth.service';
import { RequestQueue } from '../queue/request-queue';
import { ConnectivityStateService } from './connectivity-state.service';

it.each([
  ['online', true, 1],
  ['online', false, 0],
  ['offline', true, 0],
])(
  'when the device goes %s and the login is %s, the queue goes on %i times',
  async (state, isAuthorized, runs) => {
    const proceedQueueIfNecessary = vi.fn();
    const writeLogMessage = vi.fn();
    TestBed.configureTestingModule({
      providers: [
        { provide: RequestQueue, useValue: { proceedQueueIfNecessary } },
        { provide: AuthService, useValue: { isAuthorized: async () => isAuthorized } },
        { provide: FileLogService, useValue: { writeLogMessage } },
      ],
    });
    TestBed.inject(ConnectivityStateService).init();
    window.dispatchEvent(new Event(state));
    await new Promise((resolve) => setTimeout(resolve));
    expect(writeLogMessage).toHaveBeenCalledWith(`connectivity state changed to ${state}`);
    expect(proceedQueueIfNecessary).toHaveBeenCalledTimes(runs);
  },
);
