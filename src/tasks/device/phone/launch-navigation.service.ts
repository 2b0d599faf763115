import { inject, Injectable } from '@angular/core';
import type { AddressGroup, EntityRecord } from '../../../core/entities/entity-slice';
import { toBoolean } from '../../../core/utility/values/to-boolean';
import { formatAddressCityFirst, getCoordinates, isPlaced } from '../../../core/format/addresses';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { NavigationService } from '../../../platform/plugins/launch-navigator/navigation.service';
import { EntityDefinitionsService } from '../../../state/entities/entity-definitions.service';
import type { CurrentActivity } from '../../../state/oxel/activity.selectors';
import { FileLogService } from '../../../storage/log/file-log.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';

interface LaunchNavigationConfigs {
  readonly entity?: string;
  /** The first one of the entity without it. */
  readonly addressGroup?: string;
  readonly useAddress?: unknown;
}

/** Leads the technician to an address of the record that the process works on. */
@Injectable({ providedIn: 'root' })
export class LaunchNavigationService extends ServiceTaskBase {
  private readonly entityData = inject(EntityDataService);
  private readonly definitions = inject(EntityDefinitionsService);
  private readonly navigation = inject(NavigationService);
  private readonly logFile = inject(FileLogService);

  async run(guid: string, parentGuid: string, { configs }: CurrentActivity): Promise<void> {
    const options: LaunchNavigationConfigs = configs ?? {};
    const { entity = '' } = options;
    const record = this.entityData.getActive({ parentGuid }, entity);
    const group = this.findAddressGroup(options);
    if (record && group) this.launch(record, group, options);
    else
      this.logFile.writeLogMessage(
        record ? 'Address groups data missing!' : `Entity data of ${entity} missing!`,
      );
    this.finishTask(guid);
  }

  jumpToNavigation(address: string, x: number, y: number): Promise<void> {
    return this.navigation.jumpToNavigation(address, x, y);
  }

  private findAddressGroup({ entity = '', addressGroup }: LaunchNavigationConfigs): AddressGroup | undefined {
    const groups = this.definitions.getAddressGroups(entity) ?? {};
    return addressGroup ? groups[addressGroup] : Object.values(groups)[0];
  }

  private launch(record: EntityRecord, group: AddressGroup, options: LaunchNavigationConfigs): void {
    const { entity, addressGroup = '', useAddress } = options;
    const place = getCoordinates(record, group);
    const { x, y } = place;
    const address = toBoolean(useAddress) || !isPlaced(place) ? formatAddressCityFirst(record, group) : '';
    this.logFile.writeLogMessage(
      `Launching navigation for entity ${entity} and address group ${addressGroup} with primary key ` +
        `${record['Nr'] ?? 'unknown'} by its ${address ? 'address' : 'coordinates'}`,
    );
    if (address || isPlaced(place)) void this.jumpToNavigation(address, x || 0, y || 0);
  }
}
