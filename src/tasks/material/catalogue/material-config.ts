import type { EnumMaterialTableType } from '../../../core/entities/enums/material/enum-material-table-type';
import type { WorkflowText } from '../../../state/oxel/definitions/workflow-text';
import type { MaterialOrdersType } from '../orders/material-order-rows';

/** What can be ordered for whom, as the workflow offers it. */
export interface MaterialOrderType {
  readonly label: string;
  /** Offered on a call only; an order to a store then belongs to the call. */
  readonly onlyInTask?: boolean;
  readonly stockToType: EnumMaterialTableType;
  /** The id of the store. */
  readonly stockToId?: WorkflowText;
  /** The technician chooses the store. */
  readonly manualStoreSelect?: boolean;
}

/** What a workflow may say of the catalogue of materials. */
export interface MaterialConfig {
  readonly useTeamFilterForMaterialRestockList: boolean;
  readonly allowFinishTask: boolean;
  /** The screen can't be left before something is on order. */
  readonly forceMaterialOrder: boolean;
  readonly viewMaterialOrders: boolean;
  readonly viewMaterialOrdersType: MaterialOrdersType;
  /** New orders stay on the device until the workflow sends them. */
  readonly useServiceTaskToSendOrders: boolean;
  readonly orderTypes: readonly MaterialOrderType[];
  /** Asked before the screen is left; only a list of texts counts. */
  readonly allowFinishTaskQuery?: WorkflowText;
}

export const defaultMaterialConfig: MaterialConfig = {
  useTeamFilterForMaterialRestockList: false,
  allowFinishTask: false,
  forceMaterialOrder: false,
  viewMaterialOrders: true,
  viewMaterialOrdersType: 'ALL_MATERIAL_ORDERS',
  useServiceTaskToSendOrders: false,
  orderTypes: [],
};
