import { inject, Injectable } from '@angular/core';
import { DeviceService } from '../../platform/device/device.service';
import type { Agent } from '../messages/message-values';
import { ActiveResourceService } from './active-resource.service';

/** Names the sender of requests: the engineer and this device. */
@Injectable({ providedIn: 'root' })
export class DeviceSenderService {
  private readonly activeResource = inject(ActiveResourceService);
  private readonly device = inject(DeviceService);

  /** Null while no engineer is known for the process. */
  async getDeviceSender(processGuid: string): Promise<Agent | null> {
    const UserID = this.activeResource.getActiveEngineerId(processGuid);
    return UserID ? { UserID, Platform: 0, DeviceID: await this.device.getDeviceId() } : null;
  }
}
