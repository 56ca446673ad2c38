import { readFileSync } from 'node:fs'
import ts from 'typescript'
import { parser } from 'typescript-eslint'
import vueParser from 'vue-eslint-parser'

/**
 * Gives the linter the whole tree as one program. Left to itself it checks the types anew for each single-file component,
 * which takes minutes with some hundred pages.
 */

/** The code of a component's script, as it will be asked for. */
function scriptOf(file) {
  let script = ''
  const parseForESLint = (code, options) => {
    if (options.projectService) script = code
    return parser.parseForESLint(code, { ...options, projectService: undefined })
  }
  vueParser.parseForESLint(readFileSync(file, 'utf8'), { projectService: true, sourceType: 'module', parser: { parseForESLint } })
  return script
}

function readTree() {
  const { config } = ts.readConfigFile('tsconfig.json', ts.sys.readFile)
  const component = { extension: '.vue', isMixedContent: true, scriptKind: ts.ScriptKind.Deferred }
  const { fileNames, options } = ts.parseJsonConfigFileContent(
    config, ts.sys, process.cwd(), { allowNonTsExtensions: true }, undefined, undefined, [component],
  )
  const host = ts.createCompilerHost(options, true)
  const { getSourceFile } = host
  host.getSourceFile = (file, ...rest) => file.endsWith('.vue')
    ? ts.createSourceFile(file, scriptOf(file), rest[0], true, ts.ScriptKind.TS)
    : getSourceFile(file, ...rest)
  return ts.createProgram(fileNames, options, host)
}

let program

export default {
  parseForESLint(code, options) {
    if (!options.projectService) return parser.parseForESLint(code, options) // an expression in a template
    program ??= readTree()
    // In an editor the text is newer than the program.
    const isCurrent = program.getSourceFile(options.filePath)?.text === code
    return parser.parseForESLint(code, isCurrent ? { ...options, projectService: undefined, programs: [program] } : options)
  },
}
