import type { ReceivedRequest } from '../control/request-log';
import { reply, type Reply } from '../http/reply';
import { FormatError } from '../messages/format-error';
import { isRecord, parseJson } from '../messages/json-values';

/** A problem report stays in the list of what was received. It must never hold the stored credential. */
export function keepUpload({ service, body }: ReceivedRequest): Reply {
  if (service.endsWith('.json')) {
    const report = parseJson(body, service);
    if (isRecord(report) && 'settings' in report)
      throw new FormatError(`${service}/settings`, 'must not leave the device');
  }
  return reply(201, {});
}
