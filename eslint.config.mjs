import eslint from '@eslint/js';
import angular from 'angular-eslint';
import tseslint from 'typescript-eslint';

const up = (...folders) => ({
  'no-restricted-imports': [
    'error',
    { patterns: folders.map((folder) => ({ group: [`**/${folder}/**`], message: 'Imports point down.' })) },
  ],
});

const subjects = [
  'sign-in',
  'home',
  'pickers',
  'patients',
  'registration',
  'appointments',
  'diary',
  'visits',
  'queue',
  'billing',
  'deposits',
  'orders',
  'forms',
  'tasks',
  'messages',
  'preferences',
];

export default tseslint.config(
  { ignores: ['dist', '.angular', 'android'] },
  {
    files: ['**/*.ts'],
    extends: [eslint.configs.recommended, ...tseslint.configs.recommended, ...angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      // Pages are named as the rest of the system calls them, and take their parameters as plain fields.
      '@angular-eslint/component-class-suffix': 'off',
      '@angular-eslint/component-selector': 'off',
    },
  },
  {
    files: ['**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
  },
  { files: ['src/platform/**/*.ts'], rules: up('app', 'pages', 'widgets') },
  { files: ['src/core/**/*.ts'], rules: up('app', 'pages', 'widgets') },
  { files: ['src/widgets/**/*.ts'], rules: up('app', 'pages') },
  // Pages of one subject open those of another by name, through the register.
  ...subjects.map((subject) => ({
    files: [`src/pages/${subject}/**/*.ts`],
    rules: up(
      ...subjects.filter((other) => other !== subject).map((other) => `pages/${other}`),
      ...subjects.filter((other) => other !== subject).map((other) => `../${other}`),
    ),
  })),
);
