import type { ConditionNode } from '../../../state/oxel/definitions/condition-node';

/** What a workflow may say of the packages that are unloaded one by one. Its texts are shown as they are. */
export interface PackageListConfig {
  readonly filterBy?: ConditionNode;
  /** "Entity.field", with ".DESC" the other way round. */
  readonly sortBy?: string;
  /** Begins with the field for typing instead of the camera. */
  readonly startInManualMode?: boolean;
  readonly codeNotFound?: string;
  readonly codeAlreadyScanned?: string;
  readonly codeScanned?: string;
  readonly missedCodeScanned?: string;
  readonly codeMissed?: string;
  readonly codeMissedQuery?: string;
  readonly pieChartCheckedLabel?: string;
  readonly pieChartMissedLabel?: string;
}
