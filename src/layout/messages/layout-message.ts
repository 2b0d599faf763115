/*
 * Types only: a message names the pressed button, and its payload carries an output id, a
 * finishing flag and an element's configuration, with a query if there is one.
 */
import type { WorkflowText } from '../../state/oxel/definitions/workflow-text';
import type { ElementConfig } from '../model/layout-template';

/** A button was pressed. */
export interface LayoutMessage {
  readonly source: 'button';
  /** The id of the button. */
  readonly sourceGuid: string;
  readonly activityGuid?: string;
  readonly payload: ButtonMessagePayload;
}

export interface ButtonMessagePayload {
  readonly outputId: string;
  readonly finishesTask: boolean;
  readonly config: ElementConfig & { readonly query?: WorkflowText };
}
