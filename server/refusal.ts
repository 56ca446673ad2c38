export class Refusal extends Error {
  constructor(message: string, readonly code: number) {
    super(message)
  }
}

/** Ends the request: the user reads `message`. Most pages know only 500; other codes mean something to theirs. */
export function refuse(message: string, code = 500): never {
  throw new Refusal(message, code)
}
