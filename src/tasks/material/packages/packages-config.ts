import type { WorkflowText } from '../../../state/oxel/definitions/workflow-text';

/** What a workflow may say of the packages of a stop. */
export interface PackagesConfig {
  /** "scanner" alone, "manual+scanner" with a button that changes between them; by hand in any other case. */
  readonly allowedPackageHandlingModes?: string;
  /** Where both are allowed: "scanner" begins with the camera. */
  readonly defaultPackageHandlingMode?: string;
  /** "sound", "vibrate" or "sound+vibrate". */
  readonly scanFeedback?: string;
  /** Refuses what isn't next, instead of only saying so. */
  readonly strictSequenceLoading?: boolean;
  readonly loadingInDeliverySequence?: boolean;
  readonly hideLoadedPackagesInitially?: boolean;
  readonly allPackagesPreselected?: boolean;
  /** Calls can't be ticked as a whole. */
  readonly disableGroupSelect?: boolean;
  readonly driverInfoText?: WorkflowText;
}
