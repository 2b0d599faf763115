import { DataType } from '../../src/core/entities/data-type';
import { messageCatalogue, type MessageName } from '../../src/sync/messages/message-catalogue';

/** The members of an answer, before it is put into its wrapper. */
export type Payload = Readonly<Record<string, unknown>>;

/** Some messages are answered by the payload itself, the others by a member named after the service. */
export function answerBody(name: MessageName, payload: Payload): Payload {
  return messageCatalogue[name].response.isWrapped ? { [`${name}Response`]: payload } : payload;
}

/** The payload of a message that was done and has nothing to tell. */
export function plainSuccess(name: MessageName): Payload {
  const fields = Object.values(messageCatalogue[name].response.fields);
  return Object.fromEntries(
    fields
      .filter((field) => field.type !== DataType.TDateTime)
      .map((field) => [field.name, field.isArray ? [] : emptyValue(field.type)]),
  );
}

export function refusal(name: MessageName, result: number): Payload {
  const member = messageCatalogue[name].response.isWrapped ? `${name}Result` : 'Result';
  return { ...plainSuccess(name), Info: '', [member]: result };
}

function emptyValue(type: DataType): unknown {
  switch (type) {
    case DataType.TString:
      return '';
    case DataType.TBool:
      return true;
    case DataType.TCustomType:
      return {};
    default:
      return 0;
  }
}
