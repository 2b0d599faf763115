import type { WorkflowText } from '../../state/oxel/definitions/workflow-text';
import type { ElementConfig } from '../model/layout-template';

export type LayoutMessage = ButtonMessage | InputElementMessage;

/** A button was pressed. */
export interface ButtonMessage extends MessageOrigin {
  readonly source: 'button';
  readonly payload: ButtonMessagePayload;
}

/** An input that stands for a field of a record has a value. */
export interface InputElementMessage extends MessageOrigin {
  readonly source: 'inputElement';
  readonly payload: InputElementMessagePayload;
}

interface MessageOrigin {
  /** The id of the element that reports. */
  readonly sourceGuid: string;
  readonly activityGuid?: string;
}

export interface ButtonMessagePayload {
  readonly outputId: string;
  readonly finishesTask: boolean;
  readonly config: ElementConfig & { readonly query?: WorkflowText };
}

export interface InputElementMessagePayload {
  readonly outputId: string;
  readonly entity: string;
  readonly field: string;
  /** As the record holds it, not as it is shown. */
  readonly value: unknown;
  readonly isValid: boolean;
}
