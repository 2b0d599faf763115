import { readFileSync } from 'node:fs';
import ts from 'typescript';

/** What each element of the component library understands, by the types that its build has written. */
export function readWebComponents(file) {
  const types = ts.createSourceFile(file, readFileSync(file, 'utf8'), ts.ScriptTarget.Latest);
  const { body } = types.statements.find(({ name }) => name?.text === 'LocalJSX');
  const members = new Map(
    body.statements.map((type) => [type.name.text, type.members.map(({ name }) => name.text)]),
  );
  return new Map(members.get('IntrinsicElements').map((tag) => [tag, understoodBy(tag, members)]));
}

function understoodBy(tag, members) {
  const type = tag.replace(/(?:^|-)(.)/g, (_, letter) => letter.toUpperCase());
  const isListener = (name) => /^on[A-Z]/.test(name);
  // Lists and records have no attribute.
  const attribute = (members.get(`${type}Attributes`) ?? []).map(toDashes);
  return {
    attribute,
    attr: attribute,
    property: members.get(type).filter((name) => !isListener(name)),
    event: members
      .get(type)
      .filter(isListener)
      .map((name) => name[2].toLowerCase() + name.slice(3)),
  };
}

function toDashes(name) {
  return name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`);
}
