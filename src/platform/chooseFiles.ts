/** Lets the user pick files, from the album or the camera as the browser offers. */
export function chooseFiles(wanted: Partial<Pick<HTMLInputElement, 'accept' | 'multiple' | 'capture'>>) {
  return new Promise<File[]>(resolve => {
    const input = Object.assign(document.createElement('input'), { type: 'file', ...wanted })
    input.onchange = () => resolve([...input.files ?? []])
    input.oncancel = () => resolve([])
    input.click()
  })
}
