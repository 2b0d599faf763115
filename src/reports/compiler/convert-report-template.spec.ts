/*
 * Runs the whole conversion on small templates written in place and compares the form, the
 * messages and the map of ids. Most tests hand bare items to convert, which wraps them in a report
 * with one page, and then look at that page's items. The helpers field and rules write the markup.
 * Rules and references are checked through the expressions that they turn into, as text, since
 * nothing here evaluates them.
 */
import { convertReportTemplate } from './convert-report-template';

const convert = (items: string, localeTag = 'en') =>
  convertReportTemplate(`<report type="1"><page title="">${items}</page></report>`, { localeTag });

/** The items of the only page. */
const itemsOf = (items: string) => convert(items).pellForm.pages[0].items;

it('makes a form of a template', () => {
  const { pellForm, messages, itemIds } = convertReportTemplate(
    `<report type="1"><page title="=A">
    <label id="l1" top="0" left="0" width="80" height="20" text="Remark"/>
    <field id="Prüfung 1" top="0" left="100" width="100" height="20" default="Call {2} of {5}"/>
    <field id="N" top="40" left="100" width="100" height="20"/>
    <validation id="v1" target="N"><rule type="10"/><rule type="5" value="5"/><rule type="4" value="10"/></validation>
    <validation id="v2" target="Prüfung 1"><rule type="9" value="5"/><rule type="0" value=""/></validation>
    <condition id="c1"><ref target="v2"/></condition>
    <field id="x" top="80" left="100" width="100" height="20" visibleIf="c1"/>
    </page></report>`,
    { localeTag: 'en' },
  );
  // What "{5}" in the first field's default turns into. The start may be missing, so it is checked
  // before date reads it, and the brackets keep the "if" apart from the joined texts around it.
  const start = '(if context.task.start != null then date(context.task.start) else null)';
  expect(messages).toEqual([]);
  // The label goes into the field beside it and is no item of its own. N must be greater than 5
  // and less than 10, which for whole numbers gives 6 to 9. As c1 refers to v2, that validation
  // puts no limit on its target and becomes a definition instead, and x is hidden while it is
  // false. The title "=A" is quoted, or it would count as an expression. A strict comparison also
  // refuses keys that are present with the value undefined.
  expect(pellForm).toStrictEqual({
    title: 'Call Report',
    pages: [
      {
        title: "='=A'",
        items: [
          {
            type: 'textInput',
            id: 'Pruefung1',
            label: 'Remark',
            defaultValue: `='Call ' + context.task.displayId + ' of ' + ${start}`,
          },
          { type: 'numberInput', id: 'N', label: '', min: 6, max: 9 },
          { type: 'textInput', id: 'x', label: '', hidden: '=not definitions.c1' },
        ],
      },
    ],
    definitions: {
      c1: '=(values.Pruefung1 == null or length(values.Pruefung1) <= 5) and values.Pruefung1 != null',
    },
  });
  expect(itemIds.get('Prüfung 1')).toBe('Pruefung1');
});

/**
 * Without a place, such items all stand at 0/0 with no size.
 */
const field = (id: string, attributes = '') => `<field id="${id}" ${attributes}/>`;
/**
 * Takes pairs of type and value. The id is "v" and the target, which conditions refer to, so a
 * second validation for the same target needs markup of its own.
 */
const rules = (target: string, ...rules: readonly (readonly [string, string])[]) =>
  `<validation id="v${target}" target="${target}">${rules
    .map(([type, value]) => `<rule type="${type}" value="${value}"/>`)
    .join('')}</validation>`;
const number = ['10', ''] as const;

// XML allows its declaration only at the very start of a document, so the empty line must not
// reach a strict parser.
it('reads a document that begins with an empty line', () => {
  const xml = '\n<?xml version="1.0"?>\n<report type="1"><page title="Pumps"/></report>';
  expect(convertReportTemplate(xml, { localeTag: 'en' }).pellForm.pages).toEqual([
    { title: 'Pumps', items: [] },
  ]);
});

