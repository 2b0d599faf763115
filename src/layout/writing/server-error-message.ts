import { escapeMarkup } from '../../platform/dialogs/markup';
import type { UpdateCallResult } from '../../sync/messages/calls/mobile-update-call';

/** What the server says of a refused call, as markup with its texts escaped; empty when it says nothing. */
export function getServerErrorMessage(
  info: string,
  propertyErrors: UpdateCallResult['PropertyErrors'],
): string {
  const properties = Object.entries(propertyErrors ?? {}).map(
    ([property, messages]) => `${property}: ${messages.join('; ')}`,
  );
  return [info, ...properties].filter(Boolean).map(escapeMarkup).join('<br/>');
}
