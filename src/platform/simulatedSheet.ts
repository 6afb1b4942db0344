import './simulatedSheet.css'

/** Shows in a browser what the phone or another app would show. Returns the key of the tapped button. */
export function showSimulatedSheet<Key extends string>(
  title: string,
  text: string,
  buttons: Record<Key, string>,
): Promise<Key | ''> {
  const sheet = document.createElement('dialog')
  sheet.className = 'simulated-sheet'
  const element = (tag: string, content: string) =>
    Object.assign(document.createElement(tag), { textContent: content })
  const footer = element('footer', '')
  for (const [key, label] of Object.entries<string>(buttons)) {
    const button = element('button', label)
    button.addEventListener('click', () => sheet.close(key))
    footer.append(button)
  }
  sheet.append(element('h2', title), element('p', text), footer)
  document.body.append(sheet)
  sheet.showModal()
  return new Promise((resolve) =>
    sheet.addEventListener('close', () => {
      sheet.remove()
      resolve(sheet.returnValue as Key | '')
    }),
  )
}
