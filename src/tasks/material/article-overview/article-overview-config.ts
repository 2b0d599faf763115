import type { ConditionNode } from '../../../state/oxel/definitions/condition-node';
import type { WorkflowText } from '../../../state/oxel/definitions/workflow-text';
import type { PriceRow } from '../articles/price-row';
import type { ReasonQuestion } from '../returns/return-reasons.service';

/** What a workflow may say of the articles of a delivery. Fields are written "Entity.field". */
export interface ArticleOverviewConfig extends ReasonQuestion {
  /** Which articles are shown. */
  readonly filterBy?: ConditionNode;
  /** The field by whose value the articles are put together; wins over `listGroups`. */
  readonly groupBy?: string;
  readonly listGroups?: readonly ListGroup[];
  /** Of the articles without a value, and of groups without a label. */
  readonly defaultGroupLabel?: WorkflowText;
  readonly showDefaultGroupFirst?: boolean;
  /** A field, with ".DESC" the other way round. */
  readonly sortBy?: string;
  readonly itemReadonly?: ConditionNode;
  readonly accordionExpanded?: boolean;
  /** Asks why the customer doesn't keep all of an article. */
  readonly selectReturnReason?: boolean;
  readonly totalPriceRows?: readonly PriceRow[];
}

/** A group with the rule for what belongs to it. */
export interface ListGroup {
  readonly label?: string;
  readonly condition?: ConditionNode | null;
}
