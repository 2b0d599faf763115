import angular from 'angular-eslint';
import tseslint from 'typescript-eslint';
import { knownNames } from './scripts/lint/known-names.mjs';

export default tseslint.config(
  {
    ignores: [
      'dist',
      '.angular',
      'components/dist',
      'components/loader',
      'components/src/components.d.ts',
      '**/*.generated.ts',
      'public',
      'test-results',
      'playwright-report',
    ],
  },
  {
    files: ['**/*.ts', '**/*.tsx'],
    extends: [...tseslint.configs.recommended, ...tseslint.configs.stylistic],
    rules: {
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      '@typescript-eslint/consistent-type-imports': ['error', { fixStyle: 'inline-type-imports' }],
      '@typescript-eslint/no-empty-function': 'off',
      'no-console': 'error',
      eqeqeq: ['error', 'always', { null: 'ignore' }],
      'no-restricted-syntax': [
        'error',
        {
          selector: "CallExpression[callee.name='createSelector'][arguments.1.type='Identifier']",
          message:
            'The store keeps what it knows of a selector on this function: two selectors made with the same one both read what the later one reads. Write an arrow function.',
        },
      ],
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [...angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      '@angular-eslint/prefer-on-push-component-change-detection': 'error',
      '@angular-eslint/component-selector': [
        'error',
        { type: 'element', prefix: 'oxel', style: 'kebab-case' },
      ],
      '@angular-eslint/directive-selector': [
        'error',
        { type: 'attribute', prefix: 'oxel', style: 'camelCase' },
      ],
      'no-restricted-imports': [
        'error',
        {
          paths: ['action-sheet', 'alert', 'modal', 'popover'].flatMap((overlay) => {
            const message = `Take the one in src/platform/overlays/${overlay}-controller: nobody provides the kit's.`;
            const name = overlay.replace(/(?:^|-)(.)/g, (_, first) => first.toUpperCase());
            return [
              { name: `@ionic/angular/${overlay}-controller`, message },
              {
                name: '@ionic/angular',
                importNames: [`${name}Controller`],
                message,
              },
            ];
          }),
        },
      ],
      // Injected services are classes without a type-only import.
      '@typescript-eslint/consistent-type-imports': 'off',
    },
  },
  { files: ['src/platform/overlays/*.ts'], rules: { 'no-restricted-imports': 'off' } },
  {
    files: ['src/**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
    plugins: { oxel: { rules: { 'known-names': knownNames } } },
    rules: { 'oxel/known-names': 'error' },
  },
  {
    files: ['components/**/*.tsx'],
    rules: { '@typescript-eslint/no-unused-vars': ['error', { varsIgnorePattern: '^h$' }] },
  },
  { files: ['server/**/*.ts', 'bench/**/*.ts', 'e2e/**/*.ts'], rules: { 'no-console': 'off' } },
  // A forgotten await loses the failure of a write, and a trial without it looks at nothing.
  {
    files: ['src/**/*.ts', 'server/**/*.ts', 'e2e/**/*.ts'],
    ignores: ['src/**/*.spec.ts', 'src/**/*.fixture.ts', 'src/test-setup.ts'],
    languageOptions: {
      parserOptions: {
        project: ['tsconfig.app.json', 'tsconfig.worker.json', 'tsconfig.node.json'],
        tsconfigRootDir: import.meta.dirname,
      },
    },
    rules: { '@typescript-eslint/no-floating-promises': 'error' },
  },
);
