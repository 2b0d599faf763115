import { inject, Injectable } from '@angular/core';
import { DefaultMaterialOrder } from '../../../core/entities/default-records';
import type { MaterialOrder } from '../../../core/entities/entity-types';
import { EnumMaterialTableType } from '../../../core/entities/enums/material/enum-material-table-type';
import { InterpolationService } from '../../../expressions/services/interpolation.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { MaterialCatalogue } from '../records/material-catalogue';
import { MaterialService } from '../service/material.service';
import type { MaterialOrderType } from './material-config';

const { enummaterialtabletype_engineer, enummaterialtabletype_store } = EnumMaterialTableType;

/** Writes orders of material. */
@Injectable({ providedIn: 'root' })
export class OrderWriter {
  private readonly entityData = inject(EntityDataService);
  private readonly interpolation = inject(InterpolationService);
  private readonly materials = inject(MaterialService);
  private readonly catalogue = inject(MaterialCatalogue);

  /** Without a type it is for the technician's own van. */
  order(materialMasterNr: number, quantity: number, type: MaterialOrderType | undefined): MaterialOrder {
    const NR = this.entityData.nextTemporaryId('MaterialOrder');
    const now = new Date();
    const order: MaterialOrder = {
      ...DefaultMaterialOrder,
      ...this.callOf(type),
      ...this.targetOf(type),
      NR,
      ID: String(NR),
      MaterialMasterNr: materialMasterNr,
      Quantity: quantity,
      Remaining: quantity,
      Timestamp: now,
      ModifDate: now,
    };
    this.entityData.draftNew('MaterialOrder', [order]);
    return order;
  }

  /** The number of the store that the workflow names, filled in with what its text asks for. */
  findStore(type: MaterialOrderType): number | undefined {
    const id = this.interpolation.getCustomTextValue(type.stockToId, { parentGuid: '' });
    return id ? this.materials.getMaterialStockLocationNrById(id) : undefined;
  }

  private targetOf(type: MaterialOrderType | undefined): Pick<MaterialOrder, 'ToType' | 'ToNr'> {
    const ToType = type ? Number(type.stockToType) : enummaterialtabletype_engineer;
    const store = type && ToType === enummaterialtabletype_store ? this.findStore(type) : undefined;
    return { ToType, ToNr: store ?? this.catalogue.engineerNr() ?? 0 };
  }

  private callOf(type: MaterialOrderType | undefined): Pick<MaterialOrder, 'TaskNr' | 'TaskID'> {
    const isForCall = type?.onlyInTask && Number(type.stockToType) === enummaterialtabletype_store;
    const call = isForCall ? this.entityData.getActive({ parentGuid: '' }, 'Task') : null;
    return call ? { TaskNr: call.Nr, TaskID: call.Id } : {};
  }
}