// Limits that exclude their own value move by one step: greater than 5.3 gives 5.4, less than
// "1,5" gives 1.4, and before midnight gives 23:59. The day after 2024-02-28 is the 29th, as 2024
// is a leap year. Three digits mean 100 to 999, but one digit sets no minimum, or 0 would be
// refused. With a field as the limit, the step moves into the expression, which gives null while
// that field is empty.
it.each([
  ['limits of whole numbers', field('N') + rules('N', number, ['5', '5'], ['4', '10']), { min: 6, max: 9 }],
  [
    'limits of fractions',
    field('N') + rules('N', number, ['5', '5.3'], ['4', '1,5']),
    { min: 5.4, max: 1.4 },
  ],
  ['a number of digits', field('N') + rules('N', number, ['8', '3'], ['9', '3']), { min: 100, max: 999 }],
  ['one digit, which 0 has', field('N') + rules('N', number, ['8', '1']), { min: undefined }],
  [
    'a limit by another field',
    field('N') + field('F') + rules('N', number, ['5', 'F']),
    { min: '=if values.F != null then values.F + 1 else null' },
  ],
  ['a preset number', field('N', 'default="12,5"') + rules('N', number), { defaultValue: 12.5 }],
  [
    'a scanned number',
    field('N', 'useBarcode="true"') + rules('N', number),
    { type: 'textInput', useBarcodeScanner: true },
  ],
  [
    'a pattern that no number keeps, and a value that it must not have',
    field('N') + rules('N', number, ['1', '##.##'], ['3', '0']),
    { errorMessage: "=if value != 0 then null else 'Invalid value.'" },
  ],
  [
    'a day after the last of February',
    '<datetime id="D" type="1"/>' + rules('D', ['5', '2024-02-28']),
    { type: 'dateInput', defaultValue: '=now()', min: '2024-02-29' },
  ],
  [
    'a minute before midnight',
    '<datetime id="D" type="2"/>' + rules('D', ['4', '00:00']),
    { type: 'timeInput', max: '23:59' },
  ],
  [
    'a limit by day alone',
    '<datetime id="D" type="0" default="2024-05-01"/>' + rules('D', ['7', '2024-05-01']),
    { type: 'dateTimeInput', defaultValue: '=now()', min: undefined, minDate: '2024-05-01' },
  ],
  [
    'a limit by day and time',
    '<datetime id="D" type="0"/>' + rules('D', ['4', '2024-05-01T00:00']),
    { max: '2024-04-30T23:59', maxDate: undefined, maxTime: undefined },
  ],
  [
    'options written out',
    `<combo id="C" dataSource="0"><option key="A" val="A"/><option key="Alpha" val="A"/>
     <option key="B" val="B" filter="G1"/><option key="=C" val="=C"/><option key="none" val=""/></combo>`,
    {
      options: [
        'A',
        { value: 'A', text: 'Alpha', group: undefined },
        { value: 'B', text: undefined, group: 'G1' },
        { value: '=C', text: undefined, group: undefined },
        { value: null, text: 'none', group: undefined },
      ],
    },
  ],
  [
    'options of a dictionary',
    '<combo id="C" dataSource="1" dataType="0" dataSet="Mängel am-Gerät"/>',
    { options: '=constants.customOptions.MaengelamGeraet' },
  ],
  [
    'options by a filter',
    '<combo id="C" dataSource="1" dataType="3" filterBy="f"/><filter id="f" target="G"/><combo id="G"/>',
    { options: '=constants.materialDisplayIdOptions', activeGroup: '=values.G' },
  ],
  [
    'a list whose entries refer to their own values',
    `<list id="L" text="Parts" minItems="1"><cmplx displayMember="a"><field id="a"/>
     <field id="b"/>${rules('b', ['7', 'a'], number)}</cmplx></list>`,
    {
      type: 'listInput',
      label: 'Parts',
      minItems: 1,
      itemTemplate: {
        type: 'group',
        title: '=childValues.a',
        items: [expect.objectContaining({ id: 'a' }), expect.objectContaining({ min: '=childValues.a' })],
      },
    },
  ],
  [
    'a table without the columns that the device lacks',
    '<material id="M"><column key="5"/><column key="6"/><column key="12"/></material>',
    {
      rows: '=context.task.materialBookings',
      columns: ['quantity', 'description'].map((name) => `=constants.materialBookingColumns.${name}`),
    },
  ],
])('converts %s', (_what, items, expected) => {
  // Only the first item is compared, so the one under test must come first in its row.
  const [item] = itemsOf(items);
  // The expected keys are laid over the item itself, so a row names only what it is about. An
  // expected undefined also fits a key that is missing, as toEqual treats both alike.
  expect(item).toEqual({ ...item, ...expected });
});

