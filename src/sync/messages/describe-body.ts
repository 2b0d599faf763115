import { DataType } from '../../core/entities/data-type';
import { parseJson } from '../../core/utility/records/json';
import { describeData, isIdName, lengthOf } from '../../storage/log/describe-data';
import { messageCatalogue } from './message-catalogue';
import { TypeMap } from './record-types';

/** A message to the server, XML or JSON, as the log may hold it. */
export function describeBody(body: string): string {
  const record = parseJson(body);
  if (record) return describeData(record);
  return body.replace(/<(\w+)>([^<]+)<\/\1>/g, (element, name: string, text: string) => {
    if (isIdName(name) || plainNames.has(name)) return element;
    return `<${name}>${lengthOf(text.replace(/&\w+;/g, '&'))}</${name}>`;
  });
}

const fields = [
  ...Object.values(messageCatalogue).map(({ request }) => request.fields),
  ...Object.values(TypeMap),
].flatMap((table) => Object.values(table));

const textNames = new Set(fields.flatMap(({ name, type }) => (type === DataType.TString ? [name] : [])));

/** What is nowhere a text; the value of an answer is one, also when it reads "2.1". */
const plainNames = new Set(fields.map(({ name }) => name).filter((name) => !textNames.has(name)));
