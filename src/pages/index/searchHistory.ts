const longest = 20

/** The searches from now on, newest first: each once, none empty. */
export const withSearch = (keyword: string, before: string[]) =>
  [keyword, ...before.filter(other => other !== keyword)].filter(Boolean).slice(0, longest)
