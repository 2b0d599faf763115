/** The folders of src/ in their order: a file imports only from its own or from those further up. */
const order = [
  'core',
  'state',
  'storage',
  'platform',
  'sync',
  'expressions',
  'engine',
  'widgets',
  'layout',
  'reports',
  'work',
  'tasks',
  'shell',
];

const looksUpOnly = order.slice(0, -1).map((folder, at) => ({
  name: `${folder}-looks-up-only`,
  comment: `src/${folder}/ imports nothing from the folders below it: declare the little it needs and let the lower one provide it.`,
  severity: 'error',
  from: { path: `^src/${folder}/` },
  to: { path: `^src/(${order.slice(at + 1).join('|')})/` },
}));

module.exports = {
  forbidden: [
    ...looksUpOnly,
    {
      name: 'areas-stand-alone',
      comment: 'What several areas of work need stands in a folder above them, mostly src/work/.',
      severity: 'error',
      from: { path: '^src/tasks/([^/]+)/' },
      to: { path: '^src/tasks/', pathNot: '^src/tasks/$1/' },
    },
    {
      name: 'typed-expressions-come-with-reports',
      comment: 'Their grammar is large, and nobody needs it before a report is opened.',
      severity: 'error',
      from: { path: '^src/', pathNot: '^src/(expressions/typed|reports)/' },
      to: { path: '^src/expressions/typed/' },
    },
    {
      name: 'no-circles',
      severity: 'error',
      from: { path: '^(src|server)/' },
      to: { circular: true, viaOnly: { dependencyTypesNot: ['type-only', 'dynamic-import'] } },
    },
    {
      name: 'worker-without-framework',
      comment: 'What runs in the database worker must load without the screen framework.',
      severity: 'error',
      from: { path: '^src/storage/(worker|database|cache|merge)/', pathNot: '\\.spec\\.ts$' },
      to: { path: 'node_modules/(@angular|@ngxs|@ionic)', reachable: true },
    },
    {
      name: 'server-stands-alone',
      severity: 'error',
      from: { path: '^server/' },
      to: { path: '^src/(?!core/|sync/messages/)' },
    },
  ],
  options: {
    doNotFollow: { path: '(node_modules|components/dist|components/loader)' },
    tsPreCompilationDeps: true,
    tsConfig: { fileName: 'tsconfig.app.json' },
    enhancedResolveOptions: {
      exportsFields: ['exports'],
      conditionNames: ['import', 'require', 'node', 'default'],
    },
  },
};
