import { readdirSync, writeFileSync } from 'node:fs'
import { pathToFileURL } from 'node:url'
import ts from 'typescript'

/** Which keys of replies and chat frames hold numbers, by the types of the catalogue. `npm run keys` writes the list anew. */

const frames = 'src/shared/chat/chatFrames.ts'

export function numberKeys() {
  const catalogue = readdirSync('src/api').filter(name => /^(?!endpoint)\w+\.ts$/.test(name)).map(name => `src/api/${name}`)
  const program = ts.createProgram([...catalogue, frames], { strict: true, moduleResolution: ts.ModuleResolutionKind.Bundler, types: [] })
  const checker = program.getTypeChecker()
  const exportsOf = (file: string) => checker.getExportsOfModule(checker.getSymbolAtLocation(program.getSourceFile(file)!)!)

  const found = { number: new Map<string, string>(), text: new Map<string, string>() }

  function walk(type: ts.Type, key: string, where: string, above: ts.Type[] = []) {
    if (type.isUnion()) return type.types.forEach(part => walk(part, key, where, above))
    if (type.flags & ts.TypeFlags.NumberLike) found.number.set(key, where)
    // Words that the type names, like 'SUCCESS', stay what they are under any key.
    else if (type.flags & ts.TypeFlags.String) found.text.set(key, where)
    else if (checker.isArrayType(type)) walk(checker.getTypeArguments(type as ts.TypeReference)[0]!, key, where, above)
    else if (type.flags & (ts.TypeFlags.Object | ts.TypeFlags.Intersection) && !above.includes(type)) {
      for (const inner of type.getProperties()) {
        walk(checker.getTypeOfSymbol(inner), ['result', 'data'].includes(inner.name) ? key : inner.name, where, [...above, type])
      }
    }
  }

  for (const endpoint of catalogue.flatMap(exportsOf)) {
    const call = endpoint.valueDeclaration && checker.getTypeOfSymbol(endpoint).getCallSignatures()[0]
    // The declaration ends with the path, whose last word names a result that is nothing but a value.
    const [name = ''] = call ? /\w+(?=\W*$)/.exec(endpoint.valueDeclaration!.getText()) ?? [] : []
    if (call) walk(checker.getAwaitedType(call.getReturnType())!, name, endpoint.name)
  }
  for (const frame of exportsOf(frames)) {
    if (['Frame', 'Notice'].includes(frame.name)) walk(checker.getDeclaredTypeOfSymbol(frame), '', frame.name)
  }

  const keys = [...found.number.keys()].sort()
  const mixed = keys.filter(key => found.text.has(key))
    .map(key => `"${key}" is a number in ${found.number.get(key)} and a text in ${found.text.get(key)}: give it one type`)
  if (mixed.length) throw new Error(mixed.join('\n'))
  return keys
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) writeFileSync('src/request/numberKeys.txt', `${numberKeys().join('\n')}\n`)
