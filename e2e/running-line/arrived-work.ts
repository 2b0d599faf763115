import type { StandInServer } from '../../server/start-server';
import type { ReceivedRequest } from '../../server/control/request-log';

/**
 * What reached the server of a technician's work, in its order: a line for each report, and one for each record of
 * which a synchronisation brought changed fields.
 */
export function arrivedWork({ world }: StandInServer): string[] {
  return world.received.all.filter(({ answer }) => answer?.status === 200).flatMap(workIn);
}

function workIn({ service, body }: ReceivedRequest): string[] {
  const element = (name: string) => new RegExp(`<${name}>(.*?)</${name}>`).exec(body)?.[1];
  switch (service) {
    case 'MobileData':
      return changesIn(body);
    case 'MobileSendTimeStamp':
      return [`time stamp ${element('Type')}`];
    case 'MobileSetCallState':
      return [`call ${element('CallNr')} has state ${element('State')}`];
    default:
      return [];
  }
}

function changesIn(body: string): string[] {
  const { Entities } = JSON.parse(body) as { Entities: Record<string, { Changes?: Record<string, object> }> };
  return Object.entries(Entities).flatMap(([entity, { Changes = {} }]) =>
    Object.entries(Changes).map(([id, fields]) => `${entity} ${id} has ${JSON.stringify(fields)}`),
  );
}

/** The messages since the login, with the ids that queued ones carry. */
/** All but the tiles of maps, which come whenever a card shows one. */
export function messages({ world }: StandInServer): string[] {
  return world.received.all
    .filter(({ service }) => service !== 'LeafletMapProvider')
    .map(({ service, headers }) => [service, headers['x-request-id']].filter(Boolean).join(' '));
}
