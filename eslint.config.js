import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'
import parser from './scripts/lintParser.mjs'

/** Finds what the type checker can't: a forgotten `.value` or `await`, dead code, careless conditions. */
export default ts.config(
  { ignores: ['android/', 'build/', 'data/', 'ios/', 'scripts/*.mjs', '*.js'] },
  ts.configs.recommendedTypeChecked,
  vue.configs['flat/essential'],
  { files: ['**/*.ts'], languageOptions: { parser } },
  {
    languageOptions: {
      parserOptions: { parser, projectService: true, extraFileExtensions: ['.vue'] },
    },
    rules: {
      // Navigation goes on by itself; whoever wants a page's result awaits it.
      '@typescript-eslint/no-floating-promises': ['error', {
        allowForKnownSafeCalls: [{ from: 'file', name: ['openPage', 'replacePage', 'relaunch', 'switchTab', 'goBack', 'pressBack'] }],
      }],
      '@typescript-eslint/no-misused-promises': ['error', { checksVoidReturn: false }],
      '@typescript-eslint/no-base-to-string': 'off',
      // The types of single-file components are unknown to the linter: everything of theirs would count as unsafe.
      ...Object.fromEntries(['argument', 'assignment', 'call', 'member-access', 'return']
        .map(kind => [`@typescript-eslint/no-unsafe-${kind}`, 'off'])),
      '@typescript-eslint/require-await': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      eqeqeq: ['error', 'always', { null: 'ignore' }],
      'no-empty': 'error',
      'vue/multi-word-component-names': 'off',
    },
  },
  {
    files: ['src/**'],
    ignores: ['src/platform/**', '**/*.test.ts'],
    rules: {
      'no-restricted-syntax': ['error', {
        selector: ':function[async=true] CallExpression[callee.name=/^(goBack|replacePage|switchTab)$/]:not(CallExpression[callee.name="leaveLater"] *)',
        message: 'After an answer the user may be elsewhere, and that page would close: use `leaveLater(0, …)`.',
      }],
    },
  },
)
