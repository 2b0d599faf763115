import { inject, Injectable } from '@angular/core';
import { combineLatest, map, type Observable } from 'rxjs';
import type { SCService, SCServiceGroup } from '../../../../core/entities/entity-types';
import { sortBy } from '../../../../core/utility/records/lists';
import { isPlainObject } from '../../../../core/utility/values/type-tests';
import { createConditionPredicate } from '../../../../expressions/conditions/entity-group-rows';
import { WorkflowMistakesService } from '../../../../expressions/services/workflow-mistakes.service';
import { LocalizationService } from '../../../../platform/localisation/localization.service';
import type { ConditionNode } from '../../../../state/oxel/definitions/condition-node';
import { EntityDataService } from '../../../../sync/data/entity-data.service';
import {
  type BookedService,
  isBooked,
  type ListedService,
  toBookedServices,
  withoutGroup,
} from '../bookings/booked-service';

export interface ServiceCatalogConfig {
  readonly allowDeleteService?: boolean;
  /** All active services are offered, not only those that the server has booked. */
  readonly allowNewServices?: boolean;
  /** Hides the groups for which it doesn't hold. */
  readonly serviceGroupFilter?: unknown;
}

export interface CatalogEntry extends ListedService {
  /** Without it the entry stands for whatever booking the service has. */
  readonly SCService2Call?: BookedService['SCService2Call'];
  readonly plannedAmount: number;
}

const byServiceGroup = ['SCServiceGroup', 'NR'];

/** What the technician can choose from. */
@Injectable({ providedIn: 'root' })
export class ServiceCatalogModalService {
  private readonly entityData = inject(EntityDataService);
  private readonly localization = inject(LocalizationService);
  private readonly mistakes = inject(WorkflowMistakesService);

  private userTaskConfig: ServiceCatalogConfig = {};
  private parentGuid = '';

  initialize(userTaskConfig: ServiceCatalogConfig, processGuid: string): void {
    this.userTaskConfig = userTaskConfig;
    this.parentGuid = processGuid;
  }

  getServices(): Observable<readonly CatalogEntry[]> {
    return this.userTaskConfig.allowNewServices
      ? this.getServicesWithAllowNewServices()
      : this.getServicesWithoutNewServices();
  }

  private getServicesWithAllowNewServices(): Observable<readonly CatalogEntry[]> {
    const isVisible = this.visibleGroups(this.userTaskConfig.serviceGroupFilter);
    return combineLatest([
      this.entityData.selectAllEntityItems('SCService'),
      this.entityData.selectAllEntityItems('SCServiceGroup'),
      this.selectBookings(),
    ]).pipe(
      map(([services, groups, bookings]) => {
        const hidden = new Set(groups.filter((group) => !isVisible(group)).map(({ NR }) => NR));
        const offered = services.filter(
          ({ IsActive, ServiceGroup_Nr }) => IsActive !== false && !hidden.has(ServiceGroup_Nr!),
        );
        const entries = this.mergeServicesAndServiceGroups(offered, groups);
        return sortBy(combineServicesWithService2Call(entries, bookings.filter(isBooked)), byServiceGroup);
      }),
    );
  }

  private getServicesWithoutNewServices(): Observable<readonly CatalogEntry[]> {
    return this.selectBookings().pipe(
      map((bookings) => {
        const ofServer = bookings.filter(({ SCService2Call }) => SCService2Call.NR >= 0);
        const entries = ofServer.map((entry) => ({
          ...entry,
          plannedAmount: entry.SCService2Call.PlannedAmount ?? 0,
        }));
        return sortBy(entries, byServiceGroup);
      }),
    );
  }

  private selectBookings(): Observable<readonly BookedService[]> {
    const { parentGuid } = this;
    return this.entityData
      .selectEntityGroupsByContext({ parentGuid }, 'SCService2Call')
      .pipe(map((groups) => toBookedServices(groups, this.noGroup())));
  }

  private mergeServicesAndServiceGroups(
    services: readonly SCService[],
    groups: readonly SCServiceGroup[],
  ): ListedService[] {
    const groupsByNr = new Map(groups.map((group) => [group.NR, group]));
    const noGroup = this.noGroup();
    return services.map((service) => ({
      SCService: service,
      SCServiceGroup: groupsByNr.get(service.ServiceGroup_Nr!) ?? noGroup,
    }));
  }

  private noGroup(): SCServiceGroup {
    return withoutGroup(this.localization.translate('service_list_no_group_label'));
  }

  private visibleGroups(filter: unknown): (group: SCServiceGroup) => boolean {
    if (!isPlainObject(filter)) return () => true;
    const holds = createConditionPredicate(filter as unknown as ConditionNode);
    return (group) => this.mistakes.orElse(() => holds({ SCServiceGroup: group }), true);
  }
}

function combineServicesWithService2Call(
  services: readonly ListedService[],
  bookings: readonly BookedService[],
): CatalogEntry[] {
  return services.map((entry) => {
    const booked = bookings.find(({ SCService }) => SCService.NR === entry.SCService.NR);
    return { ...entry, plannedAmount: booked?.SCService2Call.PlannedAmount ?? 0 };
  });
}
