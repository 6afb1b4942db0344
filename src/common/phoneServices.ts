import { $editUserInfo, $getUserInfo } from '@/records'

/** Ends the repeated opening of nearby doors, at sign-out. */
export function $closeNearFieldDoorOpen() {
  clearInterval($getUserInfo()?.timerId ?? undefined)
  $editUserInfo('timerId', null)
}

/** Keeps the number of answers that the user hasn't read. */
export const $setMineTabbarBadge = (count = 0) => $editUserInfo('unReadCount', count)

/** An entry of a table of codes in groups: the first two characters of a code are its group's code. */
export interface CodeNode {
  code?: string
  name: string
  fullName?: string
  children?: CodeNode[]
}

const withChildren = (nodes: readonly CodeNode[]): CodeNode[] =>
  nodes.flatMap((node) => [node, ...withChildren(node.children ?? [])])

/** The entry of a code, at any depth, with its group; only an empty `parentNode` when there is no such entry. */
export function $getKeyNodeAndParentNode(
  code: string,
  tree: readonly CodeNode[],
): Partial<CodeNode> & { parentNode: CodeNode | null } {
  const nodes = new Map(withChildren(tree).map((node) => [node.code, node]))
  const node = nodes.get(code)
  return { ...node, parentNode: (node && nodes.get(code.slice(0, 2))) ?? null }
}
