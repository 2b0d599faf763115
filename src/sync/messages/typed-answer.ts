import { convertTypedRecord } from '../../core/conversion/convert-typed-record';
import { type BaseRequest } from './message-classes';
import { isMessageName, messageCatalogue, type ResponseTo } from './message-catalogue';
import { TypeMap } from './record-types';

/** Gives the payload of an answer the types of its message; none without a payload. */
export function typedAnswer<Request extends BaseRequest>(
  request: Request,
  payload: object | null,
): ResponseTo<Request> | undefined {
  const name: string = request.GetName();
  if (!payload || !isMessageName(name)) return undefined;
  const Response = messageCatalogue[name].response;
  return new Response(convertTypedRecord(TypeMap, payload, Response.fields)) as ResponseTo<Request>;
}
