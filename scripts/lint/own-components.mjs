import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import ts from 'typescript';

/**
 * Reads the components written in a folder: what each of their elements understands, and which components each file
 * with a template imports, as only those are shown.
 */
export function readOwnComponents(folder) {
  const classes = readdirSync(folder, { recursive: true })
    .filter((name) => name.endsWith('.ts'))
    .flatMap((name) => readClasses(join(folder, name)));
  const withInherited = (field, { base, [field]: names }) => {
    const parent = classes.find(({ name }) => name === base);
    return parent ? [...names, ...withInherited(field, parent)] : names;
  };

  const elements = new Map();
  const imports = new Map();
  for (const component of classes.filter(({ templateFile }) => templateFile)) {
    const { name, selector, places, templateFile, imported } = component;
    const property = withInherited('inputs', component);
    const event = withInherited('outputs', component);
    if (selector)
      elements.set(selector, { component: name, attribute: property, attr: [], property, event, places });
    imports.set(templateFile, [...(imports.get(templateFile) ?? []), ...imported]);
  }
  return { elements, imports };
}

function readClasses(file) {
  const text = readFileSync(file, 'utf8');
  if (!text.includes('@angular/core')) return [];
  const source = ts.createSourceFile(file, text, ts.ScriptTarget.Latest, true);
  return source.statements.filter(ts.isClassDeclaration).map((declaration) => ({
    name: declaration.name.text,
    base: declaration.heritageClauses?.[0].types[0].expression.text,
    inputs: fieldsMadeBy(/^(input|model)\b/, declaration),
    outputs: [
      ...fieldsMadeBy(/^output/, declaration),
      ...fieldsMadeBy(/^model\b/, declaration).map((name) => `${name}Change`),
    ],
    ...readMetadata(file, declaration),
  }));
}

function fieldsMadeBy(maker, { members }) {
  return members
    .filter(({ initializer }) => initializer && maker.test(initializer.getText()))
    .map(({ name }) => name.text);
}

function readMetadata(file, declaration) {
  const decorators = ts.getDecorators(declaration)?.map(({ expression }) => expression) ?? [];
  const metadata = decorators.find(({ expression }) => expression.text === 'Component')?.arguments[0];
  if (!metadata) return {};
  const valueOf = (key) => metadata.properties.find(({ name }) => name.text === key)?.initializer;
  const url = valueOf('templateUrl')?.text;
  const templateFile = url ? join(dirname(file), url) : file;
  const template = url ? readFileSync(templateFile, 'utf8') : (valueOf('template')?.text ?? '');
  return {
    selector: valueOf('selector')?.text,
    templateFile,
    imported: valueOf('imports')?.elements.map(({ text }) => text) ?? [],
    places: [...template.matchAll(/<ng-content select="\[(\w+)\]"/g)].map(([, place]) => place),
  };
}