// Line breaks and tabs written as such become spaces, while those written as character references
// stay. References are resolved once, so "&amp;lt;" ends as "&lt;", and "&#X41;" and "&nbsp;"
// remain as they are. A text that begins with "=" is quoted and escaped to keep it from being an
// expression; "it's" needs none of that. A placeholder alone stays a bare expression, and with
// text around it the parts are joined. Those that give nothing drop out, so "(12) " is all that is
// left of its row.
it.each([
  ['Müller &amp; Sohn', 'Müller & Sohn'],
  ['a\n\tb&#xA;c&#9;', 'a  b\nc\t'],
  ['5 &lt; 7 &amp;lt; &#228;&#X41;&nbsp;', '5 < 7 &lt; ä&#X41;&nbsp;'],
  ["=it's \\ &#xA;", "='=it\\'s \\\\ \\u000a'"],
  ["it's", "it's"],
  ['{7}', '=context.task.customerName'],
  ['{24} min', "='' + context.task.duration + ' min'"],
  ['(12) {9}{99}{007}', "='(12) '"],
  ['{9}', undefined],
])('presets a field with %s', (text, defaultValue) => {
  const [item] = itemsOf(field('F', `default="${text}"`));
  // Makes sure that it is the field: an expected undefined would fit other items without a default
  // too.
  expect(item).toHaveProperty('id', 'F');
  expect((item as { defaultValue?: string }).defaultValue).toBe(defaultValue);
});

// A single placeholder is wrapped in format here, where a field's default takes it bare. In
// "{9}{7}" the first gives nothing, so the second counts as single.
it.each([
  ['{7}', '=format(context.task.customerName)'],
  ['{2}{3}', "='' + context.task.displayId + context.task.typeName"],
  ['{9}{7}', '=format(context.task.customerName)'],
  ['5 &gt; 4', '5 > 4'],
])('shows the text %s', (text, expected) => {
  expect(itemsOf(`<formatlabel id="t" text="${text}"/>`)).toEqual([{ type: 'text', text: expected }]);
});

// A value that is the id of an item, such as F, means what that item holds; "abc" names none and
// stays a text. In a pattern, X stands for a letter, # for a digit and ? for any character, while
// x is only itself. The backslashes are doubled for the text within the expression, and again for
// the literal here.
it.each([
  ['2', 'abc', "value == 'abc'"],
  ['3', 'F', 'value != values.F'],
  ['1', 'XX-#x?', "value != null and matchesRegex(value, '^[a-zA-Z]{2}\\\\-\\\\dx.$')"],
])('tells when a text breaks a rule of type %s', (type, value, condition) => {
  const [item] = itemsOf(field('F') + rules('F', [type, value]));
  expect(item).toHaveProperty(
    'errorMessage',
    expect.stringMatching(
      /^=if .* then null else '(Invalid value|Value does not match required pattern)\.'$/,
    ),
  );
  expect((item as { errorMessage: string }).errorMessage).toContain(`if ${condition} then`);
});

it('shows the message of the first broken rule, in the language of the report', () => {
  const { pellForm } = convert(field('F') + rules('F', ['2', 'a'], ['3', 'b']), 'de');
  expect(pellForm.title).toBe('Auftragsbericht');
  // A rule that is kept gives null, which lets fallback go on to the next one, so the parts must
  // stay in the order of the rules.
  expect(pellForm.pages[0].items[0]).toHaveProperty(
    'errorMessage',
    "=fallback(if value == 'a' then null else 'Wert ungültig.', if value != 'b' then null else 'Wert ungültig.')",
  );
});

