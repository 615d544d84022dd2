import browsers from '@mdn/browser-compat-data/forLegacyNode'
import compat from 'eslint-plugin-compat'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'
import { oldStyles, styleSheet } from './tools/lint/old-styles.mjs'
import { isMissing, oldestPhones } from './tools/build/oldest-phones.mjs'
import { partlyWatched } from './tools/lint/partly-watched.mjs'
import { unaskedChanges } from './tools/lint/unasked-changes.mjs'
import { unlockedChanges } from './tools/lint/unlocked-changes.mjs'

/** The language itself is the compiler's matter, and `public/static/old-phones.js` fills in what it takes for given. */
const given = ['es:all', 'URL.canParse']
/** What is used only where it is there. */
const asked = ['navigator.userActivation', 'navigator.permissions', 'navigator.locks', 'BroadcastChannel']

/** What the styles use although the oldest phones don't know it, and what these do instead. */
const harmless = {
  'content-visibility': 'draw what is out of sight, too',
  'overflow-anchor': 'iPhones never hold on to rows by themselves',
  'overscroll-behavior': 'scroll the page, too, at the end of a part of it',
  'overscroll-behavior-x': 'the same',
  resize: 'have nothing to drag at a field',
  'scrollbar-width': 'show a thin bar during a scroll',
  'text-wrap': 'break centred texts less evenly',
}

/** Functions such as "AbortSignal.any", which the plug-in doesn't know. */
function missingFunctions() {
  return Object.entries(browsers.api).flatMap(([object, members]) =>
    Object.entries(members)
      .filter(([name, { __compat }]) => name.endsWith('_static') && isMissing(__compat))
      .map(([name]) => ({ object, property: name.replace('_static', ''), message: 'The oldest phones lack it.' }))
      .filter(({ property }) => !given.includes(`${object}.${property}`)),
  )
}

/** A formatted template may be broken at each of its blanks, and a line break next to a tag is no blank (`tools/build/line-breaks.ts`). */
const blankAtTag = {
  create: ({ report, sourceCode }) =>
    sourceCode.parserServices.defineTemplateBodyVisitor({
      VText(node) {
        const { children } = node.parent
        const isTag = (step) => children[children.indexOf(node) + step]?.type !== 'VExpressionContainer'
        const text = sourceCode.getText(node)
        if ((isTag(-1) && /^ +(?![ \n])/.test(text)) || (isTag(1) && /(?<![ \n]) +$/.test(text)))
          report({
            node,
            message: 'A blank next to a tag is written "&nbsp;": a plain one is lost where the line is broken.',
          })
      },
    }),
}

// Tests that can't fail
const unexpected = {
  selector:
    ":matches(ExpressionStatement, AwaitExpression) > CallExpression:matches([callee.name='expect'], [callee.object.name='expect'][callee.property.name=/^(poll|element)$/])",
  message: 'This checks nothing: it lacks what is expected, such as ".toBe(1)".',
}
const everyOfNone = {
  selector:
    "CallExpression[callee.property.name=/^to(Be|Equal)$/][arguments.0.value=true] > MemberExpression.callee CallExpression[callee.property.name='every']:not(LogicalExpression CallExpression)",
  message:
    'No rows pass this, too. Compare what they have, as in "expect(new Set(states)).toEqual(new Set([\'sent\']))".',
}
const comparedPromise = {
  selector:
    "CallExpression[callee.name='expect'] > CallExpression.arguments[callee.property.name=/^(is(Visible|Hidden|Enabled|Disabled|Checked|Editable)|count|innerText|allInnerTexts|textContent|inputValue|getAttribute|boundingBox|evaluate(All)?)$/]",
  message: 'This compares a promise, which is there whatever comes of it: "await" is missing.',
}
const comparedLocator = {
  selector:
    "MemberExpression:matches([property.name=/^toBe(Truthy|Defined)$/], [object.property.name='not'][property.name=/^toBe(Falsy|Null|Undefined)$/])",
  message: 'A locator passes this whatever the page shows. Compare a text or a count, or wait for the locator.',
}

/** A swipe and the back key close a page that only answers its arrow, and what was entered there is lost. */
const onlyArrow = {
  selector:
    "VElement[rawName='vnx-page-container'] > VStartTag:has(VDirectiveKey[argument.name='back']):not(:has(VDirectiveKey[argument.name='on-back-press']))",
  message: 'A swipe or the back key closes this page without its "@back". Say the same as ":on-back-press".',
}

export default ts.config(
  { ignores: ['dist', 'dist-phone', 'node_modules', 'android', 'ios', 'public', 'src/*.d.ts'] },
  ...ts.configs.recommended,
  ...vue.configs['flat/essential'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser } },
    plugins: { own: { rules: { 'blank-at-tag': blankAtTag } } },
    rules: { 'own/blank-at-tag': 'error' },
  },
  {
    files: ['src/**/*.vue'],
    ignores: ['src/layout-components/frames/success-page.vue'], // what it tells has been saved
    rules: { 'vue/no-restricted-syntax': ['error', onlyArrow] },
  },
  {
    files: ['src/**'],
    ignores: ['**/*.test.ts'],
    plugins: { compat },
    rules: { 'compat/compat': 'error', 'no-restricted-properties': ['error', ...missingFunctions()] },
    settings: {
      targets: [`ios_saf ${oldestPhones.ios}`, `chrome ${oldestPhones.chrome}`],
      polyfills: [...given, ...asked],
    },
  },
  {
    files: ['{src,sandbox}/**/*.{ts,vue}'],
    ignores: ['**/*.test.ts', 'src/utils/{day,clock}.ts'],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector:
            "CallExpression[callee.object.name='Date'][callee.property.name='parse'], CallExpression[callee.property.name=/^[gs]et(FullYear|Month|Date|Day|Hours|Minutes)$/]",
          message: 'This counts in the time zone of the machine. `utils/day` counts in that of the shops.',
        },
      ],
    },
  },
  {
    files: ['src/{pages,layout-components}/**/*.{ts,vue}'],
    ignores: ['**/*.test.ts'],
    plugins: {
      pages: {
        rules: {
          'unlocked-changes': unlockedChanges,
          'unasked-changes': unaskedChanges,
          'partly-watched': partlyWatched,
        },
      },
    },
    rules: { 'pages/unlocked-changes': 'error', 'pages/unasked-changes': 'error', 'pages/partly-watched': 'error' },
  },
  { files: ['**/*.test.ts'], rules: { 'no-restricted-syntax': ['error', unexpected, everyOfNone] } },
  {
    files: ['roads/**'],
    rules: { 'no-restricted-syntax': ['error', unexpected, everyOfNone, comparedPromise, comparedLocator] },
  },
  { files: ['src/**/*.css'], languageOptions: { parser: styleSheet } },
  {
    files: ['src/**/*.{vue,css}'],
    plugins: { phones: { rules: { styles: oldStyles } } },
    rules: { 'phones/styles': ['error', Object.keys(harmless)] },
  },
  {
    rules: {
      // A component has the name of its tag, a page that of its route.
      'vue/multi-word-component-names': 'off',
      '@typescript-eslint/no-unused-expressions': ['error', { allowShortCircuit: true, allowTernary: true }],
      // The compiler says it, and knows templates.
      '@typescript-eslint/no-unused-vars': 'off',
    },
  },
)
