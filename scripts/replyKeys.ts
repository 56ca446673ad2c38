import { readdirSync, writeFileSync } from 'node:fs'
import { pathToFileURL } from 'node:url'
import ts from 'typescript'

/**
 * What replies are read by, from the types of the catalogue: the keys that hold numbers, in chat frames, too, and where each
 * endpoint has lists. `npm run keys` writes it anew.
 */

const frames = 'src/shared/chat/chatFrames.ts'

export function replyKeys() {
  const catalogue = readdirSync('src/api').filter(name => /^(?!endpoint)\w+\.ts$/.test(name)).map(name => `src/api/${name}`)
  const program = ts.createProgram([...catalogue, frames], { strict: true, moduleResolution: ts.ModuleResolutionKind.Bundler, types: [] })
  const checker = program.getTypeChecker()
  const exportsOf = (file: string) => checker.getExportsOfModule(checker.getSymbolAtLocation(program.getSourceFile(file)!)!)
  const isRecord = ({ flags }: ts.Type) => Boolean(flags & (ts.TypeFlags.Object | ts.TypeFlags.Intersection))
  const rowOf = (list: ts.Type) => checker.getTypeArguments(list as ts.TypeReference)[0]!

  const found = { number: new Map<string, string>(), text: new Map<string, string>() }

  function walk(type: ts.Type, key: string, where: string, above: ts.Type[] = []) {
    if (type.isUnion()) return type.types.forEach(part => walk(part, key, where, above))
    if (type.flags & ts.TypeFlags.NumberLike) found.number.set(key, where)
    // Words that the type names, like 'SUCCESS', stay what they are under any key.
    else if (type.flags & ts.TypeFlags.String) found.text.set(key, where)
    else if (checker.isArrayType(type)) walk(rowOf(type), key, where, above)
    else if (isRecord(type) && !above.includes(type)) {
      for (const inner of type.getProperties()) {
        walk(checker.getTypeOfSymbol(inner), ['result', 'data'].includes(inner.name) ? key : inner.name, where, [...above, type])
      }
    }
  }

  /** Where a reply has lists, as "result.rows". Lists inside of rows, and those that may be null, are left to their readers. */
  function listsIn(type: ts.Type, place = ''): string[] {
    if (checker.isArrayType(type)) return [place]
    const record = checker.getNonNullableType(type)
    if (!isRecord(record) || checker.isArrayType(record)) return []
    return record.getProperties().flatMap(inner => listsIn(checker.getTypeOfSymbol(inner), `${place && `${place}.`}${inner.name}`))
  }

  const lists = new Set<string>()
  for (const endpoint of catalogue.flatMap(exportsOf)) {
    const call = endpoint.valueDeclaration && checker.getTypeOfSymbol(endpoint).getCallSignatures()[0]
    if (!call) continue
    // The declaration ends with the path and what that carries. The last word names a result that is nothing but a value.
    const [, path = ''] = /([\w/-]+?)(\/:\w+|\/\d+)*\W*$/.exec(endpoint.valueDeclaration!.getText()) ?? []
    const reply = checker.getAwaitedType(call.getReturnType())!
    walk(reply, /\w+$/.exec(path)![0], endpoint.name)
    const body = reply.getProperty('statusCode') ? checker.getTypeOfSymbol(reply.getProperty('data')!) : reply
    const places = listsIn(body)
    if (places.length) lists.add([path, ...places].join(' '))
  }
  for (const frame of exportsOf(frames)) {
    if (['Frame', 'Notice'].includes(frame.name)) walk(checker.getDeclaredTypeOfSymbol(frame), '', frame.name)
  }

  const keys = [...found.number.keys()].sort()
  const mixed = keys.filter(key => found.text.has(key))
    .map(key => `"${key}" is a number in ${found.number.get(key)} and a text in ${found.text.get(key)}: give it one type`)
  if (mixed.length) throw new Error(mixed.join('\n'))
  return [...keys, ...[...lists].sort()]
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) writeFileSync('src/request/replyKeys.txt', `${replyKeys().join('\n')}\n`)