// A definition tells whether the rules are kept, with empty values thought of: nothing entered in
// F lets S pass, but once F is filled, S must be too. "TRUE" is read as a boolean in any case of
// letters, while "yes" is none and stays a text. The validation "n" makes S a number, so its
// digits are counted in its JSON text: 123 has 3. An item that is gone is replaced by null, which
// makes the condition false, and a reference to no validation at all gives true.
it.each([
  [
    'a greater value',
    field('S') + field('F') + rules('S', ['5', 'F']),
    'values.F == null or (values.S != null and values.S > values.F)',
  ],
  ['a tick', '<check id="S" text=""/>' + rules('S', ['2', 'TRUE']), 'values.S == true'],
  ['a word for a tick', '<check id="S" text=""/>' + rules('S', ['2', 'yes']), "values.S == 'yes'"],
  [
    'a day',
    '<datetime id="S" type="1"/>' + rules('S', ['7', '2024-05-01']),
    "values.S != null and values.S >= date('2024-05-01')",
  ],
  [
    'a length of digits',
    field('S') + rules('S', ['9', '3']) + '<validation id="n" target="S"><rule type="10"/></validation>',
    'values.S == null or length(toJson(values.S)) <= 3',
  ],
  ['an item that was taken out of the template', rules('S', ['0', '']), 'null != null'],
  ['nothing', field('S'), 'true'],
])('defines a condition on %s', (_what, items, source) => {
  const { pellForm } = convert(`${items}<condition id="c"><ref target="vS"/></condition>`);
  expect(pellForm.definitions).toEqual({ c: `=${source}` });
});

it('lets the last validation decide, and leaves out those of conditions', () => {
  // c serves only the condition and drops out. b stands after a, so its rule of type 8 replaces
  // the 1 of a, and within b the first one wins, so 2 and not 3. Nothing in b is of type 9, so the
  // 7 of a remains.
  const [item] = itemsOf(
    `${field('F')}<validation id="a" target="F"><rule type="8" value="1"/><rule type="9" value="7"/></validation>
     <validation id="b" target="F"><rule type="8" value="2"/><rule type="8" value="3"/></validation>
     <validation id="c" target="F"><rule type="9" value="9"/></validation>
     <condition id="d"><ref target="c"/></condition>`,
  );
  expect(item).toMatchObject({ minLength: 2, maxLength: 7 });
});

describe('Ids', () => {
  it('stay apart where they are written alike', () => {
    // Nine fields give eight entries, since "&#49;1" is read as "11" and is the same id. "1.1"
    // loses its dot and, like "11", gets an underscore before the leading digit, so the later one
    // needs "_2". A plus becomes "$43" by its character code. "case" is a reserved word and counts
    // as taken from the start.
    const { itemIds } = convert(
      ['Prüfung', 'Pruefung', '1.1', '11', '&#49;1', 'Café-Nr.', 'a+b', '-', 'case']
        .map((id) => field(id))
        .join(''),
    );
    expect([...itemIds]).toEqual([
      ['Prüfung', 'Pruefung'],
      ['Pruefung', 'Pruefung_2'],
      ['1.1', '_11'],
      ['11', '_11_2'],
      ['Café-Nr.', 'CafeNr'],
      ['a+b', 'a$43b'],
      ['-', '_'],
      ['case', 'case_2'],
    ]);
  });
});

describe('A label', () => {
  // Stands at the top left unless the attributes place it, and ends at 80, so an input at 100 is
  // 20 to its right.
  const label = (attributes: string) => `<label id="l" text="L" width="80" height="20" ${attributes}/>`;
  const input = (id: string, place: string, attributes = '') =>
    `<field id="${id}" width="100" height="20" ${place} ${attributes}/>`;

  // F reaches from 100 to 200. G at 210 leaves a gap of 10, which is under 30, so both share the
  // label and it stays an item; at 230 the gap is 30 and the label goes to F alone. Offsets of 3
  // and 4 are within the tolerance of 5. In the last row F comes first in sequence, so no input
  // follows the label.
  it.each([
    ['beside the input', label('top="3"') + input('F', 'left="100"'), ['L']],
    ['above the input', label('') + input('F', 'top="25" left="4"'), ['L']],
    [
      'before two inputs that belong together',
      label('') + input('F', 'left="100"') + input('G', 'left="210"'),
      ['L', '', ''],
    ],
    [
      'before two inputs far apart',
      label('') + input('F', 'left="100"') + input('G', 'left="230"'),
      ['L', ''],
    ],
    ['under another condition', label('') + input('F', 'left="100"', 'visibleIf="c"'), ['L', '']],
    ['whose turn is later', label('sequence="2"') + input('F', 'left="100"', 'sequence="1"'), ['', 'L']],
  ])('%s', (_where, items, texts) => {
    // A label that was matched no longer appears by itself, so the number of texts matters as much
    // as their content.
    const shown = itemsOf(items).map((item) =>
      'label' in item ? item.label : 'text' in item ? item.text : null,
    );
    expect(shown).toEqual(texts);
  });

  it('is a heading when it is a quarter larger than the average', () => {
    const inSize = (size: number) => `<label id="${size}" text="${size}" font="Arial, ${size}pt"/>`;
    // The average is (4 * 8 + 11) / 5 = 8.6, and a quarter more is 10.75, which 11 exceeds.
    expect(itemsOf([8, 8, 8, 8, 11].map(inSize).join('')).map(({ type }) => type)).toEqual([
      ...Array(4).fill('text'),
      'heading',
    ]);
  });
});

it('leaves out a rule that makes no sense, and nothing else', () => {
  // Types 10 and 0 need no value and stay. Type 5 lacks the one that it needs, and 77 is unknown.
  const doubtful = '<rule type="10"/><rule type="5"/><rule type="77" value="1"/><rule type="0"/>';
  const [first, second] = ['F', 'D'].map(
    (id) => `<validation id="v${id}" target="${id}">${doubtful}</validation>`,
  );
  const { pellForm, messages } = convert(
    `${field('F')}<datetime id="D" type="1"/>${first}${second}<condition id="c"><ref target="vF"/></condition>`,
  );
  expect(pellForm.definitions).toEqual({ c: '=values.F != null' });
  expect(pellForm.pages[0].items[1]).toMatchObject({ id: 'D', mandatory: true });
  expect(messages.map(({ severity }) => severity)).not.toContain('error');
  // Both validations hold the same rules, so the list may be longer than the two messages asked
  // for here.
  expect(messages.map(({ message }) => message)).toEqual(
    expect.arrayContaining([
      'Validator of type "5" has no value; skipping it.',
      'Unknown validator type "77"; skipping it.',
    ]),
  );
});

// An item of unknown kind or mode is told as an error in the messages, and the conversion still
// returns.
it.each([
  ['warning', 'Ignored invalid integer string "abc".', field('F', 'sequence="abc"')],
  ['warning', 'Ignored invalid numeric string "abc".', field('N', 'default="abc"') + rules('N', number)],
  [
    'warning',
    'Ignored invalid boolean string "no".',
    '<list id="L" text="" allowAppend="no"><cmplx/></list>',
  ],
  [
    'info',
    'Item "L": allowDelete=false for complex lists is not supported by Pell Forms.',
    '<list id="L" text="" allowDelete="FALSE"><cmplx/></list>',
  ],
  ['warning', 'Condition ID "c" not found, skipping reference.', field('F', 'visibleIf="c"')],
  ['warning', 'Invalid or unsupported data binding reference.', field('F', 'default="{99}"')],
  [
    'info',
    'Item "p": Skipped because "printframe" items are not supported by Pell Forms.',
    '<printframe id="p"/>',
  ],
  ['error', 'Item "p": Unknown item type "map".', '<map id="p"/>'],
  ['error', 'Item "D": Unknown DateTime mode "7"; falling back to date-time.', '<datetime id="D" type="7"/>'],
])('tells the designer: %s %s', (severity, message, items) => {
  // The whole list is compared, so a row also fails when a further message comes with the expected
  // one.
  expect(convert(items).messages).toEqual([expect.objectContaining({ severity, message })]);
});

it('warns of expressions that make no sense, and writes them', () => {
  // F has no number rule and holds a text, while N is a number, so F doesn't fit as its lower
  // limit. Type 7 includes the limit itself, hence no step is added.
  const { pellForm, messages } = convert(field('F') + field('N') + rules('N', number, ['7', 'F']));
  expect(pellForm.pages[0].items[1]).toHaveProperty('min', '=values.F');
  expect(messages).toEqual([
    expect.objectContaining({ severity: 'warning', message: expect.stringMatching(/^Could not compile/) }),
  ]);
});

// Faults in the structure throw instead of giving a message. Attributes count as missing only when
// they aren't written: an empty title or text passes in the tests above.
it.each([
  ['no report', '<other/>'],
  ['a report without pages', '<report type="1"/>'],
  ['a page without a title', '<report><page/></report>'],
  ['an item without an id', '<report><page title=""><field/></page></report>'],
  ['a list without entries', '<report><page title=""><list id="L" text=""/></page></report>'],
  ['a tick without a text', '<report><page title=""><check id="L"/></page></report>'],
  ['a document that is cut off', '<report><page title=""><field id="F"/>'],
  ['no document', 'not XML'],
])('fails on %s', (_what, xml) => {
  expect(() => convertReportTemplate(xml, { localeTag: 'en' })).toThrow();
});
